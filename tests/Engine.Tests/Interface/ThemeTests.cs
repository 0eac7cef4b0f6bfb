using System.Xml.Linq;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

/// <summary>Whatever is written without an outline can be read on its ground.</summary>
public class ThemeTests
{
    const double Readable = 4.5;

    static readonly XElement s_Theme = XDocument.Load(ContentFolder.Resolve("ui/theme.xml")!).Root!;

    /// <summary>The foot of a panel and the dark plates: where words have it hardest.</summary>
    static readonly SKColor s_Cream = ArtLibrary.Shared.Palettes.Interface("cream_dark"), s_Dark = ArtLibrary.Shared.Palettes.Interface("indigo");

    public static TheoryData<string, string, bool> Words()
    {
        TheoryData<string, string, bool> words = [];
        foreach (XElement line in s_Theme.Elements())
        {
            string name = (string)line.Attribute("name")!;
            if (line.Attribute("on") is { } ground) words.Add(name, ColourOf(line), ground.Value == "cream");
            if (line.Name == "material") words.Add(name, ColourOf(line), line.Attribute("outline") is null);
            if (line.Attribute("on-cream") is not { } darker) continue;
            if (line.Name == "material")
            {
                words.Add(name, ColourOf(line, "on-cream"), true);
                continue;
            }
            words.Add(name, darker.Value, true);
            words.Add(name, (string)line.Attribute("value")!, false);
        }
        return words;
    }

    static string ColourOf(XElement line, string attribute = "colour") =>
        (string)s_Theme.Elements("colour").First(colour => (string)colour.Attribute("name")! == (string)line.Attribute(attribute)!).Attribute("value")!;

    [Theory, MemberData(nameof(Words))]
    public void Every_word_stands_out_from_its_ground(string name, string colour, bool isOnCream)
    {
        double contrast = Contrast(SKColor.Parse(colour), isOnCream ? s_Cream : s_Dark);
        Assert.True(contrast >= Readable, $"{name}: {colour} has a contrast of {contrast:0.0} on {(isOnCream ? "cream" : "dark ground")}");
    }

    static double Contrast(SKColor one, SKColor other)
    {
        double a = Light(one), b = Light(other);
        return (Math.Max(a, b) + 0.05) / (Math.Min(a, b) + 0.05);
    }

    static double Light(SKColor colour) => 0.2126 * Linear(colour.Red) + 0.7152 * Linear(colour.Green) + 0.0722 * Linear(colour.Blue);
    static double Linear(byte part) => part / 255.0 is var share && share <= 0.03928 ? share / 12.92 : Math.Pow((share + 0.055) / 1.055, 2.4);
}
