using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class QuestTests
{
    [Fact]
    public async Task Deeds_count_for_the_quests_that_wait_for_them_until_a_timer_comes_round()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        GameWorld world = server.Server.World;
        string Steps(Deed? deed, params QuestData[] quests) => world.Transact(() =>
        {
            PlayerState player = world.Player(client.PlayerId);
            if (deed is not null) player.Count(deed);
            return string.Join(' ', quests.SelectMany(static quest => quest.Variants).Select(variant => player.Quests.Steps.GetValueOrDefault(variant.Id!)));
        });
        DailyQuestData levels = DailyQuestsDataStorage.Instance.Records.First(static quest => quest.Goal == QuestGoalDaily.LevelUpHero);
        DailyQuestData arena = DailyQuestsDataStorage.Instance.Records.First(static quest => quest.Goal == QuestGoalDaily.CompleteArenaBattle);
        QuestData[] items = [.. RepetitiveQuestsDataStorage.Instance.Records.Where(static quest => quest.Goal == QuestGoalRepetitive.EnchantEquipment)];
        QuestData[] heroes = [.. RepetitiveQuestsDataStorage.Instance.Records.Where(static quest => quest.Goal == QuestGoalRepetitive.HireHero)];

        Assert.Equal("1", Steps(Deed.HeroLevelUp(7, 1), levels));
        for (int i = 0; i < 5; i++) Steps(Deed.HeroLevelUp(7, 1));
        Assert.Equal($"{levels.Variants[0].Steps}", Steps(null, levels));
        // Its mission is still to be won.
        Assert.Equal("0", Steps(Deed.ArenaEntered, arena));

        // Only the level that the quest names.
        int level = items[0].Variants[0].GoalValue1;
        Assert.Equal(("0", "1"), (Steps(Deed.ItemLevelUp(level + 1), items), Steps(Deed.ItemLevelUp(level), items)));

        // One of this week and one of this month. It is Monday noon, and whatever begins anew does so at midnight.
        Assert.Equal("1 1", Steps(Deed.HeroHired(UnitsDataStorage.Instance.Records.First(static unit => unit.Race == UnitRace.Elf)), heroes));
        server.Clock.Advance(TimeSpan.FromHours(13));
        Assert.Equal(("0", "1 1"), (Steps(Deed.ArenaEntered, levels), Steps(null, heroes)));
        server.Clock.Advance(TimeSpan.FromDays(6));
        Assert.Equal("0 1", Steps(Deed.ArenaEntered, heroes));
        server.Clock.Advance(TimeSpan.FromDays(30));
        Assert.Equal("0 0", Steps(Deed.ArenaEntered, heroes));
    }
}
