using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Game;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools.Tests;

/// <summary>Testers get what they ask for, from the server that the tools start and from no other.</summary>
public sealed class DevActionsTests : IDisposable
{
    readonly TemporaryDataFolder m_Folder = new();
    readonly ServerProcess m_Server;
    readonly Session m_Session;

    public DevActionsTests()
    {
        m_Server = Task.Run(static () => ServerProcess.Start(new ProcessStartInfo("dotnet", [typeof(DevActions).Assembly.Location, "--serve"]),
            Path.GetDirectoryName(GameConfig.LocalServerFile)!)).GetAwaiter().GetResult();
        m_Session = new Session();
        m_Session.Begin(m_Server.Address);
    }

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <returns>whether the server did it; the player is read anew as after each action</returns>
    bool Ask(string action, JsonObject payload)
    {
        bool? isDone = null;
        GameRequest.SendAction(action, payload, _ => isDone = true, _ =>
        {
            isDone = false;
            return true;
        });
        m_Session.Until(() => isDone is not null);
        m_Session.Begin(m_Server.Address);
        return isDone == true;
    }

    bool Give(string what) => Ask(DevActions.GiveAction, new() { ["what"] = what });

    [Fact, Slow]
    public void Gifts_come_in_the_words_of_the_balance_or_not_at_all()
    {
        (int gold, int heroes, int items) = (Player.Gold, Player.PlayerHeroes.Count, Player.Inventory.GetEquipmentItems(false, true).Count);
        Assert.True(Give("gold x500, iron_dust x20, item Rare x3, saril x2 rank 5 level 12"));
        Assert.Equal((gold + 500, heroes + 2, items + 3), (Player.Gold, Player.PlayerHeroes.Count, Player.Inventory.GetEquipmentItems(false, true).Count));
        UnitInfo saril = Player.PlayerHeroes.Values.First(static hero => hero.Rank == 5);
        Assert.Equal(12, saril.Level);

        foreach (string nonsense in (string[])["gold x100, moonshine x3", "item", "item Blue"]) Assert.False(Give(nonsense), nonsense);
        Assert.Equal(gold + 500, Player.Gold);

        int level = Player.Level;
        Assert.True(Give("gold x-99999999, tickets x-99, experience x2000"));
        Assert.Equal((0, 0), (Player.Gold, Player.GetPvpTicketsAmount()));
        Assert.True(Player.Level > level);
    }

    [Fact, Slow]
    public void Any_point_of_the_game_is_reached_at_once()
    {
        int top = TowerStagesDataStorage.Instance.MaxStageOrder;
        Assert.True(Ask(DevActions.ReachAction, new() { ["mission"] = 3, ["difficulty"] = (int)MissionDifficulty.Hard, ["level"] = 20, ["tower"] = top + 1 }));
        int opensHard = GameData.Instance.Global.MissionToUnlockHardCampaign;
        Assert.Equal(opensHard + 1, Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal)!.GetMissionNumber());
        Assert.Equal(4, Player.GetFirstUncompletedMissionData(MissionDifficulty.Hard)!.GetMissionNumber());
        Assert.True(Player.Base.IsBuildingRepaired(BaseBuildingType.mine));
        Assert.True(Player.Level >= 20);
        Assert.Equal(top, Player.Tower.MaximumCompletedTowerOrder);

        UnitInfo hero = Player.PlayerHeroes.Values.MinBy(static hero => hero.Rank)!;
        Assert.True(Ask(DevActions.ReachAction, new() { ["hero"] = hero.m_DbId, ["rank"] = hero.Rank + 2 }));
        Assert.Equal(hero.Rank + 2, Player.PlayerHeroes[hero.m_DbId!].Rank);

