/*
 * Opens the developers' scenes without a window and tries the tools behind them: the frame
 * recorder, the cone, the charge and the check of ability texts. The log and the frame loop are
 * static and outlive a test. The tests that run a host therefore reset the loop, and the one that
 * listens to the log stops listening at the end.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools.Tests;

public class SceneTests
{
    /// <summary>
    /// Runs once, before the list of scenes or any test of this class is used.
    /// </summary>
    static SceneTests() => SceneCommand.Prepare();

    /// <summary>
    /// Holds names, and the test looks its scene up again by name, so two scenes must not share
    /// one.
    /// </summary>
    public static TheoryData<string> Scenes => [.. DevScene.All.Where(static scene => !scene.NeedsServer).Select(static scene => scene.Name)];

    [Theory, MemberData(nameof(Scenes))]
    public void Every_scene_opens_without_a_complaint(string name)
    {
        List<string> complaints = [];
        void Hear(LogLevel level, string text) { if (level == LogLevel.Error) complaints.Add(text); }
        Log.Written += Hear;
        try
        {
            using OffscreenHost host = new(640, 360);
            DevScene.All.First(scene => scene.Name == name).Open();
            // Some frames and a picture are needed, as a scene may open well and complain only
            // when it moves or is drawn.
            host.Run(0.2);
            host.Picture().Dispose();
            Assert.Empty(complaints);
        }
        finally
        {
            // Otherwise this list would go on collecting the errors of later scenes.
            Log.Written -= Hear;
            FrameLoop.Reset();
        }
    }

    [Fact]
    public void A_movement_is_kept_frame_by_frame()
    {
        using TemporaryDataFolder folder = new();
        using OffscreenHost host = new(640, 360);
        Figure figure = ArtLibrary.Shared.NewFigure("maren");
        Node scene = new("scene");
        FrameRecorder recorder = new(() => figure) { IsRecording = true };
        scene.Add(recorder);
        figure.Play("idle", loop: true);
        host.Run(0.1);
        // The looped idle movement leaves no pictures, although the recorder is already on.
        Assert.False(Directory.Exists(FrameRecorder.ScreenshotDir));
        figure.Play("attack_melee");
        host.Run(3 * OffscreenHost.FrameSeconds);
        // Three frames of the attack give three pictures, numbered from 0.
        Assert.Equal(["Capture_0.png", "Capture_1.png", "Capture_2.png"], Directory.GetFiles(FrameRecorder.ScreenshotDir).Select(Path.GetFileName).Order());
        FrameLoop.Reset();
    }

    /// <summary>
    /// Neither address names a scheme. .NET takes "localhost" in the first for the scheme and can't
    /// read the second as an absolute address, so they go wrong in different ways.
    /// </summary>
    [Theory, InlineData("localhost:9000"), InlineData("127.0.0.1:9000")]
    public void A_log_is_posted_only_where_something_can_be_posted(string address) =>
        Assert.Equal(2, SceneCommand.Run(["geometry", "--log", address]));

    /// <summary>
    /// The first and the last row have the same place and differ only in the direction of the cone.
    /// </summary>
    [Theory]
    [InlineData(3, 0, false, true)]     // in the middle of it
    [InlineData(2, 2, false, true)]     // beside it, but over its edge
    [InlineData(0, 4, false, false)]    // above it
    [InlineData(7, 0, false, false)]    // too far
    [InlineData(3, 0, true, false)]     // behind its back
    public void A_cone_reaches_whoever_touches_it(float x, float z, bool isFlipped, bool isReached) =>
        Assert.Equal(isReached, TestConeIntersection.Touches(Vector3D.Zero, isFlipped, 60, 5, new(x, 0, z), 1));

    [Fact]
    public void Whoever_charges_at_the_edge_of_the_field_lands_on_the_other_side()
    {
        TestCharge test = new();
        (Handle target, Handle charger) = (test.Handles[0], test.Handles[1]);
        (target.At, charger.At) = (new(-8.5f, 0, 0), new(-8.9f, 0, 2));
        // The charger starts 0.4 to the left of its target and has to end up on the right of it.
        test.Charge();
        Assert.True(charger.At.X > target.At.X);
    }

    [Fact]
    public void Texts_with_places_that_nothing_fills_are_reported_and_ours_have_none_and_tell_what_each_level_brings()
    {
        JsonElement balance = BalanceSource.Expand();
        BalanceLoader.Load(balance);
        UnitInfo[] heroes = AbilityTexts.Heroes();
        Assert.Empty(AbilityTexts.Validate(heroes));
        Assert.Empty(AbilityTexts.TestLevels(heroes));

        // A JsonElement can't be changed, so the record goes through its text into a JsonNode. The
        // rest stays as in a real ability, and only the name and the unfillable place are new.
        JsonNode record = JsonNode.Parse(balance.GetProperty("abilities")[0].GetRawText())!;
        (record["name"], record["description"]) = ("broken", "Hits for {effect9.impact9.value}");
        AbilityData broken = new();
        broken.Init(JsonSerializer.SerializeToElement(record));
        // Added after the checks above, which expect the heroes' own texts to be in order.
        heroes[0].GetAbilities().Add(new AbilityInfo(broken));
        string report = AbilityTexts.Validate(heroes);
        Assert.Contains("Ability: name = broken", report);
        Assert.Contains("Wrong keys", report);
    }
}
