using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public sealed class EffectTests : IDisposable
{
    readonly ArtLibrary m_Art = new();
    readonly SKSurface m_Surface = SKSurface.Create(new SKImageInfo(300, 300));

    public void Dispose()
    {
        m_Surface.Dispose();
        FrameLoop.Reset();
    }

    int Pixels(Node node)
    {
        m_Surface.Canvas.Clear();
        m_Surface.Canvas.Save();
        m_Surface.Canvas.Translate(150, 220);
        node.DrawTree(m_Surface.Canvas);
        m_Surface.Canvas.Restore();
        using SKPixmap pixels = m_Surface.PeekPixels();
        int count = 0;
        foreach (byte value in pixels.GetPixelSpan()) if (value > 0) count++;
        return count;
    }

    [Fact]
    public void It_ends_by_itself_and_is_gone()
    {
        Node world = new("world");
        EffectNode effect = new("fire_cast", world, m_Art) { EndsAlone = true };
        bool finished = false;
        effect.Finished += _ => finished = true;
        FrameLoop.Tick(0.1);
        FrameLoop.Tick(0.1);
        Assert.True(Pixels(world) > 500);
        for (int i = 0; i < 30; i++) FrameLoop.Tick(0.1);
        Assert.True(finished);
        Assert.Empty(world.Children);

        new EffectNode("frost_aura", world, m_Art) { EndsAlone = true }.Clear();
        FrameLoop.Tick(0.1);
        Assert.Empty(world.Children);
    }

    [Fact]
    public void Whoever_fails_at_its_end_does_not_hold_up_the_others()
    {
        EffectNode other = new("fire_cast", null, m_Art), faulty = new("fire_cast", null, m_Art);
        faulty.Finished += static _ => throw new InvalidOperationException("on purpose");
        while (faulty.IsAlive) FrameLoop.Tick(0.1);
        Assert.False(other.IsAlive);
    }

    [Fact]
    public void A_lasting_one_goes_on_until_it_is_stopped_and_then_fades()
    {
        Node world = new("world");
        EffectNode aura = new("frost_aura", world, m_Art);
        aura.Advance(60);
        Assert.True(aura.IsEmitting);
        int full = Pixels(world);
        aura.Stop();
        aura.Advance(0.8f);
        Assert.True(aura.IsAlive);
        Assert.InRange(Pixels(world), 1, full);
        aura.Advance(5);
        Assert.False(aura.IsAlive);
        Assert.Equal(0, Pixels(world));
    }

    [Fact]
    public void The_same_moment_is_the_same_picture_however_time_came_there()
    {
        EffectNode effect = new("leaf_ground", null, m_Art);
        effect.Advance(0.6f);
        int once = Pixels(effect);
        effect.IsPaused = true;
        effect.Advance(3);
        Assert.Equal(once, Pixels(effect));
        effect.Play();
        effect.Speed = 2;
        for (int i = 0; i < 3; i++) effect.Advance(0.1f);
        Assert.InRange(Pixels(effect), once * 0.97, once * 1.03);
    }

    [Fact]
    public void Drawing_asks_for_no_memory()
    {
        EffectNode effect = new("storm_ground", null, m_Art);
        effect.Advance(0.5f);
        effect.DrawTree(m_Surface.Canvas);
        effect.Advance(0.02f);
        effect.DrawTree(m_Surface.Canvas);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 20; i++) effect.DrawTree(m_Surface.Canvas);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>The thorns, blades and bolts around a place are its first ring. Smoke and sparks may follow.</summary>
    [Fact]
    public void Most_of_what_strikes_the_ground_is_there_when_the_blow_counts()
    {
        string[] files = [.. ContentFolder.Files("art/effects", "*_ground.json")];
        Assert.NotEmpty(files);
        foreach (string path in files)
        {
            JsonObject effect = ContentFolder.ReadFields(path);
            JsonNode ring = effect["layers"]!.AsArray().First(static layer => (string?)layer!["place"] == "around")!;
            float half = ((float?)ring["at"] ?? 0) + ((float?)ring["for"] ?? 0) / 2;
            Assert.True(half < (float)effect["hit"]!, $"{path}: half of it comes after {half} s, the blow counts after {effect["hit"]}");
        }
    }

    [Fact]
    public void A_missing_effect_is_a_light_that_goes_out()
    {
        EffectNode effect = new("nowhere", null, m_Art);
        effect.Advance(0.6f);
        Assert.True(Pixels(effect) > 100);
        effect.Advance(1);
        Assert.False(effect.IsAlive);
    }
}
