/*
 * Runs the map against scripted replies and plays it with presses and moves in screen pixels. Open
 * enters a sample siege with scouts and chests, lets the test change that state, and only then
 * creates the map, which reads it. Look brings a spawn into view and tells its pixel, and Press
 * taps or drags there; Host.Run lets frames and requests go by before a check. Two tests show the
 * guild's page instead of the map. What the map should focus on, the sieges and the scouts are
 * shared state, so Dispose clears them after each test.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class MapTests : GameTest
{
    /// <summary>
    /// The first is put into the profile before the map opens; the second is known only from the
    /// server's list of chests.
    /// </summary>
    const string Chest = "spawn_5", NewChest = "spawn_9";

    /// <summary>
    /// What the server says when a chest is opened. The reply reads this field anew for each
    /// request, so a test may replace it even after Open.
    /// </summary>
    JsonObject m_Answer = new()
    {
        ["reward"] = new JsonObject
        {
            ["heroes"] = new JsonArray(), ["equipment"] = new JsonArray(), ["materials"] = new JsonArray(), ["gold"] = 600, ["crystals"] = 2
        }
    };

    public override void Dispose()
    {
        Map.ClearMapFocusCache();
        SiegeManager.Instance.Reset();
        ScoutManager.Instance.Reset();
        base.Dispose();
    }

    /// <summary>
    /// The callback runs after the sample state is filled and before the map is created, so it can
    /// set what the map reads at its start, or enter another siege.
    /// </summary>
    Map Open(Action? before = null)
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        // The answer is copied for each request, so that the node in the field never becomes part
        // of another tree.
        SampleSiege.Enter(more: [.. SampleScouts.Answers, ("MAP.CHESTS.GET", _ => (JsonObject)m_Answer.DeepClone()),
            ("MAP.CHESTS.LIST", _ => new JsonObject { ["chests"] = new JsonArray(NewChest) })]);
        SampleScouts.Fill();
        PlayerProfile.Instance.MapRewardsSpawnIds.Add(Chest);
        before?.Invoke();
        Map map = MapScene.Create();
        Host.Run(0.2);
        return map;
    }

    /// <summary>
    /// The pixel lies a little above the spawn's own point, as screen Y grows downwards. It holds
    /// only until the camera moves.
    /// </summary>
    static Vector2 PixelOf(Map map, string spawn, float above = 30)
    {
        SpawnData place = SpawnsDataStorage.Instance.GetById(spawn)!;
        return map.m_MapCamera.Camera.WorldToScreen(new Vector2(place.PositionX, place.PositionY)) - new Vector2(0, above);
    }

    /// <summary>
    /// Moves the camera first and asks for the pixel afterwards, as the camera needn't stop exactly
    /// where it was sent.
    /// </summary>
    static Vector2 Look(Map map, string spawn)
    {
        SpawnData place = SpawnsDataStorage.Instance.GetById(spawn)!;
        map.m_MapCamera.SetPosition(new Vector2(place.PositionX, place.PositionY));
        return PixelOf(map, spawn);
    }

    /// <summary>
    /// Down, move and up get a frame each, so the map sees them one after another. With the same
    /// point twice it is a tap, otherwise a drag.
    /// </summary>
    void Press(Vector2 from, Vector2 to)
    {
        InputState.Press(InputState.Mouse, from);
        Host.Run();
        InputState.Move(InputState.Mouse, to);
        Host.Run();
        InputState.Release(InputState.Mouse, to);
        Host.Run();
    }

    /// <summary>Its finder hears of it when setting out to fight there.</summary>
    [Fact]
    public void A_find_that_the_guild_has_beaten_leaves_the_map()
    {
        Map map = Open();
        Vector2 find = Look(map, "spawn_10");
        // The pixel was taken while the find was still there, so the press below goes to the very
        // place it has left.
        ScoutManager.Instance.ScoutMissions.Single(static mission => mission.m_SpawnId == "spawn_10").SetCompleted();
        Host.Run();
        Press(find, find);
        Assert.False(UIManager.Instance!.IsDialogShown<ScoutMissionDialog>());
    }

    [Fact]
    public void The_map_follows_the_hand_and_only_a_hand_that_rests_opens_something()
    {
        Map map = Open();
        Vector2 find = Look(map, "spawn_10");
        // A way of 60 by 40 pixels is a drag: it opens nothing, and the spawn must move by as
        // much, give or take a pixel.
        Press(find, find + new Vector2(60, 40));
        Assert.False(UIManager.Instance!.IsAnyDialogShown());
        Vector2 moved = PixelOf(map, "spawn_10");
        Assert.Equal(60, moved.X - find.X, 1f);
        Assert.Equal(40, moved.Y - find.Y, 1f);

        // Fingers tremble: 6 by 5 pixels, not quite 8 in all, still count as a tap.
        Press(moved, moved + new Vector2(6, 5));
        Assert.True(UIManager.Instance.IsDialogShown<ScoutMissionDialog>());
        UIManager.Instance.GetDialog<ScoutMissionDialog>()!.Hide();

        Vector2 help = new(Interface.Size.X - 50, 40);
        Press(help, help);
        Assert.True(UIManager.Instance.IsDialogShown<GameHelperDialog>());
    }

    /// <summary>In one frame or in many: only the fingers count.</summary>
    [Theory, InlineData(1), InlineData(10)]
    public void Two_fingers_bring_the_map_nearer_by_their_distance_and_keep_what_lies_between_them(int frames)
    {
        Map map = Open();
        map.m_MapCamera.SetPosition(new Vector2(13, 7));
        float size = map.m_MapCamera.Camera.OrthographicSize;
        Vector2 left = new(500, 400), right = new(700, 400), middle = new(600, 400), held = map.m_MapCamera.Camera.ScreenToWorld(middle);
        InputState.Press(1, left);
        InputState.Press(2, right);
        // Both fingers have to be down for a frame before they move, so that the zoom starts from
        // their distance of 200 pixels.
        Host.Run();
        for (int i = 1; i <= frames; i++)
        {
            // Counted from the start and not from the last frame, so both cases end at 450 and
            // 750, with 600 still in the middle.
            InputState.Move(1, left - new Vector2(50f * i / frames, 0));
            InputState.Move(2, right + new Vector2(50f * i / frames, 0));
            Host.Run();
        }
        // The distance grows from 200 to 300 pixels, so the map shows 200/300, or two thirds, of
        // its former height.
        Assert.Equal(size * 2 / 3, map.m_MapCamera.Camera.OrthographicSize, 0.01f);
        Assert.True(Vector2.Distance(held, map.m_MapCamera.Camera.ScreenToWorld(middle)) < 0.01f);

        // However far it goes, nobody sees the end of the world.
        map.m_MapCamera.SetZoom(100);
        map.m_MapCamera.SetPosition(new Vector2(-100, -100));
        // The lower left pixel shows the smallest coordinates on the screen, and the world begins
        // at 0; the hundredth is for rounding.
        Vector2 corner = map.m_MapCamera.Camera.ScreenToWorld(new Vector2(0, Screen.Height));
        Assert.True(corner is { X: > -0.01f, Y: > -0.01f }, $"{corner}");
    }

    [Theory]
    [InlineData("scout", nameof(ScoutMissionDialog))]
    [InlineData("episode", nameof(SiegeInfoDialog))]
    [InlineData("attack", nameof(StartSiegeDialog))]
    [InlineData("somebody else's", null)]
    public void It_shows_what_another_scene_has_asked_for_once(string wish, string? dialog)
    {
        EpisodeData episode = SampleEpisode();
        // These four are static and are how another scene tells the map what to show. With both
        // flags set, as for "attack", the dialog for starting a siege is the one expected.
        Map map = Open(() => (Map.MissionToFocus, Map.EpisodeToFocus, Map.NeedToShowSiegeInfoDialog, Map.NeedToShowStartSiegeDialog) = wish switch
        {
            "scout" => ((string?)"find_1", (string?)null, false, false),
            "episode" => (null, episode.Id, true, false),
            "attack" => (null, episode.Id, true, true),
            _ => ("no such mission", null, false, false),
        });
        Host.Run(0.5);
        if (dialog is null) Assert.False(UIManager.Instance!.IsAnyDialogShown());
        else Assert.NotNull(UIManager.Instance!.FindShown(dialog));
        // The map takes the wishes back once it has read them, even one for a mission that doesn't
        // exist, or they would come up again at the next visit.
        Assert.Equal((null, null, false, false), (Map.MissionToFocus, Map.EpisodeToFocus, Map.NeedToShowSiegeInfoDialog, Map.NeedToShowStartSiegeDialog));
        Assert.NotNull(map.GetEpisode(episode.Id));
    }

    /// <summary>
    /// The pixel is asked for after the move, since near the edge of the world the camera stops
    /// short and the place isn't in the middle of the screen.
    /// </summary>
    void Press(Map map, EpisodeData place)
    {
        map.m_MapCamera.SetPosition(map.GetEpisode(place.Id)!.EpisodeCenter);
        Vector2 at = map.m_MapCamera.Camera.WorldToScreen(map.GetEpisode(place.Id)!.EpisodeCenter);
        Press(at, at);
    }

    /// <summary>It glows as in the campaign, so players look for the mission there. No other place leads to one.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void The_place_of_the_next_mission_leads_there_with_a_siege_and_without(bool isInGuild, bool isSiege)
    {
        Map map = Open(() =>
        {
            // Takes the place of the siege that Open has just entered, before the map is created;
            // the guild is left after that, as entering comes first.
            SampleSiege.Enter(isPeace: !isSiege);
            if (!isInGuild) PlayerProfile.Instance.ClearGuild();
        });
        MissionData next = PlayerProfile.Instance.GetFirstUncompletedMissionData(MissionDifficulty.Normal)!;
        // A place other than that of the next mission: pressing it may open a dialog but must not
        // prepare a battle.
        Press(map, SampleSiege.Episode(12));
        Host.Run(0.5);
        Assert.Null(BattleControllerBehaviour.BattleToStart);
        // Whatever that press has opened would lie over the map and catch the next one.
        UIManager.Instance!.CloseAllDialogs();
        Host.Run(1);

        Press(map, EpisodesDataStorage.Instance.GetById(next.EpisodeId)!);
        // Only a guild member during a siege gets a dialog first and goes on by its button; in the
        // other cases the press itself leads to the mission.
        if (isInGuild && isSiege)
        {
            Host.Run(0.5);
            Shown<Button>().First(button => button.Text == Localization.Format("btn_to_mission", next.GetMissionNumber())).Click.Raise();
        }
        Assert.Equal(next, Assert.IsType<CampaignMissionConfig>(BattleControllerBehaviour.BattleToStart).Data);
    }

    /// <summary>A new guild makes everything known of the siege void, and the map is where it is needed next.</summary>
    [Fact]
    public void Whoever_joins_another_guild_on_the_map_can_besiege_for_it_at_once()
    {
        Open();
        PlayerProfile.Instance.SetGuild("spare_chairs", GuildRole.Member, "Spare Chairs", null);
        // Void at once, before any frame has run; after 0.3 seconds the open map must have asked
        // for the siege again by itself.
        Assert.False(SiegeManager.Instance.IsSiegeActive());
        Host.Run(0.3);
        Assert.True(SiegeManager.Instance.IsSiegeActive());
    }

    /// <summary>The server's clock is half a second behind, so it tells of the old holders for as long.</summary>
    [Fact]
    public void When_a_siege_ends_the_open_map_shows_who_has_won()
    {
        EpisodeData place = SampleEpisode();
        DateTime end = default;
        // The reply compares with the end of the siege at each request, and that is known only
        // once the map is open, so it is set further down.
        Open(() => SampleSiege.Enter(more: [("EPISODES.SIEGE.LIST", _ =>
        {
            JsonObject told = SampleSiege.Besieged(3, isPeace: false);
            string holder = ServerTime.UtcNow.AddSeconds(-0.5) > end ? "Wet Boots" : "The Night Owls";
            told["episodes"] = new JsonArray(new JsonObject { ["id"] = place.Id, ["guild_name"] = holder });
            return told;
        })]));
        end = SiegeManager.Instance.CurrentSiegeEnd;
        // At 0.1 seconds past the end the server's clock is still 0.4 before it and names the old
        // holder; at 3 seconds it is 2.5 past and names the new one. One question right at the end
        // would not do.
        ServerTime.Update(end.AddSeconds(0.1), 0);
        Host.Run(1.1);
        ServerTime.Update(end.AddSeconds(3), 0);
        Host.Run(2);
        Assert.Equal("Wet Boots", SiegeManager.Instance.GetEpisodeSiegeInfo(place.Id)?.m_ControlGuildName);
        Assert.False(UIManager.Instance!.IsGlobalLockActive);
    }

    /// <summary>The sieges of the guild do, and so does the end of a fight.</summary>
    [Fact]
    public void Chests_are_no_news_any_more_whichever_way_has_led_to_them()
    {
        Open();
        // Two days back, so that there is news again after the visit that Open has made.
        LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.map_notification, ServerTime.UtcNow.AddDays(-2));
        Assert.True(UINotificationsManager.Instance.HasMapNotification());
        MapScene.Register();
        // Loaded by name and not by a button, so the map itself has to mark its news as seen.
        Scenes.Load(SceneNames.Map);
        Host.Run(0.2);
        Assert.False(UINotificationsManager.Instance.HasMapNotification());
    }

    [Fact]
    public void A_find_that_somebody_else_has_beaten_leaves_the_map()
    {
        Open();
        int finds = SceneObjects.FindAll<ScoutMapObject>().Count();
        ScoutManager.Instance.GetScoutMission("find_1")!.SetCompleted();
        Host.Run();
        Assert.Equal(finds - 1, SceneObjects.FindAll<ScoutMapObject>().Count());
    }

    /// <summary>Not to the end of the world, which is locked for years.</summary>
    [Fact]
    public void The_sieges_of_the_guild_lead_to_where_the_player_is_and_tell_in_a_pause_when_the_next_one_begins()
    {
        Node scene = new("scene");
        UIManager manager = scene.Add(new UIManager(scene));
        SampleSiege.Enter(isPeace: true);
        manager.GetDialog<GuildEventsDialog>()!.Show(GuildEvents.map_control);
        Host.Run(0.5);
        // Formatted with nothing for the time, this leaves the words before it, which is enough to
        // find a label whose time runs on.
        string begins = Localization.Format("siege_starts_in", "");
        Assert.Contains(Shown<Label>(), label => label.Text.StartsWith(begins, StringComparison.Ordinal));
        Shown<Button>().First(static button => button.Text == Localization.Get("btn_to_map")).Click.Raise();
        // The button leaves its goal in the static field that the map reads when it is created.
        Assert.Equal(PlayerProfile.Instance.GetLastNonCompletedEpisode()!.Id, Map.EpisodeToFocus);
    }

    /// <summary>The player looks at the page to see it begin.</summary>
    [Fact]
    public void Whoever_waits_for_a_siege_sees_it_begin()
    {
        Node scene = new("scene");
        UIManager manager = scene.Add(new UIManager(scene));
        // Until the real start is known no time is later than this, so the server goes on telling
        // of peace.
        DateTime begins = DateTime.MaxValue;
        SampleSiege.Enter(isPeace: true, more: [("EPISODES.SIEGE.GUILD", _ =>
        {
            JsonObject told = SampleSiege.Besieged(3, isPeace: true);
            // The server is half a second behind here too: asked at 0.1 seconds past the start it
            // still tells of peace, at 3 seconds of a season of five days.
            if (ServerTime.UtcNow.AddSeconds(-0.5) > begins)
                told["season"] = new JsonObject
                {
                    ["id"] = "next", ["current_start"] = begins.ToString("O"), ["current_end"] = begins.AddDays(5).ToString("O"),
                    ["next_start"] = begins.AddDays(7).ToString("O"),
                };
            return told;
        })]);
        begins = SiegeManager.Instance.NextSiegeStart;
        manager.GetDialog<GuildEventsDialog>()!.Show(GuildEvents.map_control);
        Host.Run(0.5);
        ServerTime.Update(begins.AddSeconds(0.1), 0);
        Host.Run(1.1);
        ServerTime.Update(begins.AddSeconds(3), 0);
        Host.Run(2);
        string ends = Localization.Format("siege_map_update", "");
        Assert.Contains(Shown<Label>(), label => label.Text.StartsWith(ends, StringComparison.Ordinal));
        Assert.DoesNotContain(Shown<Label>(), static label => label.Text == Localization.Get("siege_is_not_active"));
        ServerTime.Reset();
    }

    /// <summary>
    /// Loads the balance itself, because the tests need the episode before Open has entered
    /// anything.
    /// </summary>
    static EpisodeData SampleEpisode()
    {
        BattleStart.LoadBalance();
        return SampleSiege.Episode(12);
    }

    /// <summary>Its time may have ended while the player looked at it. The new ones that the server tells of are there at once.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_chest_gives_its_things_or_has_gone_and_locks_nobody_out(bool hasGone)
    {
        Map map = Open();
        // Works after Open because the reply reads the field only when the chest is pressed.
        if (hasGone) m_Answer = new JsonObject { ["code"] = ErrorCode.NoSuchChest };
        int gold = PlayerProfile.Instance.Gold;
        Vector2 at = Look(map, Chest);
        Press(at, at);
        Host.Run(0.3);
        // 600 is the gold in the answer above; a chest that has gone leaves the purse as it was.
        Assert.Equal(hasGone ? gold : gold + 600, PlayerProfile.Instance.Gold);
        Assert.Equal(!hasGone, UIManager.Instance!.IsDialogShown<RewardDialog>());
        Assert.False(UIManager.Instance.IsGlobalLockActive);
        // The chest leaves the profile in both cases, or the map would go on offering it.
        Assert.DoesNotContain(Chest, PlayerProfile.Instance.MapRewardsSpawnIds);
        // After a refusal the map shows the chest from the server's list, spawn_9; after a reward
        // none is left on it.
        Assert.Equal(hasGone ? NewChest : null, SceneObjects.Find<MapRewardObject>()?.Spawn.Id);
    }
}
