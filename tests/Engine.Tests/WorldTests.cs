/*
 * Tests cameras, colliders, clicks, shakes and drawing on an offscreen host of 1280 by 720. The
 * constructor puts a camera on m_World that shows five units above and below its centre, so one
 * unit is 72 pixels high. Tests change the scene, let m_Host.Run play frames where time or input
 * is involved, and then read hits, click counts or pixels from m_Host.Picture. Screen and
 * FrameLoop are static, so Dispose puts both back for the next test.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class WorldTests : IDisposable
{
    readonly OffscreenHost m_Host = new(1280, 720);
    readonly Node m_World = new("world");
    readonly Camera m_Camera;

    public WorldTests()
    {
        m_Camera = m_World.Add(new Camera { Unit = Measures.BattleUnitX, OrthographicSize = 5 });
    }

    public void Dispose()
    {
        FrameLoop.Reset();
        // The camera test enlarges the screen, and that size would otherwise outlive it.
        Screen.Resize(1280, 720);
        m_Host.Dispose();
    }

    static void Near(Vector2 expected, Vector2 actual) => Assert.True(Vector2.Distance(expected, actual) < 0.01f, $"expected {expected}, found {actual}");

    [Fact]
    public void A_camera_finds_the_way_from_the_world_to_the_screen_and_back()
    {
        // Five units up and down fill the picture: one of its pixels is one of the screen's.
        Near(new(640 + 72, 360 - 144), m_Camera.WorldToScreen(new(1, 2)));

        // The viewport is given by its edges, left, top, right and bottom: the right half and
        // upper half of the screen. Its centre is at (1920, 270), and its 540 pixels of height
        // make 54 per unit, so the point five units above the camera lands on the top edge.
        m_Camera.Position = new(3, 1);
        m_Camera.Viewport = new(0.5f, 0, 1, 0.5f);
        Screen.Resize(2560, 1080);
        Assert.Equal(2560f / 1080, m_Camera.Aspect, 3);
        Near(new(1920, 270), m_Camera.WorldToScreen(new(3, 1)));
        Near(new(1920, 0), m_Camera.WorldToScreen(new(3, 6)));
        Near(new(7, -2), m_Camera.ScreenToWorld(m_Camera.WorldToScreen(new(7, -2))));
    }

    /// <summary>
    /// The box reaches 50 to each side of its node, which stands x to the right of the centre of
    /// the world. At the starting screen size, x: 200 covers the screen from 790 to 890.
    /// </summary>
    BoxCollider Box(string name, float distance, float x = 0) =>
        new Node(name, m_World) { Position = new(x, 0) }.Add(new BoxCollider { Area = new(-50, -50, 50, 50), Distance = distance });

    [Fact]
    public void A_cast_gives_the_two_nearest_without_allocating()
    {
        BoxCollider far = Box("far", 9), under = Box("under", 2), over = Box("over", 2);
        // Nearer than the others, but the ray at the centre of the screen passes it by; the next
        // box is nearer still but inactive.
        Box("beside", 1, x: 200);
        Box("off", 0).Object.SetActive(false);
        // A high sibling index must not help the far box: distance counts first, and sibling order
        // decides only between the two boxes at distance 2.
        far.Object.SiblingIndex = 10;
        under.Object.SiblingIndex = 0;
        // Three boxes lie under the ray but there is room for two, so the farthest has to drop
        // out.
        RayHit[] hits = new RayHit[2];
        Assert.Equal(2, m_Camera.Cast(new(640, 360), hits));
        Assert.Equal([new RayHit(over, 2), new RayHit(under, 2)], hits);

        ((Node)under.Object).SortingOrder = 5;
        Assert.Same(under.Object, m_Camera.HitAt(new(600, 400)));
        Assert.Equal(0, m_Camera.Cast(new(640, 100), hits));

        // The casts above have already run the code once, so first-use costs are not counted; the
        // same array is filled again each time.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) m_Camera.Cast(new(640, 360), hits);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    sealed class Building : Behaviour, IPointerClickHandler
    {
        public int Clicks;
        public void OnPointerClick(PointerEvent pointer) => Clicks++;
    }

    /// <summary>
    /// Three clicks are made: on the two stacked boxes, on the sign of the second world and on an
    /// empty spot. The second camera covers the first click too but has nothing there, so that
    /// click must go on to the first world.
    /// </summary>
    [Fact]
    public void A_click_reaches_the_object_of_the_world_that_lies_on_top()
    {
        Building under = Box("under", 0).Object.Add<Building>(), over = Box("over", 0).Object.Add<Building>();
        Node front = new("another world");
        front.Add(new Camera { Depth = 1, Unit = 1 });
        Node sign = new("sign", front) { Position = new(300, 0) };
        sign.Add(new BoxCollider { Area = new(-20, -20, 20, 20) });
        Building sat = sign.Add<Building>();
        foreach (Vector2 at in (Vector2[])[new(640, 360), new(940, 360), new(100, 100)])
        {
            InputState.Press(1, at);
            // A frame runs after the press and another after the release, so the two are handled
            // separately.
            m_Host.Run();
            InputState.Release(1, at);
            m_Host.Run();
        }
        Assert.Equal((0, 1, 1), (under.Clicks, over.Clicks, sat.Clicks));
    }

    [Fact]
    public void A_shake_dies_away_and_a_constant_one_lasts_until_it_fades_out()
    {
        // Plays frames for the given time and returns the largest offset seen. Some calls below
        // drop the result and use it only to let time pass.
        float Strongest(double seconds)
        {
            float strongest = 0;
            for (double t = 0; t < seconds; t += OffscreenHost.FrameSeconds)
            {
                m_Host.Run();
                strongest = MathF.Max(strongest, m_Camera.Shake.Offset.Length());
            }
            return strongest;
        }

        m_Camera.Shake.Shake("LargeExplosion");
        Assert.True(Strongest(0.3) > 0.1f);
        Strongest(1);
        // The offset must be exactly zero, not just small, once 1.3 s have gone by.
        Assert.Equal(0, Strongest(0.2));

        m_Camera.Shake.StartConstant("EarthquakeSoft");
        Strongest(5);
        Assert.True(Strongest(1) > 0.02f);
        m_Camera.Shake.StopConstant(0.3f);
        // The fade lasts 0.3 s: the shake is still felt in its first tenth and must be gone after
        // 0.4 s.
        Assert.True(Strongest(0.1) > 0);
        Strongest(0.3);
        Assert.Equal(0, Strongest(0.2));

        // An unknown name must throw neither here nor in the next frame.
        m_Camera.Shake.Shake("no such preset");
        m_Host.Run();
    }

    static SKImage Image(int width, int height, Func<int, int, SKColor> colour)
    {
        using SKBitmap bitmap = new(width, height);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) bitmap.SetPixel(x, y, colour(x, y));
        return SKImage.FromBitmap(bitmap);
    }

    int Count(SKColor colour)
    {
        using SKBitmap picture = m_Host.Picture();
        // Only exact matches count, so a blended pixel at an edge is left out.
        return picture.Pixels.Count(pixel => pixel == colour);
    }

    [Fact]
    public void Sprites_are_tinted_and_dissolve_evenly()
    {
        using SKImage white = Image(4, 4, (_, _) => SKColors.White);
        // With this pivot the lower left corner sits at the centre of the screen: the sprite
        // covers 640 to 740 across and 160 to 360 down, which is 20,000 pixels. White times the
        // tint gives pure red.
        Sprite sprite = new(parent: m_World) { Image = white, Size = new(100, 200), Pivot = new(0, 1), Tint = SKColors.Red };
        m_Host.Run();
        using (SKBitmap picture = m_Host.Picture())
        {
            Assert.Equal([SKColors.Black, SKColors.Red, SKColors.Red, SKColors.Black],
                new[] { (635, 300), (645, 355), (735, 165), (645, 365) }.Select(at => picture.GetPixel(at.Item1, at.Item2)));
        }
        Assert.Equal(20_000, Count(SKColors.Red));
        foreach (float power in (float[])[0.25f, 0.5f, 0.75f])
        {
            sprite.Dissolved = power;
            using SKBitmap picture = m_Host.Picture();
            // Summing red also counts half-faded pixels by their share. At 0.25 the sum must lie
            // between 13,400 and 16,600.
            Assert.InRange(picture.Pixels.Sum(pixel => pixel.Red) / 255.0, 20_000 * (0.92 - power), 20_000 * (1.08 - power));
        }
        sprite.Dissolved = 1;
        Assert.Equal(0, Count(SKColors.Red));
    }

    [Fact]
    public void A_ground_texture_drifts_and_stays_within_its_place()
    {
        using SKImage stripes = Image(8, 8, (x, _) => x < 4 ? SKColors.White : SKColors.Blue);
        Ground ground = new(stripes, parent: m_World) { Size = new(80, 40) };
        m_Host.Run();
        using SKBitmap before = m_Host.Picture();
        ground.Speed = new(0.5f, 0);
        m_Host.Run(1);
        using SKBitmap after = m_Host.Picture();
        // The ground covers 80 by 40 pixels, half of them white. The counts must hold after the
        // drift too, as the pattern wraps round within its place.
        Assert.Equal(1600, Count(SKColors.White));
        Assert.Equal(1600, Count(SKColors.Blue));
        Assert.NotEqual(before.GetPixel(610, 360), after.GetPixel(610, 360));
        Assert.Equal(SKColors.Black, after.GetPixel(599, 360));
    }
}
