using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>One drawing that stands somewhere: a tree, a cloud, a flower.</summary>
/// <param name="Range">the heights between which a drifting thing reappears</param>
readonly record struct PlaceProp(string Part, SKPoint At, float Scale, bool Mirrored, string? Colours, SKPoint Range = default);

/// <summary>What a layer is furnished with: single things, rows of them, and small ones scattered over an area.</summary>
static class PlaceProps
{
    /// <summary>Beyond the sides of the picture, for wide windows.</summary>
    public const float Side = 280;

    public static List<PlaceProp> Of(ArtNode layer, int width)
    {
        List<PlaceProp> props = [];
        if (layer["row"] is { } row) AddRow(props, row.Items, layer, width);
        if (layer["scatter"] is { } kinds) AddScattered(props, kinds.Items, layer, width);
        foreach (ArtNode put in layer["put"]?.Items ?? []) props.Add(Read(put));
        return props;
    }

    /// <summary>"part x y scale [colour=#hex;...]"; a negative scale mirrors it.</summary>
    public static PlaceProp Read(ArtNode text)
    {
        string[] words = text.Text.Split(' ');
        if (words.Length < 4) throw text.Fault($"expected 'part x y scale', not '{text.Text}'");
        try
        {
            float scale = PartWords.Number(words[3]);
            return new PlaceProp(words[0], new SKPoint(PartWords.Number(words[1]), PartWords.Number(words[2])),
                MathF.Abs(scale), scale < 0, words.Length > 4 ? words[4] : null);
        }
        catch (FormatException fault) { throw text.Fault(fault.Message); }
    }

    /// <summary>Side by side. The middle is always the same; the sides that only wide windows show are added to it.</summary>
    static void AddRow(List<PlaceProp> props, IReadOnlyList<ArtNode> kinds, ArtNode layer, int width)
    {
        float x = Run(new PlaceRandom(layer), -60, width + 120);
        Run(new PlaceRandom(layer, 1000), x, width + Side + 120);
        Run(new PlaceRandom(layer, 2000), -Side - 60, -80);

        float Run(PlaceRandom random, float from, float to)
        {
            float at = from;
            for (int i = 0; at < to; i++)
            {
                SKPoint place = new(at, random.Next("y"));
                props.Add(new PlaceProp(kinds[i % kinds.Count].Text, place, random.Next("scale"), random.Coin(), null));
                at += random.Next("step");
            }
            return at;
        }
    }

    /// <summary>From back to front, larger towards the front.</summary>
    static void AddScattered(List<PlaceProp> props, IReadOnlyList<ArtNode> kinds, ArtNode layer, int width)
    {
        float[] y = layer.Need("y").Numbers(2);
        float[] scale = layer.Need("scale").Numbers(2);
        int count = layer.Need("n").Whole;
        List<PlaceProp> places = [];
        Fill(new PlaceRandom(layer), 0, width, count);
        int more = (int)(count * Side / width);
        Fill(new PlaceRandom(layer, 1000), width, width + Side, more);
        Fill(new PlaceRandom(layer, 2000), -Side, 0, more);
        props.AddRange(places.OrderBy(static place => place.At.Y));

        void Fill(PlaceRandom random, float from, float to, int n)
        {
            for (int i = 0; i < n; i++)
            {
                SKPoint at = new(random.Next(from, to), random.Next("y"));
                float near = (at.Y - y[0]) / (y[1] - y[0]);
                places.Add(new PlaceProp(kinds[i % kinds.Count].Text, at, scale[0] + (scale[1] - scale[0]) * near, i % 2 == 0, null, new SKPoint(y[0], y[1])));
            }
        }
    }
}
