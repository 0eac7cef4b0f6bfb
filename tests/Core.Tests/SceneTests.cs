/*
 * Checks the order in which scenes are prepared, swapped and announced. Place stands in for a real
 * scene: its Prepare waits at a gate the test controls, and its Open adds one object named after
 * the scene. The handlers of ActiveChanged and Loaded write into m_Calls, which the tests compare.
 * Scenes and FrameLoop are static, so the constructor and Dispose must subscribe, unsubscribe and
 * reset in pairs.
 */
namespace Tyrmoria.Core.Tests;

public class SceneTests : IDisposable
{
    readonly List<string> m_Calls = [];
    /// <summary>
    /// Holds Prepare back until a test sets it. The wait there ends after ten seconds, so a failed
    /// test cannot block a background thread for good.
    /// </summary>
    readonly ManualResetEventSlim m_MayPrepare = new();

    public SceneTests()
    {
        FrameLoop.Reset();
        foreach (string name in (string[])["Castle", "Map", "Broken"]) Scenes.Register(name, () => new Place(this, name));
        Scenes.ActiveChanged += OnActive;
        Scenes.Loaded += OnLoaded;
    }

    public void Dispose()
    {
        Scenes.ActiveChanged -= OnActive;
        Scenes.Loaded -= OnLoaded;
        m_MayPrepare.Set();
        FrameLoop.Reset();
    }

    void OnActive(string name) => m_Calls.Add($"active {name}");
    void OnLoaded(string name) => m_Calls.Add($"loaded {name}, objects: {string.Join(' ', SceneObjects.Roots)}");

    sealed class Place(SceneTests test, string name) : Scene
    {
        protected override void Prepare(Action<float> progress)
        {
            if (name == "Broken") throw new FormatException("on purpose");
            progress(0.5f);
            test.m_MayPrepare.Wait(TimeSpan.FromSeconds(10));
        }

        protected override void Open() => _ = new SceneObject(name);
    }

    /// <summary>
    /// Runs frames until the condition holds, giving background work up to a millisecond each time.
    /// After 10,000 rounds the assertion fails instead of hanging.
    /// </summary>
    static void Until(Func<bool> condition)
    {
        for (int i = 0; i < 10_000 && !condition(); i++)
        {
            FrameLoop.Tick(0.02);
            BackgroundWork.WaitForResults(TimeSpan.FromMilliseconds(1));
        }
        Assert.True(condition());
    }

    [Fact]
    public void A_scene_is_prepared_beside_the_old_one_and_waits_for_the_permission_to_open()
    {
        m_MayPrepare.Set();
        new SceneObject("music").OutlivesScene = true;
        Scenes.Load("Castle");
        // Load only asks for the change; the scene becomes active in the next frame.
        Assert.Empty(Scenes.ActiveName);
        FrameLoop.Tick(0.02);
        Assert.Equal(["active Castle", "loaded Castle, objects: music Castle"], m_Calls);

        m_Calls.Clear();
        m_MayPrepare.Reset();
        SceneLoading loading = Scenes.LoadAsync("Map");
        loading.AllowsChange = false;
        // The 0.5 reported by Prepare arrives as 0.45, so preparing fills nine tenths of the bar
        // and the change itself the rest.
        Until(() => loading.Progress == 0.45f);
        m_MayPrepare.Set();
        Until(() => loading.Progress >= SceneLoading.Ready);
        for (int i = 0; i < 5; i++) FrameLoop.Tick(0.02);
        Assert.Equal("Castle", Scenes.ActiveName);
        Assert.False(loading.IsDone);

        loading.AllowsChange = true;
        FrameLoop.Tick(0.02);
        Assert.Equal(["active Map", "loaded Map, objects: music Map"], m_Calls);
        Assert.Equal(1, loading.Progress);
    }

    [Fact]
    public void The_last_scene_asked_for_wins_and_a_broken_one_still_opens()
    {
        // The gate is closed, so Castle is still being prepared when Broken replaces it.
        SceneLoading first = Scenes.LoadAsync("Castle");
        SceneLoading second = Scenes.LoadAsync("Broken");
        Assert.True(first.IsDone);
        Until(() => second.IsDone);
        // Castle's preparation may end only now, after Broken has opened. Its late result must add
        // no calls, so just the two of Broken remain.
        m_MayPrepare.Set();
        Until(() => BackgroundWork.Running == 0);
        Assert.Equal("Broken", Scenes.ActiveName);
        Assert.Equal(2, m_Calls.Count);
        Assert.Throws<ArgumentException>(() => Scenes.Load("Nowhere"));
    }
}
