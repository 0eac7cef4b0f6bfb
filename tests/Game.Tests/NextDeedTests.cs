using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>What calls in the castle leads to the very thing, wherever the player was last.</summary>
public sealed class NextDeedTests : GameTest
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public NextDeedTests()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        ScriptedLine.Use(("NOTIFICATIONS.DELETE", static _ => []));
    }

    public override void Dispose()
    {
        ScriptedLine.End();
        base.Dispose();
    }

    [Fact]
    public void The_bags_open_at_whoever_can_be_called()
    {
        SamplePlayer.Enter();
        UnitData hero = UnitsDataStorage.Instance.GetHeroesByRace().First(static unit => unit.SoulData is not null
            && !Player.UnitsEverOpened.Contains(unit.Id) && Player.FindHeroByGameDataId(unit.Id) is null);
        Player.Inventory.AddMaterial(hero.SoulData!.Id, 1000);
        Navigator.Current.Open("Inventory", NextDeed.Called);
        Host.Run(0.3);
        Assert.Equal(Localization.Get("btn_create"), Shown<Button>().Single(static button => button.Name == "ActionButton").Text);
        Assert.Equal(Souls.SomebodyNew()!.SoulData!.GetFullName(), Shown<Label>().First(static label => label.Name == "NameText").Text);
    }

    [Fact]
    public void The_shop_opens_at_its_gifts_and_the_milestones_at_the_difficulty_that_has_one()
    {
        SamplePlayer.Enter(static profile => profile["missions"]![4]!["rewarded"]!["0"] = false);
        Assert.True(Player.IsFreeDailyDealAvailable());
        Navigator.Current.Open(GameNavigator.Shop, NextDeed.Called);
        Assert.Equal(Localization.Get("shop_tab_deals"), Shown<Tab>().Single(static tab => tab.Selected).Text);
        UIManager.Instance!.CloseAllDialogs();

        LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.Hard);
        Navigator.Current.Open(GameProgressDialog.Screen, NextDeed.Called);
        Assert.Equal(Localization.Get(nameof(MissionDifficulty.Normal)), Shown<Tab>().Single(static tab => tab.Selected).Text);
    }

    /// <summary>
    /// The button is called like the list, which opens at the squad, where people press without looking. Whoever is meant is seen there with his mark, or
    /// one press away, and from his page the arrows lead to everybody.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_heroes_open_as_a_list_that_shows_who_is_meant(bool wantsItem)
    {
        SamplePlayer.Enter(profile => { if (!wantsItem) profile["inventory"]!["equipment"] = new JsonArray(); });
        UnitInfo newcomer = ArmyCollectionView.AtRest().Last();
        UINotificationsManager.Instance.ClearNewHeroesNotifications();
        UINotificationsManager.Instance.AddNewHeroNotification(newcomer.m_DbId!);
        Assert.Equal(wantsItem, SquadNeeds.HasAny());
        Navigator.Current.Open("HeroesCollection", NextDeed.Called);
        Host.Run(0.3);
        HeroInfoDialog page = UIManager.Instance!.GetDialog<HeroInfoDialog>()!;
        Assert.False(page.IsShown());
        UnitInfo meant = SquadNeeds.FindFirst()?.Hero ?? newcomer;
        Assert.Contains(Shown<Widget>(), static card => card.Get<UnitCollectionScrollItem>()?.UnitInfo == Player.GetArmyUnitsList(PlayerArmyType.Default)[0]);
        if (!wantsItem)
        {
            Shown<Button>().Single(static button => button.Name == "ButtonNewcomer").Click.Raise();
            Host.Run(0.3);
        }
        Widget card = Shown<Widget>().Single(card => card.Get<UnitCollectionScrollItem>()?.UnitInfo == meant);
        Assert.Contains(Shown<Widget>([card]), mark => mark.Name == (wantsItem ? "Need" : "NewHeroImage"));

        UnitCollectionScrollItem.OnUnitCollectionItemClicked.Raise(card.Get<UnitCollectionScrollItem>()!, meant);
        HashSet<string> met = [];
        for (int i = 0; i < Player.PlayerHeroes.Count; i++)
        {
            met.Add(Shown<Label>().Last(static label => label.Style == "title").Text);
            Shown<RoundButton>().Single(static arrow => arrow.Name == "ButtonArrowRight").Click.Raise();
        }
        Assert.Equal(Player.PlayerHeroes.Values.Select(static hero => hero.GetName()).Distinct().Order(), met.Order());
    }

    /// <summary>Whoever opens the shop from habit presses where the chest stood yesterday.</summary>
    [Fact]
    public void New_goods_of_the_shop_move_none_that_the_player_knows()
    {
        SamplePlayer.Enter(static profile => profile["missions"] = new JsonArray());
        string[] chests = [], supplies = [];
        for (MissionData? mission = MissionWays.FirstMission(); mission is not null; mission = mission.GetNextMissionData())
        {
            Player.AddCompletedMission(mission.Id, MissionDifficulty.Normal);
            StaysInPlace(ref chests, ShopDataStorage.Instance.GetChestsTabShopData(Player));
            StaysInPlace(ref supplies, ShopDataStorage.Instance.GetDiamondsTabShopData(Player));
        }
        Assert.True(supplies.Length > chests.Length);

        static void StaysInPlace(ref string[] known, List<ShopData> goods)
        {
            string[] now = [.. goods.Select(static one => one.Id)];
            Assert.Equal(known, now.Take(known.Length));
            known = now;
        }
    }

    /// <summary>A campaign that is won leaves the wide card to whatever has something to give today.</summary>
    [Theory, InlineData("Dungeon"), InlineData("Arena"), InlineData("Campaign")]
    public void The_wide_card_is_never_about_what_is_won(string way)
    {
        Preview.Play(Preview.Find("BattleMenuDialog/usual")!, Host);
        if (way != "Campaign")
            for (MissionDifficulty difficulty = 0; difficulty < MissionDifficulty.Count; difficulty++)
                foreach (MissionData mission in MissionsDataStorage.Instance.Records)
                    if (mission.GetMissionNumber() > 0) Player.AddCompletedMission(mission.Id, difficulty);
        if (way == "Arena") DungeonsManager.Instance.Reset();
        UIManager.Instance!.GetDialog<BattleMenuDialog>()!.Show();
        Host.Run(0.1);
        BattleMenuItem[] cards = [.. Shown<Button>().Select(static button => button.Get<BattleMenuItem>()).OfType<BattleMenuItem>()];
        Assert.Equal($"{way}MenuItem", cards.Single(static card => card.IsWide).GetType().Name);
        Assert.Equal(5, cards.Select(static card => card.GetType()).Distinct().Count());
        Assert.Equal(5, cards.Length);
    }

    [Fact]
    public void The_card_of_the_map_promises_no_chests_to_whoever_has_taken_them_all()
    {
        Preview.Play(Preview.Find("BattleMenuDialog/usual")!, Host);
        Player.UpdateMapRewards(new() { ["chests"] = new System.Text.Json.Nodes.JsonArray("spawn_3") });
        ScoutManager.Instance.ScoutMissions.Clear();
        Assert.Equal("map_hint", Said());
        Player.RemoveMapReward("spawn_3");
        Assert.Equal("map_no_chests", Said());

        string Said()
        {
            UIManager.Instance!.GetDialog<BattleMenuDialog>()!.Show();
            Host.Run(0.1);
            string[] texts = [.. Shown<Label>().Select(static label => label.Text)];
            return ((string[])["map_hint", "map_no_chests"]).Single(key => texts.Contains(Localization.Get(key)));
        }
    }

    /// <summary>A victory had told that they are new, and the card only said "Repair the Dungeons first."</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_card_of_the_dungeons_leads_to_their_ruins_once_they_can_be_repaired(bool canRepair)
    {
        Preview.Play(Preview.Find("BattleMenuDialog/first evening")!, Host);
        if (canRepair) Player.AddCompletedMission(GameData.Instance.GetRequiredMission(BaseBuildingType.dungeons)!, MissionDifficulty.Normal);
        BattleMenuDialog places = UIManager.Instance!.GetDialog<BattleMenuDialog>()!;
        places.Show();
        Host.Run(0.1);
        Shown<Button>().Single(static button => button.Get<DungeonMenuItem>() is not null).Click.Raise();
        Host.Run(0.5);
        Assert.Equal(canRepair, !places.IsShown());
    }

    /// <summary>The third campaign opens with mission 40. Whoever only looks at it has chosen it, and was sent to enemies twice as strong.</summary>
    [Theory]
    [InlineData(MissionDifficulty.VeryHard, 0.5, MissionDifficulty.Hard)]
    [InlineData(MissionDifficulty.VeryHard, 1.3, MissionDifficulty.VeryHard)]
    [InlineData(MissionDifficulty.Normal, 1.3, MissionDifficulty.Normal)]
    public void The_way_on_leads_to_a_fight_that_can_be_won(MissionDifficulty chosen, double strength, MissionDifficulty expected)
    {
        Preview.Play(Preview.Find("BattleMenuDialog/usual")!, Host);
        foreach (MissionData mission in MissionsDataStorage.Instance.Records)
            if (mission.GetMissionNumber() is > 0 and <= 40) Player.AddCompletedMission(mission.Id, MissionDifficulty.Normal);
        double enemies = MissionWays.FirstMission()!.GetSquadsForDifficulty(MissionDifficulty.VeryHard)[^1]!.Sum(static squad => squad.GetSquadPower());
        PlayerArmyInfo army = Player.GetArmy(PlayerArmyType.Default)!;
        for (int level = 1; army.GetPower() < strength * enemies; level++)
            foreach (PlayerSquadInfo squad in army.m_Squads) squad.m_Hero.SetLevel(level);
        LocalGameState.UpdateChosenCampaignDifficulty(chosen);
        Host.Run(0.1);
        Button way = Shown<Button>().Single(static button => button.Get<CampaignMenuItem>() is { IsWide: true });
        Assert.Contains(Shown<Label>([way]), label => label.Text.EndsWith($"  {Localization.Get(expected.ToString())}", StringComparison.Ordinal));
        way.Click.Raise();
        Assert.Equal(expected, LocalGameState.ChosenCampaignDifficulty);
    }

    /// <summary>After each victory the card had led to a mission of another difficulty, though the player knew that it would be lost.</summary>
    [Fact]
    public void Whoever_has_just_won_goes_on_there_until_the_next_mission_is_known_to_be_lost()
    {
        Preview.Play(Preview.Find("BattleMenuDialog/usual")!, Host);
        foreach (MissionData mission in MissionsDataStorage.Instance.Records)
            if (mission.GetMissionNumber() is > 0 and <= 40) Player.AddCompletedMission(mission.Id, MissionDifficulty.Normal);
        LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.VeryHard);
        Player.AddCompletedMission(MissionWays.FirstMission()!.Id, MissionDifficulty.VeryHard);
        Assert.Equal(MissionDifficulty.VeryHard, WayOn());
        Lose(MissionDifficulty.VeryHard);
        MissionDifficulty next = WayOn();
        Assert.NotEqual(MissionDifficulty.VeryHard, next);
        Lose(MissionDifficulty.VeryHard, next);
        Assert.DoesNotContain(WayOn(), new[] { MissionDifficulty.VeryHard, next });

        // Also where the powers look even: the card had led back to a mission of which its page says that none of ten is won.
        FightMemory.Instance.Reset();
        foreach (PlayerSquadInfo squad in Player.GetArmy(PlayerArmyType.Default)!.m_Squads) squad.m_Hero.SetLevel(60);
        Assert.Equal(MissionDifficulty.VeryHard, WayOn());
        Lose(MissionDifficulty.VeryHard);
        Assert.NotEqual(MissionDifficulty.VeryHard, WayOn());
        // Unless it says who would win it.
        FightMemory.Instance.KeepAdvice(Next(MissionDifficulty.VeryHard), Player.GetArmy(PlayerArmyType.Default)!.m_Squads, new(null, [], HasFreePlace: true));
        Assert.Equal(MissionDifficulty.VeryHard, WayOn());

        MissionDifficulty WayOn()
        {
            UIManager.Instance!.GetDialog<BattleMenuDialog>()!.Hide();
            Host.Run(0.5);
            UIManager.Instance.GetDialog<BattleMenuDialog>()!.Show();
            Host.Run(0.5);
            Shown<Button>().Single(static button => button.Get<CampaignMenuItem>() is { IsWide: true }).Click.Raise();
            MissionDifficulty led = LocalGameState.ChosenCampaignDifficulty;
            LocalGameState.UpdateChosenCampaignDifficulty(MissionDifficulty.VeryHard);
            return led;
        }

        // The campaign's page, to which the card leads, has tried it as well.
        void Lose(params MissionDifficulty[] difficulties)
        {
            FightMemory.Instance.Reset();
            foreach (MissionDifficulty difficulty in difficulties)
            {
                Trial trial = FightMemory.Instance.TrialOf(Next(difficulty), Player.GetArmy(PlayerArmyType.Default)!.m_Squads);
                for (int i = 0; i < FightForecast.Fights; i++) trial.Add(new(IsVictory: false, IsLate: false, Fallen: 5, FirstFallen: null));
            }
        }

        static Battle.CampaignMissionConfig Next(MissionDifficulty difficulty) =>
            Player.FightIn(Player.GetFirstUncompletedMissionData(difficulty)!, difficulty);
    }

    /// <summary>Missions 15 and 30: what comes next on the road can be seen on both sides of him.</summary>
    [Theory, InlineData(1280, 720), InlineData(800, 600), InlineData(2560, 1080)]
    public void A_giant_hides_no_mission_of_the_road(int width, int height)
    {
        Screen.Resize(width, height);
        Preview.Play(Preview.Find("CampaignMissionDialog/a giant")!, Host);
        Widget giant = Shown<FigureView>().Single(static figure => figure.SortingOrder < 0);
        float[] stops = [.. Shown<Widget>().Where(static widget => widget.Get<CampaignMissionItem>() is { IsOpen: false })
            .Select(static widget => widget.WorldBox.MidX).Order()];
        Assert.Equal(5, stops.Length);
        Assert.All(stops, x => Assert.True(MathF.Abs(x - giant.WorldBox.MidX) > 120, $"{x} lies behind the giant at {giant.WorldBox.MidX}"));
        Assert.All(stops.Zip(stops.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 40, $"{pair} lie on each other"));
    }

    /// <summary>Three heroes to exchange make the longest advice.</summary>
    [Theory, InlineData(2, true), InlineData(5, false)]
    public void A_mission_keeps_its_own_words_unless_long_advice_needs_their_room(int linesOfAdvice, bool keepsWords)
    {
        Preview.Play(Preview.Find("CampaignMissionDialog/a crowd")!, Host);
        CampaignMissionDialog page = UIManager.Instance!.GetDialog<CampaignMissionDialog>()!;
        Named("Outlook").Text = string.Join('\n', Enumerable.Repeat("Last Wall → Maren", linesOfAdvice));
        page.MakeRoomForAdvice();
        Host.Run(0.1);
        Assert.Equal(keepsWords, Shown<Label>([page.Object.GetInChildren<MissionStory>()!.Object]).Any(static label => label.Name == "Text"));
        Widget plate = (Widget)Named("Outlook").Parent!;
        Assert.True(plate.WorldBox.Top > 70, $"reaches up to {plate.WorldBox.Top}");

        Label Named(string id) => Shown<Label>([page.Object]).Single(label => label.Name == id);
    }

    /// <summary>Whoever is not shown would surprise a player who has chosen the squad by those in sight.</summary>
    [Fact]
    public void Nobody_who_waits_in_a_mission_is_left_out()
    {
        Preview.Play(Preview.Find("CampaignMissionDialog/usual")!, Host);
        SceneObject page = UIManager.Instance!.GetDialog<CampaignMissionDialog>()!.Object;
        MissionStory story = page.GetInChildren<MissionStory>()!;
        FigureView[] figures = [.. Shown<FigureView>([page]).First(static view => view.Name == "Enemies").Parent!.Children.OfType<FigureView>()];
        List<string> hidden = [];
        foreach (MissionData mission in MissionsDataStorage.Instance.Records.Where(static mission => mission.GetMissionNumber() > 0))
            for (MissionDifficulty difficulty = MissionDifficulty.Normal; difficulty < MissionDifficulty.Count; difficulty++)
            {
                List<SquadData>[] stages = [.. mission.GetSquadsForDifficulty(difficulty).OfType<List<SquadData>>()];
                if (stages.Length == 0) continue;
                story.Show(mission, difficulty);
                CampaignMissionDialog.ShowEnemies(figures, stages[^1], 1);
                int kinds = stages.SelectMany(static stage => stage).DistinctBy(static squad => squad.HeroId).Count();
                if (Shown<Portrait>([story.Object]).Count() != kinds || figures.Count(static figure => figure.ActiveSelf) != stages[^1].Count)
                    hidden.Add($"{difficulty} {mission.GetMissionNumber()}");
            }
        Assert.Equal([], hidden);
    }
}
