using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public sealed class PlaceMiniatureTests
{
    const double Patience = 120;

    /// <summary>A screen opens with the little there is, and ends sharp. Large pictures that nobody sees any more become small again.</summary>
    [Fact, Slow]
    public void A_place_gets_as_many_pixels_as_are_filled_and_gives_them_back()
    {
        List<int> widths = [];
        Show("mine", 1280, widths);
        Assert.Equal([102, 640, 1280], widths);
        Show("arena", 2560, []);
        Show("beach", 2560, []);
        Assert.Equal((640, 640, 2560), (Width("mine", 300), Width("arena", 300), Width("beach", 300)));
    }

    static int Width(string place, float filled) => PlaceMiniatures.Of(place, new SKSize(filled, filled / 2)).Width;

    static void Show(string place, int filled, List<int> widths)
    {
        Assert.True(FrameLoop.RunUntil(() =>
        {
            if (Width(place, filled) is var width && !widths.Contains(width)) widths.Add(width);
            return widths[^1] >= filled;
        }, TimeSpan.FromSeconds(Patience)), $"{place} stays {widths[^1]} wide");
    }
}
