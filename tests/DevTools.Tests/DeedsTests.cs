using System.Text.RegularExpressions;
using Tyrmoria.Balance;

namespace Tyrmoria.DevTools.Tests;

/// <summary>What a quest asks for can be done, and both sides count it.</summary>
public class DeedsTests
{
    /// <summary>The deeds as they are written: the name of each, then its goals.</summary>
    static readonly Dictionary<string, string> s_Deeds = Regex.Split(Read("Balance", "Deed.cs"), @"public static Deed (?=\w+)").Skip(1)
        .ToDictionary(static text => Regex.Match(text, @"^\w+").Value);

    static string Read(string room, string files = "*.cs") =>
        string.Concat(Directory.EnumerateFiles(Path.Combine(ArrowsTests.Root, "src", room), files, SearchOption.AllDirectories).Select(File.ReadAllText));

    [Fact]
    public void Every_goal_of_a_quest_is_served_by_a_deed()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        (string Quest, string Goal)[] asked =
        [
            .. DailyQuestsDataStorage.Instance.Records.Select(static quest => (quest.Id, $"QuestGoalDaily.{quest.Goal}")),
            .. MainQuestsDataStorage.Instance.Records.Select(static quest => (quest.Id, $"QuestGoalMain.{quest.Goal}")),
            .. RepetitiveQuestsDataStorage.Instance.Records.Select(static quest => (quest.Id, $"QuestGoalRepetitive.{quest.Goal}")),
        ];
        Assert.NotEmpty(asked);
        Assert.Empty(asked.Where(static one => !s_Deeds.Values.Any(deed => Regex.IsMatch(deed, $@"\b{one.Goal}\b")))
            .Select(static one => $"{one.Quest}: no deed has the goal {one.Goal}"));
    }

    [Fact]
    public void Every_deed_is_counted_by_client_and_server()
    {
        string both = Read("Balance", "QuestCounting.cs");
        Assert.NotEmpty(s_Deeds);
        Assert.Empty(((string[])["Client", "LocalServer"]).SelectMany(room => s_Deeds.Keys.Except(Regex.Matches(both + Read(room), @"Count\(Deed\.(\w+)")
            .Select(static told => told.Groups[1].Value)).Select(deed => $"{room} never counts Deed.{deed}")));
    }
}
