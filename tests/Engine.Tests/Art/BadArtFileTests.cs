using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

/// <summary>A broken file is told with its name, its line and what was expected there; the program shows something and goes on.</summary>
public sealed class BadArtFileTests : IDisposable
{
    readonly string m_Root = Directory.CreateTempSubdirectory("art").FullName;
    readonly string m_Usual = ContentFolder.Root;
    readonly List<string> m_Complaints = [];

    public BadArtFileTests()
    {
        foreach (string file in Directory.EnumerateFiles(Path.Combine(m_Usual, "art"), "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(m_Root, Path.GetRelativePath(m_Usual, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        ContentFolder.Root = m_Root;
        Log.Written += Hear;
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        ContentFolder.Root = m_Usual;
        Directory.Delete(m_Root, true);
        FrameLoop.Reset();
    }

    void Hear(LogLevel level, string text) => m_Complaints.Add(text);

    [Theory, Slow]
    [InlineData("parts/a.part", "part i_bad\nat icon\nred 0,0! 10,x! 5,5!", "a.part:3", "expected a number, not 'x'")]
    [InlineData("parts/a.part", "part i_bad\nred 0,0! 10,0! 5,5!", "a.part:2", "expected 'at' and a slot")]
    [InlineData("parts/a.part", "part i_bad\nat icon\nput nothing 0,0", "a.part:3", "there is no part 'nothing'")]
    [InlineData("parts/a.part", "part i_bad\nat icon\nput i_bad 0,0", "a.part:3", "made from itself")]
    [InlineData("palettes.json", "{ \"common\": { \"ink\": \"#2a1637\" },\n \"elements\": {}, \"races\": {},\n \"ui\": { \"ink\": 7 } }",
        "palettes.json:3", "expected a text in quotes")]
    [InlineData("recipes/bad.json", "{\n \"race\": \"human\",\n \"parts\": [\"head\", \"tentacle\"] }", "bad.json:3", "there is no part 'tentacle'")]
    [InlineData("recipes/bad.json", "{\n \"race\": \"human\",\n \"part\": [] }", "bad.json:3", "'part' means nothing here")]
    [InlineData("recipes/bad.json", "{ \"race\": \"human\",\n \"parts\": [\"head\"", "bad.json:2", "")]
    [InlineData("clips/humanoid.json", "{\n \"idle\": { \"len\": 1,\n \"keys\": { \"tail.r\": [0, 1] } } }",
        "humanoid.json:3", "'tail.r' is no movement of a bone")]
    [InlineData("rigs/humanoid.json", "{ \"bones\": [\n [\"root\", \"\", 0, 0],\n [\"head\", \"neck\", 0, 0] ], \"slots\": [], \"builds\": {} }",
        "humanoid.json:3", "there is no bone 'neck'")]
    [InlineData("rigs/humanoid.json", "{ \"bones\": [\n [] ], \"slots\": [], \"builds\": {} }", "humanoid.json:2", "expected [name, parent, x, y]")]
    [InlineData("rigs/humanoid.json", "{ \"bones\": [ [\"root\", \"\", 0, 0] ],\n \"slots\": [ [\"torso root abc\"] ], \"builds\": {} }",
        "humanoid.json:2", "expected a number, not 'abc'")]
    [InlineData("clips/humanoid.json", "{\n \"idle\": { \"len\": 1,\n \"keys\": { \"\": [0, 1] } } }", "humanoid.json:3", "'' is no movement of a bone")]
    [InlineData("palettes.json", "{ \"common\": {\n \"ink\": \"\" } }", "palettes.json:2", "there is no colour ''")]
    [InlineData("parts/a.part", "part i_bad\nat icon\npurpel 0,0! 10,0! 5,5!", "a.part:3", "there is no colour 'purpel'")]
    [InlineData("recipes/bad.json", "{\n \"race\": \"giant\",\n \"parts\": [] }", "bad.json:2", "there is no race 'giant'")]
    [InlineData("effects/fire_hit.json", "{ \"len\": 1, \"layers\": [\n { \"life\": 1,\n \"glyph\": [] } ] }",
        "fire_hit.json:3", "expected at least one glyph")]
    [InlineData("scenes/field.json", "{ \"size\": [1280, 720], \"layers\": [\n { \"put\": [\"tree_pine\"] } ] }", "field.json:2", "expected 'part x y scale'")]
    [InlineData("effects/fire_hit.json", "{ \"len\": 1, \"layers\": [\n { \"glyph\": \"g_dot\" } ] }", "fire_hit.json:2", "expected a field 'life'")]
    public void A_faulty_file_is_named_with_its_line(string file, string text, string place, string expected)
    {
        File.WriteAllText(Path.Combine(m_Root, "art", file), text);
        ArtLibrary art = new() { DrawsAtOnce = true };
        using SKSurface surface = SKSurface.Create(new SKImageInfo(200, 200));
        art.DrawIcon(surface.Canvas, "i_bad", SKRect.Create(100, 100));
        new FigureNode(art.NewFigure("bad"), null, art) { Detail = FigureDetail.Shapes, Position = new(100, 180), Scale = new(0.7f) }.DrawTree(surface.Canvas);
        new FigureNode(art.NewFigure("maren"), null, art) { Detail = FigureDetail.Shapes }.DrawTree(surface.Canvas);
        new BackdropNode("field", null, art).DrawTree(surface.Canvas);
        new EffectNode("fire_hit", null, art).DrawTree(surface.Canvas);
        Assert.Contains(m_Complaints,
            complaint => complaint.Contains(place, StringComparison.Ordinal) && complaint.Contains(expected, StringComparison.Ordinal));
    }
}
