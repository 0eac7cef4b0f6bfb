/*
 * Drives the castle screen with a simulated mouse, clock and server line, and checks presses,
 * repairs, milestones, badges and the painting itself. Open enters a sample player, changed as the
 * test needs, builds the castle and hands back its world; PlaceOf and Press then turn buildings
 * into screen points and mouse moves. Guide takes the navigator's place and notes which screens
 * and toasts were asked for, while m_Line keeps the requests sent. Player, clock, navigator and
 * PixelCopy are static state, so Open must run before a test changes the player, and Dispose ends
 * what would reach into the next test.
 */
using System.Diagnostics;
using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class CastleTests : GameTest
{
    /// <summary>
    /// Notes each request instead of following it, so a press can be judged by what it asked for
    /// while the castle stays in view. What keeps the argument of the last Open call only, whereas
    /// the two lists keep their whole history in order.
    /// </summary>
    sealed class Guide : INavigator
    {
        public List<string> Opened { get; } = [];
        public List<string> Toasts { get; } = [];
        public void Toast(string text, Action? hidden) => Toasts.Add(text);
        public void TellShortOf(string materialId, string notice) { }
        /// <summary>
        /// One screen is refused, so that there is a building whose press opens nothing: the
        /// Academy answers with a toast instead.
        /// </summary>
        public bool CanOpen(string screen) => screen != "AcademyFuse";
        public object? What { get; private set; }
        public void Open(string screen, object? what)
        {
            Opened.Add(screen);
            What = what;
        }

        public void AddGoldAnimated(long amount) { }
        public void AddGemsAnimated(long amount) { }
    }

    readonly Guide m_Guide = new();
    /// <summary>
    /// The answers are as empty as they can be: no events, no bosses and no siege season. A test
    /// that needs other requests answered sets a line of its own and must then read Sent from that
    /// one.
    /// </summary>
    readonly ScriptedLine m_Line = ScriptedLine.Use(("BASE.REPAIR", static _ => []),
        ("NOTIFICATIONS.DELETE", static _ => []), ("MAP.PROGRESS.REWARD", static _ => []),
        ("EVENTS.CURRENT", static _ => new JsonObject { ["events"] = new JsonArray() }),
        ("GUILDS.BOSS.LIST", static _ => new JsonObject { ["world_bosses"] = new JsonArray() }),
        ("EPISODES.SIEGE.LIST", static _ => new JsonObject { ["code"] = ErrorCode.NoSiegeSeason }));

    /// <summary>
    /// Two tests switch AlsoInMotion on, and it is static; putting it back here also works when
    /// their assertions fail.
    /// </summary>
    public override void Dispose()
    {
        ScriptedLine.End();
        PixelCopy.AlsoInMotion = false;
        base.Dispose();
    }

    /// <summary>Whatever the balance says: the player has won all around it, and not this one.</summary>
    static int DungeonsMission => MissionsDataStorage.Instance.GetById(GameData.Instance.GetRequiredMission(BaseBuildingType.dungeons))!.GetMissionNumber();

    /// <summary>
    /// The usual castle has a mine of level 1; level 0 stands for one not opened yet.
    /// </summary>
    CastleWorld Open(params string[] ruins) => Open(1, ruins);

    /// <summary>
    /// The named ruins are marked unrepaired and the dungeons' mission is taken out before change
    /// runs. Whatever change addresses by index therefore sees a list in which the missions behind
    /// that one have moved up by one.
    /// </summary>
    CastleWorld Open(int mineLevel, string[] ruins, Action<JsonObject>? change = null)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        SamplePlayer.Enter(player =>
        {
            foreach (string ruin in ruins) player["base"]![ruin] = false;
            player["mine"]!["level"] = mineLevel;
            // Mission numbers begin at 1 and the array at 0, so mission 5 would be entry 4.
            player["missions"]!.AsArray().RemoveAt(DungeonsMission - 1);
            change?.Invoke(player);
        });
        Navigator.Current = m_Guide;
        CastleWorld world = CastleScene.Create();
        // The canvas is switched off so that presses and brightness concern the painted castle
        // alone; tests about its buttons switch it on again.
        CastleCanvas.Instance!.Object.SetActive(false);
        Host.Run(0.1);
        return world;
    }

    /// <summary>
    /// The point lies 110 units above the building's origin, since y grows downwards. It is a
    /// screen point for the view of this moment: after the camera has moved it must be asked for
    /// again.
    /// </summary>
    static Vector2 PlaceOf<T>(CastleWorld world) where T : BaseBuilding =>
        world.Camera.NodesToScreen(((Node)SceneObjects.Find<T>()!.Object).WorldPosition - new Vector2(0, 110));

    /// <summary>
    /// Goes from one point to the other in four steps with a frame after each, as a hand would: a
    /// way of 60 pixels is seen as 15, 30, 45 and 60. With both points equal it is a plain press.
    /// </summary>
    void Press(Vector2 from, Vector2 to)
    {
        InputState.Press(InputState.Mouse, from);
        Host.Run();
        for (int i = 1; i <= 4; i++)
        {
            InputState.Move(InputState.Mouse, Vector2.Lerp(from, to, i / 4f));
            Host.Run();
        }
        InputState.Release(InputState.Mouse, to);
        Host.Run();
    }

    [Fact]
    public void The_Mage_Tower_shows_a_stone_that_the_player_has()
    {
        CastleWorld world = Open();
        // All soul stones go first, so that the one added next is the only one the tower can show.
        foreach (MaterialData stone in MaterialsDataStorage.Instance.m_SoulStones) PlayerProfile.Instance.Inventory.RemoveMaterialById(stone.Id);
        PlayerProfile.Instance.Inventory.AddMaterial("deep_stone", 1);
        Press(PlaceOf<MageTower>(world), PlaceOf<MageTower>(world));
        Assert.Equal(("MageTower", "deep_stone"), (m_Guide.Opened.Single(), m_Guide.What as string));
    }

    /// <summary>Before whichever building it sits: that one stays shut.</summary>
    [Fact]
    public void The_cat_likes_to_be_stroked()
    {
        CastleWorld world = Open();
        Node cat = (Node)SceneObjects.Find<Stroked>()!.Object;
        // The cat's own matrix carries the point 60 units above its feet along with its place and
        // size, wherever it sits.
        Vector2 at = world.Camera.NodesToScreen(Vector2.Transform(new(0, -60), cat.WorldMatrix));
        Press(at, at);
        // Stroking adds one particle system to the cat, and the building behind it must not have
        // opened.
        Assert.Single(cat.Children.OfType<ParticleSystem>());
        Assert.Empty(m_Guide.Opened);
    }

    /// <summary>Also while the castle is open: the Academy lies over it.</summary>
    [Fact]
    public void Only_the_players_own_heroes_stroll_there()
    {
        Open();
        // The cat is no hero of the player, so its name joins the allowed ones by hand.
        HashSet<string?> own = [.. PlayerProfile.Instance.PlayerHeroes.Values.Select(static hero => hero.GetData()!.TemplateName), "cat"];
        Assert.DoesNotContain(Shown<FigureNode>(), figure => !own.Contains(figure.Name));
        UnitInfo hero = PlayerProfile.Instance.PlayerHeroes.Values.First(static hero => hero.GetData()!.TemplateName == "maren");
        Assert.Equal((true, true), (IsThere("maren"), IsThere("cat")));
        PlayerProfile.Instance.RemoveHero(hero);
        // One frame must be enough for the castle to follow a hero who leaves or comes.
        Host.Run();
        Assert.Equal((false, true), (IsThere("maren"), IsThere("cat")));
        PlayerProfile.Instance.AddUnit(hero);
        Host.Run();
        Assert.True(IsThere("maren"));

        static bool IsThere(string who) => Shown<FigureNode>().Any(figure => figure.Name == who);
    }

    /// <summary>
    /// Whoever opens the game sees all of it: the running event hides nobody's door, nor does an offer. Only beside each other do they reach a flag.
    /// </summary>
    [Theory, Slow, InlineData(1280, 720), InlineData(1920, 1080), InlineData(2560, 1080)]
    public void An_event_and_an_offer_lie_on_no_building(int width, int height)
    {
        // The window gets its size before the castle is built in it.
        Screen.Resize(width, height);
        CastleWorld world = Open();
        CastleCanvas.Instance!.Object.SetActive(true);
        Host.Run(0.1);
        // No button may be there beforehand, or the one found later would prove nothing about the
        // event.
        Assert.Null(SceneObjects.Find<EventButton>());
        SampleEvents.Begin(GameEventType.FieldOfDreams);
        EventsManager.Instance.UpdateEvents(fullUpdate: true);
        Host.Run(1);
        LiesOnNoBuilding(SceneObjects.Find<EventButton>()!);
        SampleOffers.Tell("keys_found");
        Host.Run(1);
        LiesOnNoBuilding(SceneObjects.Find<StockSpecialOfferIcon>()!);
        // It leaves with its end.
        ServerTime.Update(ServerTime.UtcNow.AddHours(76), 0);
        // The clock has jumped past the event's end; the button gets a little over a second to
        // notice and go.
        Host.Run(1.2);
        Assert.Null(SceneObjects.Find<EventButton>());

        void LiesOnNoBuilding(Behaviour news)
        {
            // The box is in interface units and HitAt wants screen points, hence the scale. The
            // box is probed every 10 units, and no building may answer at any of these points.
            SKRect box = ((Widget)news.Object).WorldBox;
            for (float x = box.Left; x <= box.Right; x += 10)
                for (float y = box.Top; y <= box.Bottom; y += 10)
                    Assert.Null(world.Camera.HitAt(new Vector2(x, y) * Interface.Scale));
        }
    }

    [Fact]
    public void A_press_opens_a_building_and_a_press_that_moves_the_view_does_not()
    {
        CastleWorld world = Open();
        Vector2 market = PlaceOf<Market>(world);
        // A hand that trembles by 5 and 3 pixels still presses: the building opens and the view
        // stays at 0.
        Press(market, market + new Vector2(5, 3));
        Assert.Equal(["Market"], m_Guide.Opened);
        Assert.Equal(0, world.CastleCamera.X);

        // The painting follows the hand one to one.
        Press(market, market - new Vector2(60, 0));
        Assert.Equal(["Market"], m_Guide.Opened);
        // The old place was measured before the drag, so the building must now stand 60 pixels to
        // the left of it, give or take half a pixel.
        Assert.Equal(market.X - 60, PlaceOf<Market>(world).X, 0.5f);

        // Let go in the air beside it.
        Press(PlaceOf<Market>(world), PlaceOf<Market>(world) - new Vector2(0, 250));
        // Its screen doesn't exist.
        Press(PlaceOf<Academy>(world), PlaceOf<Academy>(world));
        // The list is still one entry long after the drag, the release in the air and the Academy.
        Assert.Equal(["Market"], m_Guide.Opened);

        // The wheel takes the view to the end of the castle. A drag of 700 pixels in the same
        // direction must then leave it exactly there; the check for more than 9 makes sure that
        // the wheel moved it at all.
        InputState.TurnWheel(new Vector2(0, -100));
        Host.Run(2);
        float end = world.CastleCamera.X;
        Press(new Vector2(900, 40), new Vector2(200, 40));
        Assert.True(end > 9 && end == world.CastleCamera.X, $"The castle's end is at {end}, and the view went on to {world.CastleCamera.X}");
    }

    [Fact]
    public void A_won_mission_repairs_its_building_once_and_others_say_what_is_missing()
    {
        CastleWorld world = Open("market", "dungeons");
        // Both are ruins, but only the dungeons lack their won mission, so only their plate
        // carries the lock.
        Assert.Equal((false, true), (IsLocked("bu_market_ti"), IsLocked("dungeon")));
        Vector2 market = PlaceOf<Market>(world);
        Press(market, market);
        Assert.True(PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.market));
        // This press falls into the repair that the first one began: it must neither send a second
        // request nor open the market. The third press, after the repair has had its time, does
        // open it.
        Press(market, market);
        Host.Run(3.5);
        // Comparing the filtered list with a single entry also proves that the request went out
        // just once.
        Assert.Equal(["BASE.REPAIR"], m_Line.Sent.Where(static action => action == "BASE.REPAIR"));
        Assert.Empty(m_Guide.Opened);
        Press(market, market);
        Assert.Equal(["Market"], m_Guide.Opened);

        // Without its mission the way to the building ends in a toast that names the mission, and
        // the ruin stays a ruin.
        world.MoveCameraToBuildingAndEnter(BaseBuildingType.dungeons);
        Host.Run(2);
        Assert.Equal([Localization.Format("repair_after_mission", DungeonsMission)], m_Guide.Toasts);
        Assert.False(PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.dungeons));

        // The way from a milestone to what stands already leads into it.
        world.MoveCameraToBuildingAndEnter(BaseBuildingType.market);
        Host.Run(2);
        Assert.Equal(["Market", "Market"], m_Guide.Opened);
    }

    /// <summary>
    /// Finds the plate by its title in the current language and looks for the lock on that same
    /// plate. A plate that isn't shown gives false as well, so a false alone doesn't prove that the
    /// plate is there.
    /// </summary>
    static bool IsLocked(string title) => Shown<Slate>().Any(plate => plate.Get<BuildingTitle>() is not null
        && Shown<Label>(plate.Children).Any(label => label.Text == Localization.Get(title))
        && Shown<Icon>(plate.Children).Any(static icon => icon.Name == "Lock"));

    /// <summary>How light the wall around this point is, whoever walks by.</summary>
    float Brightness(Vector2 point)
    {
        using SKBitmap picture = Host.Picture();
        // Averages red, green and blue together over 400 pixels, a square of 20 by 20: i = 0 is
        // the corner at -10, -10 and i = 399 the one at 9, 9. The result lies between 0 and 765.
        // The point must be at least 10 pixels inside the picture.
        return Enumerable.Range(0, 400)
            .Average(i => picture.GetPixel((int)point.X + i % 20 - 10, (int)point.Y + i / 20 - 10) is var pixel ? pixel.Red + pixel.Green + pixel.Blue : 0f);
    }

    [Fact]
    public void A_building_worth_a_visit_goes_on_shining_when_the_hand_has_passed_over_it()
    {
        CastleWorld world = Open();
        // The hall has to be in view before its place is asked for and its pixels are read.
        world.CastleCamera.DoAutoMoveCameraToWorldPosition(-30);
        Host.Run(1);
        Vector2 hall = PlaceOf<Rating>(world);
        InputState.Move(InputState.Mouse, hall);
        Host.Run(0.5);
        // The hand moves off to the top of the window, and two seconds let the light of its visit
        // fade before measuring.
        InputState.Move(InputState.Mouse, new Vector2(640, 30));
        Host.Run(2);
        List<float> seen = [];
        // Ten samples, 0.2 seconds apart, catch the shine at different moments; steady light would
        // give nearly equal values.
        for (int i = 0; i < 10; i++)
        {
            seen.Add(Brightness(hall));
            Host.Run(0.2);
        }
        Assert.True(seen.Max() - seen.Min() > 20, string.Join(", ", seen));
    }

    [Fact]
    public void A_claimed_milestone_is_no_news_any_more()
    {
        CastleBadges.Register();
        Open();
        List<string> changed = [];
        ScreenMarks.Badges.OnChanged += changed.Add;
        Milestones.Claim(GameProgressDataStorage.Instance.Records.First(static step => step.MissionData is not null),
            MissionDifficulty.Normal, static _ => { });
        Host.Run(0.2);
        // Delegates of the same list and method are equal, so this takes off the very handler that
        // was added above.
        ScreenMarks.Badges.OnChanged -= changed.Add;
        Assert.Contains("GameProgress", changed);
    }

    [Fact]
    public void The_errand_board_calls_while_an_errand_is_due()
    {
        CastleBadges.Register();
        Open();
        // The errands come from the content's own file, and Refresh makes offers of them; both are
        // reset at the end because they are static.
        AdOffersConfig.Instance.Init(SourceFile.ParseWithIds("ad_offers.json"));
        AdOffersManager.Instance.Refresh();
        string board = BuildingScreens.Of(BaseBuildingType.expedition)!;
        Assert.True(ScreenMarks.Badges.IsShown(board));
        List<string> changed = [];
        ScreenMarks.Badges.OnChanged += changed.Add;
        // Every errand is put off by four hours. No frame runs before the checks, so the badge
        // must go out and tell of it within these calls.
        foreach (AdOfferInfo errand in AdOffersManager.Instance.Offers) errand.WaitUntil(ServerTime.UtcNow.AddHours(4));
        ScreenMarks.Badges.OnChanged -= changed.Add;
        Assert.False(ScreenMarks.Badges.IsShown(board));
        Assert.Contains(board, changed);
        AdOffersManager.Instance.Reset();
        AdOffersConfig.Instance.Reset();
    }

    /// <summary>Whoever has gone to the building seldom comes back for the hero who waits at the same milestone.</summary>
    [Fact]
    public void A_milestone_gives_its_gift_before_it_leads_to_its_building()
    {
        // Entry 4 has its gift still waiting while the market is a ruin, so one milestone has two
        // things to offer.
        Open(1, ["market"], static player => player["missions"]![4]!["rewarded"]!["0"] = false);
        UIManager.Instance!.GetDialog<GameProgressDialog>()!.Open(MissionDifficulty.Normal);
        Host.Run(3);
        // Text and style together must fit exactly one button. It is kept, because the same button
        // is expected to change its text from claiming to building.
        Button button = Shown<Button>().Single(static button => button.Text == Localization.Get("btn_claim_all") && button.Style == ButtonStyle.Go);
        button.Click.Raise();
        Host.Run(0.5);
        Assert.Contains("MAP.PROGRESS.REWARD", m_Line.Sent);
        Assert.Equal(Localization.Get("btn_build"), button.Text);
    }

    [Fact]
    public void One_press_takes_all_milestones_that_wait()
    {
        Open(1, ["market"], static player =>
        {
            // Three gifts are left waiting, which is why three requests are expected from the one
            // press below.
            foreach (int mission in (int[])[4, 7, 9]) player["missions"]![mission]!["rewarded"]!["0"] = false;
        });
        UIManager.Instance!.GetDialog<GameProgressDialog>()!.Open(MissionDifficulty.Normal);
        Host.Run(3);
        int before = PlayerProfile.Instance.Inventory.GetMaterialsAmount("guild_stone");
        Shown<Button>().Single(static button => button.Text == Localization.Get("btn_claim_all")).Click.Raise();
        Host.Run(0.5);
        Assert.Equal(3, m_Line.Sent.Count(static action => action == "MAP.PROGRESS.REWARD"));
        // The three gifts together hold one guild stone, and it must have reached the inventory
        // already.
        Assert.Equal(before + 1, PlayerProfile.Instance.Inventory.GetMaterialsAmount("guild_stone"));
        Assert.True(UIManager.Instance.IsDialogShown<RewardDialog>());
        Assert.Empty(Milestones.Waiting(MissionDifficulty.Normal));
    }

    /// <summary>The ruin of mission 5 has waited for long, and the gifts after it were taken.</summary>
    [Fact]
    public void A_gift_that_can_be_taken_stands_whole_in_the_view()
    {
        Open(1, ["market"], static player => player["missions"]![8]!["rewarded"]!["0"] = false);
        UIManager.Instance!.GetDialog<GameProgressDialog>()!.Open(MissionDifficulty.Normal);
        Host.Run(3);
        Widget gift = Shown<Button>().Single(static button => button.Text == Localization.Get("btn_claim") && button.Style == ButtonStyle.Go),
            list = Shown<RecyclingList>().Single();
        // A right edge no smaller than the gift's own width means that its left edge isn't below
        // 0; the upper bound keeps it within the list. With a width of 100, a right edge of 90
        // would mean 10 units cut off.
        Assert.InRange(gift.WorldBox.Right, gift.WorldBox.Width, list.WorldBox.Right);
    }

    /// <summary>The first press went beside it: the row was still on its way there from the mission that was won last.</summary>
    [Fact]
    public void A_ruin_that_is_seen_at_once_stays_where_it_is_seen()
    {
        Open(1, ["market"], static player =>
        {
            // Only the first six entries stay: removing at 6 until the count fits cuts off the
            // tail.
            JsonArray missions = player["missions"]!.AsArray();
            while (missions.Count > 6) missions.RemoveAt(6);
        });
        UIManager.Instance!.GetDialog<GameProgressDialog>()!.Open(MissionDifficulty.Normal);
        Host.Run(0.1);
        Button repair = Shown<Button>().Single(static button => button.Text == Localization.Get("btn_build") && button.Style == ButtonStyle.Go);
        // Measured almost at once and again two seconds later: if the row were still travelling,
        // the two places would differ.
        float seen = repair.WorldBox.MidX;
        Host.Run(2);
        Assert.Equal(seen, repair.WorldBox.MidX, 1f);
    }

    /// <summary>Its picture leads to the building once there is something to build.</summary>
    [Theory, InlineData(0, true), InlineData(5, false)]
    public void The_way_to_a_ruin_opens_with_its_mission(int won, bool stays)
    {
        // With 0 the list is emptied, so the market's mission isn't won and a press on its picture
        // leaves the dialog open. With 5 the first five entries remain, which is enough for the
        // press to lead away and close it.
        Open(1, ["market"], player =>
        {
            JsonArray missions = player["missions"]!.AsArray();
            while (missions.Count > won) missions.RemoveAt(won);
        });
        GameProgressDialog milestones = UIManager.Instance!.GetDialog<GameProgressDialog>()!;
        milestones.Open(MissionDifficulty.Normal);
        Host.Run(3);
        ((Widget)Shown<Label>([milestones.Object]).Single(static label => label.Text == Localization.Get("building_market")).Parent!).Click.Raise();
        Host.Run(0.5);
        Assert.Equal(stays, milestones.IsShown());
    }

    [Fact]
    public void A_soul_among_the_milestones_leads_to_its_hero()
    {
        Open(1, [], static player => player["missions"] = new JsonArray());
        GameProgressDialog milestones = UIManager.Instance!.GetDialog<GameProgressDialog>()!;
        milestones.Open(MissionDifficulty.Normal);
        Host.Run(3);
        // Takes the first milestone whose gift for this difficulty is a soul; milestones without a
        // gift give null and are passed over. The test thus follows the balance instead of naming
        // a hero.
        GameProgressRewardData reward = GameProgressDataStorage.Instance.GetProgressRewards(MissionDifficulty.Normal)
            .Select(static step => step.GetRewardsForDifficulty(MissionDifficulty.Normal))
            .First(static given => MaterialsDataStorage.Instance.GetById(given?.m_MaterialId) is { MaterialType: MaterialType.Soul })!;
        string soul = MaterialsDataStorage.Instance.GetById(reward.m_MaterialId)!.GetFullName();
        ((Widget)Shown<Label>([milestones.Object]).Single(label => label.Text == soul).Parent!).Click.Raise();
        Host.Run(0.5);
        Assert.True(UIManager.Instance.IsDialogShown<HeroInfoDialog>());
    }

    /// <summary>The price for not waiting falls at midnight, also over a cart that has been full for long.</summary>
    [Fact]
    public void With_the_new_day_the_first_cart_is_free_again_on_an_open_page()
    {
        Open();
        // The cart was last emptied a day ago and the price has climbed to step 2, to be set back
        // in five minutes.
        PlayerProfile.Instance.IdleGrindInfo.UpdateInfo(new()
        {
            ["recent_collect_timestamp"] = ServerTime.UtcNow.AddDays(-1).ToString("O"), ["instant_collect_price_step"] = 2,
            ["instant_collect_price_step_refresh_next"] = ServerTime.UtcNow.AddMinutes(5).ToString("O"),
        });
        UIManager.Instance!.GetDialog<CampaignMissionDialog>()!.Show();
        Host.Run(1.5);
        Assert.DoesNotContain(Shown<Label>(), static label => label.Name == "Free");
        // Six minutes pass the moment of the reset, and the open page must find that out without
        // being opened again.
        ServerTime.Update(ServerTime.UtcNow.AddMinutes(6), 0);
        Host.Run(1.5);
        Assert.Single(Shown<Label>(), static label => label.Name == "Free");
    }

    [Fact]
    public void Whoever_leaves_the_castle_open_sees_what_time_alone_brings()
    {
        CastleBadges.Register();
        Open();
        // Emptied this very moment, the cart has nothing to tell yet, so the button starts without
        // its red point.
        PlayerProfile.Instance.IdleGrindInfo.UpdateInfo(new() { ["recent_collect_timestamp"] = ServerTime.UtcNow.ToString("O") });
        UINotificationsManager.Instance.MarkMapShown();
        CastleCanvas.Instance!.Object.SetActive(true);
        Host.Run(0.2);
        SceneObject battles = Shown<Widget>().Single(static widget => widget.Get<HudButton>()?.Screen == "BattleMenu");
        Assert.Null(battles.GetInChildren<RedPoint>());
        ServerTime.Update(ServerTime.UtcNow.AddHours(9), 0);
        // The clock alone has moved on by nine hours. With no press, 61 seconds of open castle
        // must bring the red point and the three requests below.
        Host.Run(61);
        Assert.NotNull(battles.GetInChildren<RedPoint>());
        // An event may have begun, a great boss may have come, and a siege may end soon.
        Assert.Contains("EVENTS.CURRENT", m_Line.Sent);
        Assert.Contains("GUILDS.BOSS.LIST", m_Line.Sent);
        Assert.Contains("EPISODES.SIEGE.LIST", m_Line.Sent);
    }

    [Fact]
    public void A_repaired_mine_digs_at_once()
    {
        // This line takes the place of the field's one, as the mine needs an answer to its upgrade
        // too; what was sent is therefore read from here.
        ScriptedLine line = ScriptedLine.Use(("BASE.REPAIR", static _ => []), ("MINE.UPGRADE", static _ => []));
        CastleWorld world = Open(0, ["mine"]);
        world.CastleCamera.DoAutoMoveCameraToWorldPosition(-30);
        Host.Run(1);
        Press(PlaceOf<Mine>(world), PlaceOf<Mine>(world));
        Host.Run(5);
        Assert.Equal((true, true), (PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.mine), PlayerProfile.Instance.MineInfo.IsOpened()));
        // The order counts: the repair is sent first, then the upgrade that opens the mine.
        Assert.Equal(["BASE.REPAIR", "MINE.UPGRADE"], line.Sent.Where(static call => call is "BASE.REPAIR" or "MINE.UPGRADE"));
    }

    [Fact]
    public void An_opened_mine_is_another_picture()
    {
        CastleWorld world = Open(0, []);
        world.CastleCamera.DoAutoMoveCameraToWorldPosition(-30);
        Host.Run(1);
        // Eighty pixels below the usual point lies the door. The point is kept for both
        // measurements, so the view must not move in between.
        Vector2 door = PlaceOf<Mine>(world) + new Vector2(0, 80);
        float closed = Brightness(door);
        PlayerProfile.Instance.MineInfo.UpgradeMine();
        Host.Run(5);
        Assert.True(MathF.Abs(closed - Brightness(door)) > 20, $"The door is as it was: {closed}");
    }

    [Fact]
    public void Every_building_answers_a_press()
    {
        CastleWorld world = Open();
        // Notes the lengths of both lists before the press, so that the entry at that index is the
        // one this press added, or null if it added none. Before the Academy three screens are
        // noted: index 3 must stay empty while the first toast appears.
        void Answers<T>(string? opened, string? said) where T : BaseBuilding
        {
            Vector2 foot = PlaceOf<T>(world) + new Vector2(0, 70);
            (int screens, int toasts) = (m_Guide.Opened.Count, m_Guide.Toasts.Count);
            Press(foot, foot);
            Assert.Equal((opened, said), (m_Guide.Opened.ElementAtOrDefault(screens), m_Guide.Toasts.ElementAtOrDefault(toasts)));
        }
        Answers<Forge>(ItemExploring.Smithy, null);
        Answers<Expedition>("Expedition", null);
        Answers<Camp>("Campaign", null);
        Answers<Academy>(null, Localization.Get("soon_in_the_game_hint"));
    }

    /// <summary>The right half of "Mage Tower" had opened the Smithy, whose roof lies behind it.</summary>
    [Fact]
    public void A_name_leads_to_its_building_also_before_the_roof_of_another_one()
    {
        CastleWorld world = Open();
        // Three points are tried on each name, near both ends and in the middle. For a box from
        // -100 to 100 they lie at -90, 0 and 90.
        foreach (BuildingTitle title in Shown<Slate>().Select(static plate => plate.Get<BuildingTitle>()).OfType<BuildingTitle>())
            foreach (float share in (float[])[0.05f, 0.5f, 0.95f])
            {
                Node place = (Node)title.Object.Parent!;
                Vector2 at = world.Camera.NodesToScreen(
                    Vector2.Transform(new(title.Box.Left + share * title.Box.Width, title.Box.MidY), place.WorldMatrix));
                // Names outside the window to the left or right are passed over, since nobody can
                // press them there.
                if (at.X > 0 && at.X < Screen.Width) Assert.Equal(place, world.Camera.HitAt(at));
            }
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(3600, 720)]
    public void The_painting_fills_every_window(int width, int height)
    {
        Screen.Resize(width, height);
        CastleWorld world = Open();
        // The view is sent far to both sides, where a gap beside the painting would show first.
        // The outermost column of pixels on either edge is then sampled every 60 rows, and near
        // black counts as nothing painted.
        foreach (float x in (float[])[-50, 50])
        {
            world.CastleCamera.DoAutoMoveCameraToWorldPosition(x);
            Host.Run(3);
            using SKBitmap picture = Host.Picture();
            for (int y = 0; y < height; y += 60)
                foreach (int edge in (int[])[0, width - 1])
                    Assert.True(picture.GetPixel(edge, y) is { Red: > 8 } or { Green: > 8 } or { Blue: > 8 }, $"Nothing at {edge}, {y}");
        }
    }

    [Fact]
    public void The_view_looks_the_same_when_it_has_come_to_rest()
    {
        PixelCopy.AlsoInMotion = true;
        CastleWorld world = Open();
        world.CastleCamera.DoAutoMoveCameraToWorldPosition(3.3f);
        Host.Run(1);
        // Game time stands still from here, so whatever still differs between the pictures comes
        // from the painting settling down.
        GameTime.TimeScale = 0;
        // The last picture before it rests: nothing else has time to change between the two.
        SKBitmap moving = Host.Picture();
        // Ticks of length 0 let the painting finish. A new picture is taken as long as it isn't
        // resting, so moving ends up as the last one before rest. The limit of 20 seconds is real
        // time, because game time no longer runs.
        for (long start = Stopwatch.GetTimestamp(); !world.Painting.IsResting; FrameLoop.Tick(0))
        {
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 20, "It never came to rest");
            moving.Dispose();
            moving = Host.Picture();
        }
        using SKBitmap resting = Host.Picture();
        (SKColor[] before, SKColor[] after) = (moving.Pixels, resting.Pixels);
        // A pixel counts as different when its three channels together are off by more than 9,
        // which leaves room for rounding.
        int different = before.Where(
            (pixel, i) => Math.Abs(pixel.Red - after[i].Red) + Math.Abs(pixel.Green - after[i].Green) + Math.Abs(pixel.Blue - after[i].Blue) > 9).Count();
        // Fewer than one pixel in a thousand may differ: of the 921600 in a picture of 1280 by
        // 720, that is below 921.
        Assert.True(different < before.Length / 1000, $"{different} pixels have changed");
    }

    /// <summary>A window that the processor draws gets only what has changed: nothing old may stay in it, and at rest it must be little.</summary>
    [Fact, Slow]
    public void What_is_painted_in_pieces_looks_like_the_whole()
    {
        PixelCopy.AlsoInMotion = true;
        CastleWorld world = Open();
        CastleCanvas.Instance!.Object.SetActive(true);
        using BandPainter painter = new(), wholePainter = new();
        using SKBitmap pieces = new(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Premul),
            whole = new(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Premul);
        Patches changed = new(Screen.Width, Screen.Height);
        // The condition draws as well, so pieces is brought up to date at each step and holds a
        // complete picture when the counting begins.
        Assert.True(Host.RunUntil(() => { Draw(); return world.Painting.IsResting; }, 60));

        float painted = 0;
        for (int frame = 0; frame < 240; frame++)
        {
            // Things happen in between: a text, a building that lights up, something that goes.
            if (frame == 70) Shown<Label>().First(static label => label.Name == "PlayerNameText").Text = "Somebody else";
            if (frame == 110) world.Painting.SetBuildingLook("smithy", SKColors.White, 0.5f);
            if (frame == 150) Shown<RoundButton>().First().SetActive(false);
            Host.Run();
            // Frames 19, 39 and so on up to 239 are compared with the whole, twelve in all; the
            // others just add their share.
            painted += Draw(isCompared: frame % 20 == 19 ? frame : null);
        }
        // On average between 1 and 50 percent of the window may be painted for a frame: less would
        // mean that changes go missing, more that the pieces save little.
        Assert.InRange(painted / 240, 0.01, 0.5);

        float Draw(int? isCompared = null)
        {
            using SKPicture picture = Stage.Record(changed);
            // Draws only the changed patches over what pieces holds from earlier frames, so
            // anything missing from changed stays behind as an old remnant. The bitmap must
            // therefore be the same one throughout.
            painter.Paint(picture, pieces.GetPixels(), Screen.Width, Screen.Height, pieces.RowBytes, changed);
            if (isCompared is not { } frame) return changed.Share;
            // The same recorded picture, painted without patches, is the measure for the pieces.
            wholePainter.Paint(picture, whole.GetPixels(), Screen.Width, Screen.Height, whole.RowBytes);
            ReadOnlySpan<byte> one = pieces.GetPixelSpan(), other = whole.GetPixelSpan();
            // Four bytes make a pixel, so in a window 1280 wide byte 5124 belongs to pixel 1281,
            // which is reported as 1, 1.
            for (int i = 0; i < one.Length; i++)
                // Rounding differs a little where a piece begins.
                if (Math.Abs(one[i] - other[i]) > 12) Assert.Fail($"frame {frame}: something old is left at {i / 4 % Screen.Width}, {i / 4 / Screen.Width}");
            return changed.Share;
        }
    }
}
