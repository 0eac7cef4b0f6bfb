namespace Tyrmoria.Engine;

/// <summary>A text file of the effects folder: layers of particles, their length, and the moment of the hit.</summary>
sealed class Effect
{
    /// <summary>What is shown for a missing effect: a pale spot of light, long enough to fly across the field.</summary>
    public const string StandIn = """
        { "len": 1.2, "layers": [ { "glyph": "glow", "life": 1.2, "size": [0,0.5, 0.1,0.9, 1,0.9], "colour": "#e8e4f4",
          "alpha": [0,0, 0.1,0.8, 0.8,0.8, 1,0] } ] }
        """;

    public Effect(string name, ArtNode file, ColourSet colours, Func<string, int> glyph)
    {
        file.Allow("len", "hit", "loop", "layers", "at", "sound", "animation");
        Name = name;
        Length = file.Need("len").Number;
        if (Length <= 0) throw file.Need("len").Fault("an effect takes more than 0 seconds");
        Hit = file.Get("hit", 0f);
        At = file.Get("at", "");
        Loops = file.Get("loop", false);
        Layers = [.. file.Need("layers").Items.Select(layer => new EffectLayer(layer, colours, glyph))];
        HasBack = Array.Exists(Layers, static layer => layer.Place != EffectPlace.Front);
        LongestLife = Layers.Max(static layer => layer.LongestLife);
        End = Loops ? Length : Layers.Max(static layer => layer.End);
    }

    public string Name { get; }

    /// <summary>Seconds of one pass; particles that were born in it may live a little longer.</summary>
    public float Length { get; }

    /// <summary>Where it belongs on a unit: "head", "target" for the ground below it, or empty.</summary>
    public string At { get; } = "";

    /// <summary>Seconds from the start until the effect strikes.</summary>
    public float Hit { get; }
    public bool Loops { get; }
    public EffectLayer[] Layers { get; }

    /// <summary>Part of it lies behind the unit.</summary>
    public bool HasBack { get; }
    public float LongestLife { get; }
    public float End { get; }
}
