/*
 * Drives FrameLoop by hand and checks what behaviours and routines get to hear, in which order and
 * in which frame. Probe and Steps write their calls into m_Calls, and Calls hands these over and
 * empties the list, so each check sees only what came since the one before. The loop and its scene
 * are static, so the constructor and Dispose reset them around each test. No frame passes unless a
 * test calls Tick.
 */
using System.Collections;

namespace Tyrmoria.Core.Tests;

public class FrameTests : IDisposable
{
    readonly List<string> m_Calls = [];

    public FrameTests() => FrameLoop.Reset();
    public void Dispose() => FrameLoop.Reset();

    sealed class Probe(List<string> calls, string name) : Behaviour
    {
        protected override void OnCreated() => calls.Add($"{name} created");
        protected override void OnEnabled() => calls.Add($"{name} enabled");
        protected override void Start() => calls.Add($"{name} start");
        protected override void Update() => calls.Add($"{name} update");
        protected override void LateUpdate() => calls.Add($"{name} late");
        protected override void OnDisabled() => calls.Add($"{name} disabled");
        protected override void OnDestroyed() => calls.Add($"{name} destroyed");
    }

    /// <summary>
    /// Copies before it clears, because the probes go on writing into the same list.
    /// </summary>
    string[] Calls()
    {
        string[] calls = [.. m_Calls];
        m_Calls.Clear();
        return calls;
    }

    [Fact]
    public void A_behaviour_lives_through_its_calls_in_order()
    {
        SceneObject parent = new("parent");
        SceneObject child = new("child", parent);
        parent.SetActive(false);
        // Under an inactive parent not even OnCreated is called; the behaviour waits until its
        // whole branch is active.
        child.Add(new Probe(m_Calls, "a"));
        FrameLoop.Tick(0.02);
        Assert.Empty(Calls());

        parent.SetActive(true);
        // Both calls come from within SetActive, before any frame; Start waits for the next Tick.
        Assert.Equal(["a created", "a enabled"], Calls());
        FrameLoop.Tick(0.02);
        Assert.Equal(["a start", "a update", "a late"], Calls());

        parent.SetActive(false);
        parent.SetActive(true);
        FrameLoop.Tick(0.02);
        // Start comes once in a lifetime, so switching off and on again brings OnEnabled but no
        // second start.
        Assert.Equal(["a disabled", "a enabled", "a update", "a late"], Calls());

        parent.Destroy();
        FrameLoop.Tick(0.02);
        // No update slips in between Destroy and the end of the following frame.
        Assert.Equal(["a disabled", "a destroyed"], Calls());
        Assert.Empty(SceneObjects.Roots);
    }

    /// <summary>
    /// Destroys its own object from inside the switch: on being shown, or on being hidden. The
    /// check of IsDestroyed keeps it from destroying an object that is already being destroyed.
    /// </summary>
    sealed class Vanishing(bool whenShown) : Behaviour
    {
        protected override void OnEnabled() => Vanish(whenShown);
        protected override void OnDisabled() => Vanish(!whenShown && !IsDestroyed);
        void Vanish(bool now) { if (now) Object.DestroyNow(); }
    }

    [Theory]
    [InlineData(true, "b update")]
    [InlineData(false)]
    public void Who_vanishes_while_the_tree_is_switched_keeps_nobody_from_hearing_of_it(bool shown, params string[] updates)
    {
        SceneObject parent = new("parent");
        // Starts in the opposite state, so that the later SetActive really switches something.
        parent.SetActive(!shown);
        // Stands before b among the children, so its removal shifts the list while the parent is
        // walking over it. Were b skipped, it would miss its update when shown, or keep updating
        // when hidden.
        new SceneObject("a", parent).Add(new Vanishing(shown));
        new SceneObject("b", parent).Add(new Probe(m_Calls, "b"));
        parent.SetActive(shown);
        FrameLoop.Tick(0.02);
        Assert.Equal(updates, Calls().Where(static call => call.EndsWith("update")));
    }

    sealed class Acting(Action act) : Behaviour
    {
        protected override void Update() => act();
    }

    [Fact]
    public void Objects_come_and_go_while_the_frame_walks_over_them()
    {
        SceneObject first = new("first"), next = new("next");
        // In one update it removes an object still ahead in the walk, then the one whose turn it
        // is, and adds another.
        first.Add(new Acting(() =>
        {
            next.DestroyNow();
            first.DestroyNow();
            new SceneObject("new").Add(new Probe(m_Calls, "new"));
        }));
        next.Add(new Probe(m_Calls, "next"));
        new SceneObject("last").Add(new Probe(m_Calls, "last"));
        FrameLoop.Tick(0.02);
        // The removed object gets no turn any more, and the new one has to wait for the next
        // frame.
        Assert.Equal(["last update"], Calls().Where(static call => call.EndsWith("update")));
        FrameLoop.Tick(0.02);
        Assert.Equal(["last update", "new update"], Calls().Where(static call => call.EndsWith("update")));
    }

    sealed class Last : Behaviour
    {
        /// <summary>
        /// The parent's destruction reaches down to this child again while the child's own is still
        /// under way; it must neither loop nor leave the sibling out.
        /// </summary>
        protected override void OnDestroyed() => Object.Parent!.DestroyNow();
    }

