namespace Tyrmoria.Engine;

/// <summary>One way in which some nodes move, read from a line such as <c>"lid.r": [0,0, 0.3,-80]</c>: time and value by turns.</summary>
sealed class AnimatorState
{
    /// <summary>A value of a node: its place and turn are added to its rest, its scale and alpha multiplied with it.</summary>
    public enum Channel { X, Y, Turn, ScaleX, ScaleY, Scale, Alpha }

    public sealed record Track(string Node, Channel Channel, float[] Keys)
    {
        public float At(float time)
        {
            int next = 0;
            while (next < Keys.Length && Keys[next] <= time) next += 2;
            if (next == 0) return Keys[1];
            if (next == Keys.Length) return Keys[^1];
            float t = (time - Keys[next - 2]) / (Keys[next] - Keys[next - 2]);
            return float.Lerp(Keys[next - 1], Keys[next + 1], t * t * (3 - 2 * t));
        }
    }

    public string Name { get; }
    public float Length { get; }
    public bool Loops { get; }

    /// <summary>The bool parameter that leads to this state as soon as it is true.</summary>
    public string When { get; }

    /// <summary>The float parameter that says at which share of its length it starts.</summary>
    public string Offset { get; }

    public Track[] Tracks { get; }

    public AnimatorState(string name, ArtNode node)
    {
        node.Allow("len", "loop", "when", "offset", "keys");
        Name = name;
        Length = node.Need("len").Number;
        if (Length <= 0) throw node.Need("len").Fault("a state lasts longer than 0 seconds");
        Loops = node.Get("loop", false);
        When = node.Get("when", "");
        Offset = node.Get("offset", "");
        Tracks = node["keys"] is { } keys ? [.. keys.Fields.Select(static field => Read(field.Key, field.Value))] : [];
    }

    static Track Read(string name, ArtNode node)
    {
        int dot = name.LastIndexOf('.');
        Channel channel = name[(dot + 1)..] switch
        {
            "x" => Channel.X,
            "y" => Channel.Y,
            "r" => Channel.Turn,
            "sx" => Channel.ScaleX,
            "sy" => Channel.ScaleY,
            "s" => Channel.Scale,
            "a" => Channel.Alpha,
            _ => throw node.Fault($"expected a node and one of .x .y .r .sx .sy .s .a, not '{name}'"),
        };
        float[] keys = node.Numbers(2);
        if (keys.Length % 2 != 0) throw node.Fault("expected times and values by turns");
        for (int i = 2; i < keys.Length; i += 2)
            if (keys[i] <= keys[i - 2]) throw node.Fault("expected rising times");
        return new(name[..Math.Max(dot, 0)], channel, keys);
    }
}
