using System.Collections;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The player wins a mission, and the server's answer comes whenever it likes.</summary>
public sealed class BattleResultTests : BattleTest
{
    const int Gold = 1234;

    static PlayerProfile Player => PlayerProfile.Instance;
    static VictoryDialog? Victory => UIManager.Instance?.GetTopDialog() as VictoryDialog;

    /// <param name="wait">seconds between the last blow and the answer</param>
    /// <param name="isLost">the first answer never arrives, and the call is repeated</param>
    [Theory, Slow, InlineData(0, false), InlineData(0.1, false), InlineData(12, false), InlineData(0, true)]
    public void Whenever_the_answer_comes_there_is_one_result_and_one_reward(double wait, bool isLost)
    {
        SamplePlayer.Enter();
        BattleControllerBehaviour.Host = new PlayerBattleHost();
        BattleScene.Register();
        int reports = 0;
        ScriptedLine line = ScriptedLine.Use(("MAP.MISSION.START", static _ => []), ("MAP.MISSION.END", payload =>
        {
            Assert.Equal("victory", (string?)payload["result"]);
            if (reports++ == 0 && isLost) return null;
            return new JsonObject
            {
                ["reward"] = new JsonObject
                {
                    ["heroes"] = new JsonArray(), ["equipment"] = new JsonArray(), ["materials"] = new JsonArray(), ["gold"] = Gold, ["crystals"] = 0
                }
            };
        }));
        MissionData mission = MissionsDataStorage.Instance.GetById("mission_1")!;
        BattleControllerBehaviour.BattleToStart = new CampaignMissionConfig(mission, MissionDifficulty.Normal);
        Scenes.Load(SceneNames.Battle);
        PressTarget("tactics.to_battle");
        int gold = Player.Gold;
        Reach(BattleState.StageInProgress);
        line.IsSilent = wait > 0;
        Assert.True(Host.RunUntil(static () => Battle.gameState.hasGameOver, 120), "the battle never ends");
        if (wait > 0)
        {
            Host.Run(wait);
            Assert.Null(Victory);
            line.IsSilent = false;
        }
        Assert.True(Host.RunUntil(static () => Victory is not null, 60), "the result never comes");
        Assert.Single(Shown<Label>(), static label => label.Text == Localization.Get("victory_most_damage"));
        Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<RewardDialog>(), 10), "the reward is never seen");
        Host.Run(10);
        Assert.True(UIManager.Instance!.IsDialogShown<VictoryDialog>());
        Assert.Equal((isLost ? 2 : 1, gold + Gold + mission.GetDefaultGoldReward(MissionDifficulty.Normal)), (reports, Player.Gold));
    }

    /// <summary>How somebody likes to fight counts at the next start too, but a lesson waits for the player's own hand.</summary>
    [Fact]
    public void Auto_and_speed_are_as_the_player_left_them()
    {
        SamplePlayer.Enter();
        PlayerBattleHost host = new() { IsAutoBattleOn = true, IsBattleSpeedUpped = true };
        LocalPlayerPrefs.ForceSave();
        LocalPlayerPrefs.Reload();
        Player.Reset();
        SamplePlayer.Enter();
        Assert.Equal((true, true), (host.IsAutoBattleOn, host.IsBattleSpeedUpped));
        (host.IsAutoBattleOn, host.IsBattleSpeedUpped) = (false, false);
        Assert.Equal((false, false), (host.IsAutoBattleOn, host.IsBattleSpeedUpped));
    }

    /// <summary>Whoever likes to press portraits was told after each defeat to let go of them.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Only_whoever_leaves_ultimates_unused_is_pointed_to_Auto(bool isHand)
    {
        SamplePlayer.Enter();
        BattleStart.Open(TestBattle.OfCampaign("1", "strong", 7));
        Reach(BattleState.StageInProgress);
        Battle.gameState.isAutoBattle = BattleControllerBehaviour.Host.IsAutoBattleOn = false;
        BattleStatistics statistics = Battle.gameState.statistics.Value!;
        foreach (UnitEntity hero in Battle.meta.groups.value.PlayerLiveUnits.GetEntities([]))
        {
            foreach (int id in hero.abilities.List)
                if (Battle.ability.GetEntityWithId(id) is { hasCooldown: true } resting) resting.RemoveCooldown();
            hero.ReplaceMana(BattleConstants.MaxMana);
            statistics.LogUnusedUltimate(Battle, hero);
        }
        Assert.InRange(statistics.UnusedUltimates, 1, 5);
        for (int i = 0; isHand && i <= statistics.UnusedUltimates; i++) statistics.LogPress();
        UIManager.Instance!.GetDialog<DefeatDialog>()!.Show(new ResultScreen { Text = "" });
        Host.Run(0.1);
        Assert.Equal(!isHand, Shown<Button>().Any(static button => button.Name == "Auto"));
        string count = Localization.Format("outlook_auto_tries", "~9", 10), canBeWon = Localization.Get("outlook_same_squad");
        Assert.True(Host.RunUntil(() => Shown<Label>().Any(label => label.Text == (isHand ? canBeWon : count)), 20), "nobody says that it can be won");
        Assert.DoesNotContain(Shown<Label>(), label => isHand && label.Text == count);

        // Before the next try that isn't enough any more.
        Outlook next = default;
        IMissionConfig mission = Battle.meta.missionConfig.value;
        PlayerSquadInfo[] army = [.. Player.GetArmy(PlayerArmyType.Default)!.m_Squads];
        for (IEnumerator run = FightForecast.Run(mission, army, outlook => next = outlook); run.MoveNext();) { }
        Assert.Equal(count, next.Words);
        FightMemory.Instance.Reset();
    }

    /// <summary>
    /// Auto leaves no ultimate and loses as well, but the defeat had begun with those that a hand had left. And the first card had lain under a button.
    /// </summary>
    [Fact]
    public void A_defeat_begins_with_what_would_have_helped()
    {
        Preview.Play(Preview.Find("DefeatDialog/only others could win")!, Host);
        Assert.True(Host.RunUntil(static () => Shown<Label>().Any(static label => label.Text.Contains(Localization.Get("outlook_swaps"))), 15));
        Host.Run(2);
        Assert.True(Battle.gameState.statistics.Value!.UnusedUltimates > 0);
        Assert.DoesNotContain(Shown<Slate>(), static slate => slate.Name == "UnusedUltimates");
        SKRect[] cards = [.. Shown<Slate>().Where(static slate => slate.Name == "Hints").Select(static card => card.WorldBox)];
        SKRect[] buttons =
            [.. Shown<Button>().Where(static button => button.Get<EndBattleDialogButton>() is not null).Select(static button => button.WorldBox)];
        Assert.NotEmpty(cards);
        Assert.NotEmpty(buttons);
        Assert.DoesNotContain(cards, card => Array.Exists(buttons, card.IntersectsWith));
        FightMemory.Instance.Reset();
    }

    /// <summary>A squad that fell before the kettle whistled read that Auto hadn't heard it.</summary>
    [Fact]
    public void Auto_has_missed_only_what_has_happened()
    {
        SamplePlayer.Enter();
        BattleStart.Open(TestBattle.OfCampaign("16-1", "strong", 7));
        Reach(BattleState.StageInProgress);
        foreach (UnitEntity unit in Battle.unit.GetEntities([]))
        {
            unit.ReplaceMaxHealth(1e9f);
            unit.ReplaceHealth(1e9f);
        }
        Assert.False(IsTold());
        Assert.True(Host.RunUntil(static () =>
        {
            // Nobody stops it by chance.
            foreach (UnitEntity hero in Battle.meta.groups.value.PlayerLiveUnits) hero.ReplaceMana(0);
            return Battle.gameState.statistics.Value!.HasAutoMissed;
        }, 15));
        Assert.True(IsTold());

        bool IsTold()
        {
            Battle.gameState.isAutoBattle = true;
            UIManager.Instance!.GetDialog<DefeatDialog>()!.Show(new ResultScreen { Text = "" });
            Host.Run(0.1);
            bool isTold = Shown<Label>().Any(static label => label.Text == Localization.Get("battle_auto_misses_kettle"));
            UIManager.Instance.CloseAllDialogs();
            FightMemory.Instance.Reset();
            return isTold;
        }
    }

    /// <summary>Whoever had turned round ten times in the first second read that Auto wins no more than half of these fights.</summary>
    [Theory, InlineData(false, false, 1), InlineData(true, false, 0), InlineData(false, true, 0)]
    public void Only_what_Auto_has_lost_alone_counts_among_its_chances(bool isRetreat, bool hasPressed, int lost)
    {
        SamplePlayer.Enter();
        FightMemory.Instance.Reset();
        BattleStart.Open(TestBattle.OfCampaign("1", "strong", 7));
        Reach(BattleState.StageInProgress);
        Battle.gameState.isAutoBattle = true;
        Battle.gameState.isSurrender = isRetreat;
        if (hasPressed) Battle.gameState.statistics.Value!.LogPress();
        UIManager.Instance!.GetDialog<DefeatDialog>()!.Show(new ResultScreen { Text = "" });
        Outlook known = FightMemory.Instance.TrialOf(Battle.meta.missionConfig.value, Player.GetArmy(PlayerArmyType.Default)!.m_Squads).Outlook;
        FightMemory.Instance.Reset();
        Assert.Equal(lost, known.Fights - known.Won);
    }

    /// <summary>A dungeon has more stages than the statistics remember, and whoever fell in the first one stood there unhurt after the last.</summary>
    [Fact]
    public void Who_fell_long_ago_has_fallen_all_the_same()
    {
        SamplePlayer.Enter();
        BattleStart.Open(TestBattle.OfCampaign("1", "strong", 7));
        Reach(BattleState.StageInProgress);
        List<UnitEntity> fighters = Battle.meta.groups.value.PlayerLiveUnits.GetEntities([]);
        foreach ((UnitEntity fighter, UnitInfo hero) in fighters.Zip(Player.GetArmyUnitsList(PlayerArmyType.Default)))
            fighter.ReplacePlayerDataId(hero.m_DbId!);
        BattleStatistics statistics = Battle.gameState.statistics.Value!;
        statistics.Clear();
        for (int stage = 1; stage <= 6; stage++)
        {
            Battle.gameState.ReplaceStage(stage, 6);
            statistics.StartNewStage(Battle);
            // Nobody clears the field here: he is gone with the stage in which he fell.
            if (stage == 1) (fighters[0].isKilled, fighters[0].isSidePlayer) = (true, false);
        }
        UIManager.Instance!.GetDialog<VictoryDialog>()!.Show(new ResultScreen { Text = "" });
        Assert.Single(Shown<Label>(), static label => label.Text == Localization.Get("victory_fell"));
    }

    /// <summary>Nothing helps a beaten squad as fast as gifts that are the player's already. Without any, the way there would be a dead end.</summary>
    [Fact]
    public void A_result_tells_of_the_milestones_while_gifts_wait_there()
    {
        SamplePlayer.Enter(static told => told["base"]!["mine"] = false);
        Node scene = new("scene");
        DefeatDialog dialog = scene.Add(new UIManager(scene)).GetDialog<DefeatDialog>()!;
        Assert.NotNull(PlayerProfile.Instance.FindUnclaimedGameProgressReward());
        Assert.True(LeadsToMilestones());
        Assert.EndsWith(Localization.Get("victory_go_home"), AfterTheFifth());

        while (PlayerProfile.Instance.FindUnclaimedGameProgressReward() is { } difficulty)
            foreach (GameProgressData step in GameProgressDataStorage.Instance.GetProgressRewards(difficulty))
                Player.GetMissionInfo(step.MissionData!.Id).SetRewarded(difficulty);
        // A ruin is something to do at home as well, but it is no gift.
        Assert.True(Player.HasUnclaimedGameProgressReward());
        Assert.EndsWith(Localization.Get("victory_rest"), AfterTheFifth());
        foreach (string? mission in GameData.Instance.MissionsOpeningBuildings)
            Player.Base.SetBuildingRepaired(GameData.Instance.GetMissionBuildingToOpen(mission, MissionDifficulty.Normal));
        Assert.False(LeadsToMilestones());
        Assert.EndsWith(Localization.Get("victory_rest"), AfterTheFifth());

        static string AfterTheFifth() =>
            CampaignOutcome.Story(MissionsDataStorage.Instance.GetById("mission_25")!, MissionDifficulty.Normal, isSentHome: true);

        bool LeadsToMilestones()
        {
            dialog.Show(new ResultScreen { Text = "" });
            Host.Run(0.1);
            return Shown<Label>().Any(static label => label.Text == Localization.Get("game_progress_title"));
        }
    }

    /// <summary>The Soul Market has no ruin that waits for a repair, and its mission was won without a word of it.</summary>
    [Fact]
    public void The_victory_that_opens_the_Soul_Market_says_so()
    {
        MissionData mission = MissionsDataStorage.Instance.GetById(GameData.Instance.SoulMarket.RequiredMission)!;
        Assert.Contains("New for you: Soul Market!", CampaignOutcome.Story(mission, MissionDifficulty.Normal, isSentHome: false));
        Assert.DoesNotContain("New for you", CampaignOutcome.Story(mission, MissionDifficulty.Hard, isSentHome: false));
    }

    /// <summary>Nobody who has just won wants to read how hopeless the next fight is, and how much power it takes.</summary>
    [Theory, InlineData(0, false), InlineData(32, true)]
    public void A_victory_tells_chances_only_where_they_invite(int won, bool isTold)
    {
        SamplePlayer.Enter();
        FightMemory.Instance.Reset();
        MissionData next = MissionsDataStorage.Instance.Records.First(static mission => mission.GetMissionNumber() == 36);
        IMissionConfig fight = Player.FightIn(next, MissionDifficulty.Hard);
        PlayerSquadInfo[] squads = [.. Player.GetArmy(PlayerArmyType.Default)!.m_Squads];
        Trial trial = FightMemory.Instance.TrialOf(fight, squads);
        for (int i = 0; i < FightForecast.SharpFights; i++) trial.Add(new(IsVictory: i < won, IsLate: false, Fallen: 0, FirstFallen: null));
        FightMemory.Instance.KeepAdvice(fight, squads, new(null, []));
        Node scene = new("scene");
        scene.Add(new UIManager(scene)).GetDialog<VictoryDialog>()!.Show(new ResultScreen { Text = "", Next = next, Difficulty = MissionDifficulty.Hard });
        Host.Run(1);
        string[] texts = [.. Shown<Label>().Select(static label => label.Text)];
        FightMemory.Instance.Reset();
        Assert.Contains(Localization.Get("next_mission_power"), texts);
        Assert.Equal(isTold, texts.Any(static text => text.Contains("Auto")));
    }

    /// <summary>Cards that ask for gold, dust or items are there only while the player has them.</summary>
    [Fact]
    public void A_defeat_offers_nothing_that_the_player_cannot_have()
    {
        SamplePlayer.Enter();
        Node scene = new("scene");
        DefeatDialog dialog = scene.Add(new UIManager(scene)).GetDialog<DefeatDialog>()!;
        Assert.Equal((true, true), (Offers("defeat_hint_heroes"), Offers("defeat_hint_equipment")));
        Player.SetGold(0);
        foreach (EquipmentType slot in Enum.GetValues<EquipmentType>().Where(static slot => slot is >= 0 and < EquipmentType.Count))
            foreach (EquipmentPlayerItem item in Player.Inventory.GetEquipment(slot)) Player.Inventory.RemoveFromInventory(item);
        Assert.Equal((false, false), (Offers("defeat_hint_heroes"), Offers("defeat_hint_equipment")));

        bool Offers(string card)
        {
            dialog.Show(new ResultScreen { Text = "" });
            Host.Run(0.1);
            return Shown<Label>().Any(label => label.Text == Localization.Get(card));
        }
    }

    /// <summary>The stages of a dungeon that were finished have paid, and a quick way home must not hide it.</summary>
    [Fact]
    public void Nobody_leaves_a_lost_fight_before_seeing_what_it_brought()
    {
        SamplePlayer.Enter();
        Node scene = new("scene");
        UIManager manager = scene.Add(new UIManager(scene));
        manager.GetDialog<DefeatDialog>()!.Show(new ResultScreen
        {
            Text = "", BottomLeft = ResultButton.ToBase(), Reward = new PaymentResult { Gold = 77 }, Source = RewardSource.Dungeon
        });
        Host.Run(1);
        InputState.PressKey(Key.Escape);
        Host.Run(1);
        Assert.Equal((true, true), (manager.IsDialogShown<DefeatDialog>(), manager.IsDialogShown<RewardDialog>()));
    }

    /// <summary>The player wanted to stop the fight, and it was over.</summary>
    [Fact]
    public void Who_presses_Escape_as_the_fight_ends_still_sees_how_it_ended()
    {
        SamplePlayer.Enter();
        Node scene = new("scene");
        UIManager manager = scene.Add(new UIManager(scene));
        bool hasLeft = false;
        manager.GetDialog<DefeatDialog>()!.Show(new ResultScreen { Text = "", BottomLeft = ResultButton.ToBase() with { Click = () => hasLeft = true } });
        foreach (bool isRead in (ReadOnlySpan<bool>)[false, true])
        {
            Host.Run(isRead ? 3 : 0.5f);
            InputState.PressKey(Key.Escape);
            Host.Run(0.1);
            InputState.ReleaseKey(Key.Escape);
            Assert.Equal(isRead, hasLeft);
        }
    }

    /// <summary>Whoever loses in the Arena reads what it has cost, as a winner reads what it has brought.</summary>
    [Fact]
    public void A_defeat_in_the_Arena_tells_the_lost_rating_and_the_league()
    {
        SampleArena.Enter();
        Host.Run(0.1);
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        Contexts contexts = new();
        contexts.meta.ReplaceMissionConfig(new PvPMissionConfig(new PvpOpponentInfo(SampleArena.Person(0)), 90, PvpBattleType.Default));
        contexts.gameState.ReplaceGameOver(false);
        contexts.gameState.ReplaceGameOverResult(new JsonObject { ["pvp_rank"] = Player.PvpRank, ["rating"] = -12 });
        BattleOutcome.Of(contexts).Show(contexts);
        Host.Run(0.1);
        string[] texts = [.. Shown<Label>().Select(static label => label.Text)];
        Assert.Contains("-12", texts);
        Assert.Contains(PvpManager.Instance.GetPlayerLeague(Player.PvpRank)!.Name, texts);
    }

    /// <summary>An opponent of the list stands there again, and whoever has lost wants to know what would help. A revenge can't be tried twice.</summary>
    [Theory, InlineData(PvpBattleType.Default, true), InlineData(PvpBattleType.Revenge, false)]
    public void Advice_is_for_those_who_may_try_again(PvpBattleType type, bool isAdvised)
    {
        SampleArena.Enter();
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        Contexts contexts = new();
        UIManager.Instance!.BattleContexts = contexts;
        contexts.meta.ReplaceMissionConfig(new PvPMissionConfig(new PvpOpponentInfo(SampleArena.Person(0)), 90, type));
        UIManager.Instance!.GetDialog<DefeatDialog>()!.Show(new ResultScreen { Text = "" });
        Host.Run(0.1);
        Assert.Equal(isAdvised, Shown<Label>().Any(static label => label.Text == Localization.Get("outlook_unknown")));
    }

    /// <summary>Nobody waits for the server after a fight among friends, whatever it says; neighbours have nobody who would read of it.</summary>
    [Theory, InlineData(false, 1), InlineData(true, 0)]
    public void The_server_hears_of_a_fight_against_a_friend(bool isNeighbour, int reports)
    {
        ScriptedLine line = SampleArena.Enter(answers: [("PVP.BATTLE.END", static told =>
        {
            Assert.Equal(("person-0", "victory"), ((string?)told["battle_id"], (string?)told["result"]));
            return new() { ["code"] = ServerErrorCode.SeqDesync };
        })]);
        JsonObject friend = SampleArena.Person(0);
        friend["is_neighbour"] = isNeighbour;
        Contexts contexts = new();
        contexts.meta.ReplaceMissionConfig(new PvPMissionConfig(new PvpOpponentInfo(friend), 90, PvpBattleType.Friend));
        contexts.gameState.ReplaceGameOver(true);
        contexts.gameState.ReplaceStage(1, 1);
        BattleKind.Of(contexts.meta.missionConfig.value).End(new BattleEnd(contexts));
        Assert.True(contexts.gameState.hasGameOverResult);
        Host.Run(0.5);
        Assert.Equal(reports, line.Sent.Count(static sent => sent == "PVP.BATTLE.END"));
        Assert.Empty(Complaints);
    }

    [Theory, InlineData(PvpBattleType.Default), InlineData(PvpBattleType.Friend)]
    public void The_power_of_an_opponent_is_known_before_the_fight(PvpBattleType type)
    {
        SampleArena.Enter();
        PvpOpponentInfo opponent = new(SampleArena.Person(0));
        PvPMissionConfig mission = new(opponent, 90, type);
        Assert.Equal(opponent.GetPowerValue(), BattleKind.Of(mission).GetEnemyPower(mission));
    }
}