    [Fact]
    public void A_child_may_take_its_parent_along()
    {
        SceneObject parent = new("parent");
        new SceneObject("other child", parent).Add(new Probe(m_Calls, "a"));
        new SceneObject("child", parent).Add<Last>().Object.DestroyNow();
        Assert.True(parent.IsDestroyed);
        Assert.Equal("a destroyed", Calls()[^1]);
        Assert.Empty(SceneObjects.Roots);
    }

    [Fact]
    public void A_failing_behaviour_does_not_keep_the_others_from_their_frame()
    {
        // Comes before the probe, so its exception is thrown while b still waits for its turn.
        new SceneObject().Add<Failing>();
        new SceneObject().Add(new Probe(m_Calls, "b"));
        FrameLoop.Tick(0.02);
        Assert.Contains("b update", Calls());
    }

    sealed class Failing : Behaviour
    {
        protected override void Update() => throw new InvalidOperationException("on purpose");
    }

    sealed class Host : Behaviour;

    /// <summary>
    /// Goes through each kind of wait in turn: a nested enumerator, game time, the end of the frame
    /// and a routine of its own.
    /// </summary>
    IEnumerator Steps()
    {
        m_Calls.Add("begin");
        yield return Inner();
        m_Calls.Add("after inner");
        yield return Wait.Seconds(0.05f);
        m_Calls.Add("after game seconds");
        yield return Wait.EndOfFrame;
        m_Calls.Add("end of frame");
        yield return Routines.Start(Inner());
        m_Calls.Add("after routine");
    }

    IEnumerator Inner()
    {
        m_Calls.Add("inner");
        yield return null;
    }

    [Fact]
    public void A_routine_waits_for_what_it_names()
    {
        Routine routine = new SceneObject().Add<Host>().StartRoutine(Steps());
        // StartRoutine runs at once up to the first real wait, and steps into the nested
        // enumerator without spending a frame.
        Assert.Equal(["begin", "inner"], Calls());
        FrameLoop.Tick(0.02);
        Assert.Equal(["after inner"], Calls());

        // Game time stands still at scale 0, so even ten frames bring the 0.05 seconds no nearer.
        GameTime.TimeScale = 0;
        for (int i = 0; i < 10; i++) FrameLoop.Tick(0.02);
        Assert.Empty(Calls());

        // At double speed a frame of 0.02 counts 0.04: one is short of 0.05, two make 0.08 and end
        // the wait.
        GameTime.TimeScale = 2;
        FrameLoop.Tick(0.02);
        Assert.Empty(Calls());
        FrameLoop.Tick(0.02);
        // The end of the frame comes in the same Tick, and the routine started there runs its
        // first step at once.
        Assert.Equal(["after game seconds", "end of frame", "inner"], Calls());
        FrameLoop.Tick(0.02);
        FrameLoop.Tick(0.02);
        Assert.Equal(["after routine"], Calls());
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void A_routine_ends_with_its_object_and_tidies_up_whatever_happens_to_the_others()
    {
        SceneObject home = new();
        Host host = home.Add<Host>();
        IEnumerator Locked(bool fails)
        {
            try
            {
                yield return Inner();
                yield return Wait.Seconds(9);
            }
            finally
            {
                m_Calls.Add("unlocked");
                if (fails) throw new InvalidOperationException("on purpose");
            }
        }
        // The failing one comes first, so its exception out of the finally block would keep the
        // second from unlocking if it got through.
        Routine[] routines = [host.StartRoutine(Locked(true)), host.StartRoutine(Locked(false))];
        // Takes both into the nine-second wait, so that they are stopped in the middle of it.
        FrameLoop.Tick(0.02);
        Calls();
        home.SetActive(false);
        Assert.All(routines, static routine => Assert.False(routine.IsRunning));
        Assert.Equal(["unlocked", "unlocked"], Calls());
    }

    [Fact]
    public void A_routine_runs_on_an_active_object_only_even_when_its_behaviour_is_disabled()
    {
        SceneObject home = new();
        Host host = home.Add<Host>();
        host.Enabled = false;
        // Leave switches the object off in its first step, inside StartRoutine. That ends before
        // and leaving itself, and after can't begin on an inactive object.
        Routine before = host.StartRoutine(Idle()), leaving = host.StartRoutine(Leave()), after = host.StartRoutine(Idle());
        Assert.Equal([false, false, false], [before.IsRunning, leaving.IsRunning, after.IsRunning]);

        IEnumerator Leave()
        {
            home.SetActive(false);
            yield return null;
        }
    }

    [Fact]
    public void A_stall_is_one_short_frame_of_game_time()
    {
        FrameLoop.Tick(30);
        // Game time is cut to the longest frame, while the real time below keeps the full 30
        // seconds.
        Assert.Equal(GameTime.LongestFrame, GameTime.DeltaTime);
        Assert.Equal(30, GameTime.RealtimeSinceStartup);
    }

    [Fact]
    public void A_frame_at_rest_allocates_nothing()
    {
        for (int i = 0; i < 100; i++) new SceneObject().Add<Resting>().StartRoutine(Idle());
        // Warms up first: whatever the first frames allocate once, such as for Start, must not
        // count.
        for (int i = 0; i < 5; i++) FrameLoop.Tick(0.016);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) FrameLoop.Tick(0.016);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    sealed class Resting : Behaviour
    {
        float m_Time;
        protected override void Update() => m_Time += GameTime.DeltaTime;
    }

    static IEnumerator Idle()
    {
        while (true) yield return null;
    }
}
