using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A battlefield, the castle hub or the world map, as its file describes it: layers from back to front.</summary>
sealed class Place
{
    public Place(string name, ArtNode file, Palettes palettes)
    {
        file.Allow("size", "colors", "layers", "episodes");
        Name = name;
        float[] size = file.Need("size").Numbers(2);
        (Width, Height) = ((int)size[0], (int)size[1]);
        Colours = new ColourSet(palettes.Of("human"));
        Colours.SetAll(file["colors"]);
        Episodes = file["episodes"] is { } places ? [.. PartWords.Points(places.Text).Select(static p => p.At)] : [];
        Layers = file.Need("layers").Items;
        foreach (ArtNode layer in Layers)
            layer.Allow("depth", "rect", "grad", "edge", "glow", "ridge", "mound", "light", "shape", "rim", "soft",
                "paving", "colors", "patches", "path", "road", "width", "trail", "rays", "vignette", "row", "scatter",
                "put", "buildings", "room", "n", "y", "step", "scale", "seed", "haze", "alpha", "line", "shadow", "move");
    }

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }
    public ColourSet Colours { get; }
    public IReadOnlyList<ArtNode> Layers { get; }

    /// <summary>How dark the corners are, 0 to 1.</summary>
    public float Vignette => Layers.Select(static layer => layer["vignette"]).FirstOrDefault(static v => v is not null)?.Number ?? 0;

    /// <summary>World map: the places along the road, in their order.</summary>
    public SKPoint[] Episodes { get; }

    /// <summary>From back to front.</summary>
    public IEnumerable<PlaceProp> Buildings => Layers.SelectMany(static layer => layer["buildings"]?.Items ?? []).Select(PlaceProps.Read);

    /// <summary>Only places wider than the screen are panned; in others everything lies on one plane.</summary>
    public bool Pans => Width > Measures.ScreenWidth;
}
