using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer;

/// <summary>What the player has done for his quests. Those of a day, a week and a month begin anew with their timers.</summary>
[StoredAs("quests")]
public sealed class QuestsState : PlayerPart
{
    /// <summary>By the variant's id.</summary>
    public Dictionary<string, int> Steps { get; init; } = [];
    public HashSet<string> Claimed { get; init; } = [];

    /// <summary>When the quests of a timer were begun.</summary>
    public Dictionary<string, DateTime> Begun { get; init; } = [];

    public void Refresh(DateTime now)
    {
        Refresh(GameData.Instance.Global.QuestsDailyResetTimerId, now, DailyQuestsDataStorage.Instance.Records);
        Refresh("weekly", now, RepetitiveQuestsDataStorage.Instance.Records.Where(static quest => quest.QuestType == RepetitiveQuestType.Weekly));
        Refresh("monthly", now, RepetitiveQuestsDataStorage.Instance.Records.Where(static quest => quest.QuestType == RepetitiveQuestType.Monthly));
    }

    void Refresh(string timer, DateTime now, IEnumerable<QuestData> quests)
    {
        if (!Timers.HasPassed(timer, Begun.GetValueOrDefault(timer), now)) return;
        Begun[timer] = now;
        foreach (QuestVariantData variant in quests.SelectMany(static quest => quest.Variants))
        {
            Steps.Remove(variant.Id!);
            Claimed.Remove(variant.Id!);
        }
    }
}

partial class PlayerState
{
    public QuestsState Quests => Part<QuestsState>();

    /// <summary>Each action tells here what was done by it; quests that wait for that take a step.</summary>
    public void Count(Deed deed)
    {
        Quests.Refresh(Now);
        new QuestBook(this).Count(deed);
    }
}

readonly struct QuestBook(PlayerState player) : IQuestBook
{
    public int AccountLevel => player.Account.Level;
    public bool IsMissionWon(string? missionId) => string.IsNullOrEmpty(missionId) || player.Campaign.IsCompleted(missionId, MissionDifficulty.Normal);
    public int GetSteps(QuestData quest, QuestVariantData variant) => player.Quests.Steps.GetValueOrDefault(variant.Id!);
    public void SetSteps(QuestData quest, QuestVariantData variant, int steps) => player.Quests.Steps[variant.Id!] = steps;
}
