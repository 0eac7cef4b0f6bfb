using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>
/// Moves the nodes below its own from state to state, such as a chest that waits, trembles and opens. The states are read
/// from <c>content/art/animators</c>.
/// </summary>
public sealed class Animator : Behaviour, IMovingPicture
{
    /// <summary>A node that some state moves, with its look at rest.</summary>
    sealed class Moved
    {
        readonly Vector2 m_Place, m_Scale;
        readonly float m_Rotation, m_Alpha;

        public Moved(Node node)
        {
            Node = node;
            (m_Place, m_Scale, m_Rotation, m_Alpha) = (Place, node.Scale, node.Rotation, node.Alpha);
        }

        public Node Node { get; }

        /// <summary>The position of a widget is set by its layout, so the animator moves its offset instead.</summary>
        public Vector2 Place
        {
            get => Node is Widget widget ? widget.Offset : Node.Position;
            set
            {
                if (Node is Widget widget) widget.Offset = value;
                else Node.Position = value;
            }
        }

        public void Rest() => (Place, Node.Scale, Node.Rotation, Node.Alpha) = (m_Place, m_Scale, m_Rotation, m_Alpha);
    }

    readonly record struct Move(AnimatorState.Track Track, Moved Moved);

    readonly Dictionary<string, AnimatorState> m_States = [];
    readonly Dictionary<string, Move[]> m_Moves = [];
    readonly Dictionary<string, Moved> m_Moved = [];
    readonly Dictionary<string, bool> m_Flags = [];
    readonly Dictionary<string, float> m_Numbers = [];
    AnimatorState? m_State;

    /// <param name="file">"chest" for <c>chest.json</c>. Faults are told in the log; the animator then stands still.</param>
    public Animator(string file)
    {
        string path = $"art/animators/{file}.json";
        foreach ((string name, ArtNode node) in ArtLibrary.Shared.Try(() => ArtNode.ReadFile(path).Fields) ?? new Dictionary<string, ArtNode>())
            if (ArtLibrary.Shared.Try(() => new AnimatorState(name, node)) is { } state) m_States.Add(name, state);
    }

    /// <summary>Name of the present state; empty before the first one.</summary>
    public string State => m_State?.Name ?? "";

    /// <summary>How often the state has run through; it stays at 1 at the end of one that does not loop.</summary>
    public float NormalizedTime { get; private set; }

    /// <summary>0 holds it, 1 is its usual speed.</summary>
    public float Speed { get; set; } = 1;

    public bool RealTime { get; set; }

    public bool HasState(string name) => m_States.ContainsKey(name);

    /// <summary>
    /// Whether this state is the present one and has run to its end. A state that
    /// does not exist counts as ended, so that no caller waits for it for ever.
    /// </summary>
    public bool HasEnded(string state) => State == state ? NormalizedTime >= 1 : !HasState(state);

    public void SetBool(string parameter, bool value) => m_Flags[parameter] = value;
    public void SetFloat(string parameter, float value) => m_Numbers[parameter] = value;

    /// <summary>Shows the state at once, from this share of its length on. An unknown one changes nothing.</summary>
    public void Play(string state, float from = 0)
    {
        if (!m_States.TryGetValue(state, out AnimatorState? found)) return;
        m_State = found;
        NormalizedTime = from + (from == 0 && found.Offset.Length > 0 ? m_Numbers.GetValueOrDefault(found.Offset) : 0);
        Show();
    }

    protected override void OnCreated()
    {
        // The tracks are bound to their nodes once, here, while all nodes are still at rest.
        foreach (AnimatorState state in m_States.Values)
            m_Moves[state.Name] = [.. state.Tracks.Select(track => Find(track.Node) is { } moved ? new Move(track, moved) : default)
                .Where(static move => move.Moved is not null)];
        Object.Add(new PictureClock(this));
        if (m_State is null && m_States.Count > 0) Play(m_States.Keys.First());
    }

    Moved? Find(string name)
    {
        if (m_Moved.TryGetValue(name, out Moved? moved)) return moved;
        return Find(Object, name) is { } node ? m_Moved[name] = new(node) : null;
    }

    static Node? Find(SceneObject item, string name)
    {
        foreach (SceneObject child in item.Children)
        {
            if (child is Node node && child.Name == name) return node;
            if (Find(child, name) is { } found) return found;
        }
        return null;
    }

    void IMovingPicture.Advance(float seconds)
    {
        if (m_State is not { } state || Speed == 0) return;
        NormalizedTime += seconds * Speed / state.Length;
        if (Wanted() is { } wanted) Play(wanted.Name);
        else if (!state.Loops) NormalizedTime = MathF.Min(NormalizedTime, 1);
        Show();
    }

    /// <summary>The state that a parameter leads to, unless it is the present one already.</summary>
    AnimatorState? Wanted()
    {
        foreach (AnimatorState state in m_States.Values)
            if (state.When.Length > 0 && m_Flags.GetValueOrDefault(state.When)) return state == m_State ? null : state;
        return null;
    }

    void Show()
    {
        if (m_State is not { } state || !m_Moves.TryGetValue(state.Name, out Move[]? moves)) return;
        foreach (Moved moved in m_Moved.Values) moved.Rest();
        float time = (state.Loops ? NormalizedTime - MathF.Floor(NormalizedTime) : Math.Clamp(NormalizedTime, 0, 1)) * state.Length;
        foreach (Move move in moves) Apply(move.Moved, move.Track.Channel, move.Track.At(time));
    }

    static void Apply(Moved moved, AnimatorState.Channel channel, float value)
    {
        switch (channel)
        {
            case AnimatorState.Channel.X: moved.Place += new Vector2(value, 0); break;
            case AnimatorState.Channel.Y: moved.Place += new Vector2(0, value); break;
            case AnimatorState.Channel.Turn: moved.Node.Rotation += value; break;
            case AnimatorState.Channel.ScaleX: moved.Node.Scale.X *= value; break;
            case AnimatorState.Channel.ScaleY: moved.Node.Scale.Y *= value; break;
            case AnimatorState.Channel.Scale: moved.Node.Scale *= value; break;
            case AnimatorState.Channel.Alpha: moved.Node.Alpha *= value; break;
        }
    }
}
