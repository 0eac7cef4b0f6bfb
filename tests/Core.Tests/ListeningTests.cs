/*
 * Checks that methods marked with Listens hear their events exactly while their behaviour is
 * active and enabled. Loud takes two marked methods from Listener and adds one of its own, and
 * whatever is heard goes into s_Heard. AfterAll raises the four sources in a fixed order, which
 * gives the expected order of entries. Events and list are static, so they are emptied before and
 * after the test.
 */
namespace Tyrmoria.Core.Tests;

public sealed partial class ListeningTests : IDisposable
{
    static event Action<int>? Changed;
    static event Action<string, int>? Told;
    static Source s_Source = new();
    static readonly List<string> s_Heard = [];

    public ListeningTests() => Dispose();

    public void Dispose()
    {
        FrameLoop.Reset();
        (Changed, Told, s_Source) = (null, null, new());
        s_Heard.Clear();
    }

    sealed class Source
    {
        public event Action? Stirred;

        /// <summary>No event of the language, but listened to in the same way.</summary>
        public Cells<string> Pressed { get; } = new();

        public void Raise() => Stirred?.Invoke();
        /// <summary>
        /// An event can be compared with null only inside its own class, so the source has to tell
        /// this itself.
        /// </summary>
        public bool IsHeard => Stirred is not null;
    }

    /// <summary>
    /// Keeps the behaviour with each listener, so that Leave can remove by place without knowing
    /// the delegate.
    /// </summary>
    sealed class Cells<T>
    {
        readonly List<(Behaviour Place, Action<T> Told)> m_Listeners = [];

        public void Listen(Behaviour place, Action<T> told) => m_Listeners.Add((place, told));
        public void Leave(Behaviour place) => m_Listeners.RemoveAll(listener => listener.Place == place);
        public void Raise(T what) => m_Listeners.ForEach(listener => listener.Told(what));
    }

    abstract partial class Listener : Behaviour
    {
        protected abstract string Name { get; }

        [Listens(typeof(ListeningTests), nameof(Changed))]
        void OnChanged(int value) => s_Heard.Add($"{Name} {value}");

        [Listens(typeof(ListeningTests), nameof(s_Source), nameof(Source.Stirred))]
        protected virtual void OnStirred() => s_Heard.Add("base stirred");
    }

    sealed partial class Loud : Listener
    {
        protected override string Name => "loud";

        // It calls no base, and listens with it all the same.
        protected override void OnEnabled() => s_Heard.Add("on");
        protected override void OnDisabled() => s_Heard.Add("off");

        /// <summary>
        /// Needs no mark of its own: the one on the base method leads here, and the base version
        /// isn't heard as well.
        /// </summary>
        protected override void OnStirred() => s_Heard.Add("loud stirred");

        /// <summary>Both events tell more than it wants to know.</summary>
        [Listens(typeof(ListeningTests), nameof(Told))]
        [Listens(typeof(ListeningTests), nameof(s_Source), nameof(Source.Pressed))]
        void Note() => s_Heard.Add("noted");
    }

    /// <summary>
    /// Returns the shared list itself, not a copy, so the next call empties what an earlier one
    /// returned.
    /// </summary>
    static List<string> AfterAll()
    {
        s_Heard.Clear();
        Changed?.Invoke(7);
        Told?.Invoke("seven", 7);
        s_Source.Raise();
        s_Source.Pressed.Raise("cell");
        return s_Heard;
    }

    [Fact]
    public void A_marked_method_hears_while_its_behaviour_is_active_and_enabled()
    {
        SceneObject place = new("place");
        place.SetActive(false);
        Loud loud = place.Add<Loud>();
        Assert.Empty(AfterAll());

        string[] all = ["loud 7", "noted", "loud stirred", "noted"];
        place.SetActive(true);
        Assert.Equal(["on"], s_Heard);
        Assert.Equal(all, AfterAll());

        loud.Enabled = false;
        // The list still holds the entries of the last round, so only its end is looked at.
        Assert.Equal(["off"], s_Heard.TakeLast(1));
        Assert.Empty(AfterAll());

        loud.Enabled = true;
        Assert.Equal(all, AfterAll());

        place.DestroyNow();
        Assert.Empty(AfterAll());
        // Static events outlive any object; a handler left behind would keep the destroyed
        // behaviour in memory.
        Assert.True(Changed is null && Told is null && !s_Source.IsHeard);
    }
}
