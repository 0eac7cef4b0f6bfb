using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

/// <summary>The art that the game ships with: all of it can be read, and a battle finds what it asks for.</summary>
public sealed class ContentArtTests : IDisposable
{
    static readonly string[] s_Clips = ["idle", "walking", "attack_melee", "attack_range", "cast_0", "cast_ultimate", "hurt", "death", "victory", "summon"];
    static readonly string[] s_Marks = ["root", "fire_place", "hit_effect", "fx_head"];

    readonly List<string> m_Complaints = [];
    readonly ArtLibrary m_Art;

    public ContentArtTests()
    {
        Log.Written += Hear;
        m_Art = new ArtLibrary { DrawsAtOnce = true };
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        FrameLoop.Reset();
    }

    void Hear(LogLevel level, string text)
    {
        if (level != LogLevel.Info) m_Complaints.Add(text);
    }

    [Fact]
    public void Every_file_can_be_read()
    {
        foreach (string part in m_Art.PartNames("")) m_Art.Try(() => m_Art.Parts.Find(part), part);
        foreach (string figure in m_Art.FigureNames) m_Art.NewFigure(figure);
        foreach (string place in m_Art.PlaceNames) new PlacePictures(m_Art, m_Art.Place(place), 0.1f).Dispose();
        Assert.True(m_Art.EffectNames.Length > 60);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(100, 100));
        new EffectNode("fire_hit", null, m_Art).DrawTree(surface.Canvas);
        Assert.Empty(m_Complaints);
    }

    /// <summary>Moved as if it began at the ground, the fire on a tower's top flew around it.</summary>
    [Fact]
    public void Fire_burns_where_it_was_lit()
    {
        using PlacePictures castle = new(m_Art, m_Art.Place("hub"), 0.5f);
        PlaceBuilding tower = castle.AllBuildings.Single(static building => building.Name == "trials");
        SKRect whole = tower.Picture(BuildingStage.Finished).Box;
        Assert.All(Assert.Single(tower.Living).Pictures, picture => Assert.InRange(picture.Box.Bottom, whole.Top, whole.MidY));
    }

    [Fact]
    public void Every_figure_can_fight()
    {
        List<string> missing = [];
        foreach (string name in m_Art.FigureNames)
        {
            Figure figure = m_Art.NewFigure(name);
            missing.AddRange(s_Clips.Where(clip => !figure.HasClip(clip)).Select(clip => $"{name}: clip {clip}"));
            missing.AddRange(s_Marks.Where(bone => !figure.HasBone(bone)).Select(bone => $"{name}: bone {bone}"));
            missing.AddRange(m_Art.ClipsOf(name).Where(clip => clip.Hit < 0 && clip.Name.StartsWith("attack", StringComparison.Ordinal))
                .Select(clip => $"{name}: {clip.Name} never hits"));
            bool dust = false;
            figure.EventReached += (_, moment) => dust |= moment.Name == "death_dust";
            figure.Play("death");
            for (float time = 0; time < figure.ClipLength("death"); time += 0.05f) figure.Advance(0.05f);
            if (!dust) missing.Add($"{name}: no dust when it falls");
        }
        Assert.Empty(missing);
    }

    [Fact]
    public void Every_element_has_its_five_effects()
    {
        string[] elements = ["fire", "frost", "leaf", "stone", "storm", "light", "shadow", "blood", "steel", "spirit", "venom", "dream"];
        string[] kinds = ["cast", "shot", "hit", "ground", "aura"];
        Assert.Superset(elements.SelectMany(element => kinds.Select(kind => $"{element}_{kind}")).ToHashSet(), m_Art.EffectNames.ToHashSet());
    }

    /// <summary>While a foot is on the ground, the walking body passes over it: seen from the ground it must stand still.</summary>
    [Theory]
    [InlineData("maren", "foot_f")]
    [InlineData("borrik", "foot_b")]
    [InlineData("e_titan", "foot_f")]
    [InlineData("e_boar", "foot_fn")]
    [InlineData("e_puff", "foot_b")]
    public void Feet_do_not_slide(string name, string foot)
    {
        Figure figure = m_Art.NewFigure(name);
        ClipEntry walk = figure.Play("walking", loop: true);
        const int Steps = 64;
        float step = walk.Length / Steps;
        List<(Vector2 At, float Way)> ground = [];
        Vector2 last = figure.BonePosition(foot);
        float lowest = float.MinValue;
        for (int i = 0; i < Steps; i++)
        {
            figure.Advance(step);
            Vector2 at = figure.BonePosition(foot);
            lowest = MathF.Max(lowest, at.Y);
            ground.Add((at, (last.X - at.X) / step));
            last = at;
        }
        float[] ways = [.. ground.Where(moment => moment.At.Y > lowest - 0.05f && moment.Way > 0).Select(moment => moment.Way)];
        Assert.True(ways.Length > Steps / 3, "the foot is hardly ever on the ground");
        Assert.InRange(ways.Max() / ways.Min(), 1, 1.1f);
    }
}