        QuestInfo quest = QuestsManager.Instance.DailyQuestsSystem.Quests.First(static quest => quest.IsOpened() && !quest.IsCompleted());
        Assert.True(Ask(DevActions.ReachAction, new() { ["quest"] = quest.Data.Id, ["steps"] = 1000 }));
        Assert.True(QuestsManager.Instance.DailyQuestsSystem.Find(quest.Data)!.IsReady());
    }

    [Fact, Slow]
    public void What_time_brings_back_comes_at_once_and_costs_nothing()
    {
        int crystals = Player.Gems, most = GameData.Instance.PvPData.PvpTicketsAmount;
        Assert.True(Ask(DevActions.ReachAction, new() { ["mission"] = 20 }));
        Assert.True(Player.GetPvpTicketsAmount() == most && Player.Gems >= crystals);
        (crystals, int tickets) = (Player.Gems, most);
        Session.Current.Wait(done => PvpManager.Instance.TryUpdateSeasonInfo(done, done));
        GameRequest.PvpGetOpponents(reply => ArenaKind.Begin(new(new PvpOpponentInfo((JsonObject)reply["opponents"]![0]!), 0, PvpBattleType.Default),
            [], _ => tickets = Player.GetPvpTicketsAmount(), _ => true), static _ => true);
        m_Session.Settle();
        Assert.Equal(most - 1, tickets);
        foreach (string what in (string[])["tickets", "scouts", "offers", "errands"])
            Assert.True(Ask(DevActions.RefillAction, new() { ["what"] = what }), what);
        Assert.False(Ask(DevActions.RefillAction, new() { ["what"] = "gold" }));
        Assert.Equal((most, crystals), (Player.GetPvpTicketsAmount(), Player.Gems));
    }

    [Fact, Slow]
    public void Every_item_reaches_its_highest_level_and_what_is_refused_is_written_down()
    {
        Assert.True(Give("item Common x2, item Rare"));
        List<EquipmentPlayerItem> items = Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: true);
        void Enhance()
        {
            bool? isDone = null;
            new TestEnhanceItems(items).Run(() => isDone = true, () => isDone = false);
            m_Session.Until(() => isDone is not null);
            Assert.True(isDone);
        }
        Enhance();
        Assert.All(items, static item => Assert.True(item.IsMaxLevel()));
        Assert.False(File.Exists(TestEnhanceItems.LogFile));
        items = [new("nobody's", EquipmentDataStorage.Instance.Records.First(), 1)];
        Enhance();
        Assert.Contains(items[0].m_Data!.Id, File.ReadAllText(TestEnhanceItems.LogFile));
    }

    [Fact, Slow]
    public void Skipped_lessons_leave_equal_books()
    {
        int done = 0;
        foreach ((_, Action<TutorialGroupType, Action> run) in Start.Stages)
        {
            run(TutorialGroupType.start_n, () => done++);
            m_Session.Settle();
        }
        Assert.Equal(Start.Stages.Count, done);
        Assert.Contains(Player.PlayerHeroes.Values, static hero => hero.GetEquippedItem(EquipmentType.Body) is not null && hero.Level > 1);
        Books before = Books.Of([Player]);
        m_Session.Begin(m_Server.Address);
        Assert.Empty(before.Differences(Books.Of([Player])));
    }

    /// <summary>Whoever asks all the time keeps the line busy, and no scene opens before it is free.</summary>
    [Fact, Slow]
    public void The_tools_ask_once_for_the_servers_books_and_show_where_they_differ()
    {
        // Layouts are added once for all tests.
        RuntimeHelpers.RunClassConstructor(typeof(SceneTests).TypeHandle);
        using OffscreenHost host = new(640, 360);
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        CheatsDialog tools = UIManager.Instance!.GetDialog<CheatsDialog>()!;
        int asked = 0;
        void Count(NetworkRequest call) => asked++;
        RequestsManager.OnAsked += Count;
        try
        {
            Assert.DoesNotContain("diff", Told());
            Player.AddGold(20);
            Assert.Contains("diff = 20", Told());
            Assert.Equal(2, asked);
        }
        finally
        {
            RequestsManager.OnAsked -= Count;
            scene.DestroyNow();
        }

        string Told()
        {
            tools.Show();
            for (int i = 0; i < 5; i++) m_Session.Settle();
            string told = Texts(tools.Object);
            tools.Hide();
            return told;
        }

        static string Texts(SceneObject at) => !at.ActiveSelf ? "" : at is Label label ? label.Text : string.Concat(at.Children.Select(Texts));
    }

    [Fact, Slow]
    public void Players_servers_know_nothing_of_it() =>
        Assert.DoesNotContain(GameServer.Actions, static action => action.StartsWith("DEV.", StringComparison.Ordinal));

    public void Dispose()
    {
        m_Server.Dispose();
        m_Folder.Dispose();
    }
}
