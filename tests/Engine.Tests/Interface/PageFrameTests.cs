/*
 * Checks on a finished picture whether the scene shows beside a page. At 2560 by 1080 the window
 * is wider in units than the 1280 of the other two sizes, so only there is room left at the sides.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public sealed class PageFrameTests : InterfaceTest
{
    sealed class Meadow(SceneObject parent) : Node("meadow", parent)
    {
        /// <summary>
        /// Pure green without blue, so that the scene can be told from the page's wall by comparing
        /// two channels.
        /// </summary>
        protected override void Draw(SKCanvas canvas, float alpha) => canvas.Clear(SKColors.Lime);
    }

    /// <summary>Where a page leaves room at its sides, the scene shines through. Otherwise nothing competes with the contents.</summary>
    [Theory]
    [InlineData(1280, 720, false), InlineData(800, 600, false), InlineData(2560, 1080, true)]
    public void The_scene_is_seen_beside_a_page_that_is_narrower_than_the_window(int width, int height, bool isSeen)
    {
        Screen.Resize(width, height);
        Node world = new("world");
        _ = new Meadow(world);
        world.Add(new Camera());
        PageFrame page = new();
        page.Prepare();
        Host.Run(0.5);
        using SKBitmap picture = Host.Picture();
        // Four pixels from the left edge at half height, where only a page as wide as the window
        // reaches.
        SKColor wall = picture.GetPixel(4, height / 2);
        Assert.Equal(isSeen, wall.Green > wall.Blue);
    }
}
