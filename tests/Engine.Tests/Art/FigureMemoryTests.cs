using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

/// <summary>The bitmaps of figures take a bounded piece of memory, however many fights there are.</summary>
public sealed class FigureMemoryTests
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(60);

    [Fact, Slow]
    public void Clips_that_nobody_sees_make_room_and_the_one_on_the_screen_stays()
    {
        ArtLibrary art = new();
        FigureFrames frames = art.Frames;
        BakedClip Ask(string figure, string clip) => frames.Get(art.Model(figure), art.Model(figure).Clip(clip), 1.8f);

        BakedClip shown = Ask("maren", "idle");
        Assert.True(SpinWait.SpinUntil(() => art.PreloadsLeft == 0, s_Patience));
        byte[] before = Pixels(shown);
        List<BakedClip> made = [shown];
        foreach (string figure in art.FigureNames.Where(static name => name != "maren").Take(14))
        {
            made.Add(Ask(figure, "idle"));
            Assert.True(SpinWait.SpinUntil(() => art.PreloadsLeft == 0, s_Patience));
            for (int i = 0; i < 20; i++)
            {
                FrameLoop.Tick(0);
                Assert.Same(shown, Ask("maren", "idle"));
            }
        }
        Assert.True(made.Sum(static clip => clip.Bytes) > 150 << 20);
        Assert.InRange(art.FigureBytes, 64 << 20, 96 << 20);
        Assert.Equal(before, Pixels(shown));
    }

    static byte[] Pixels(BakedClip clip)
    {
        using SKPixmap pixels = clip.At(0)!.Image!.PeekPixels();
        return pixels.GetPixelSpan().ToArray();
    }

    /// <summary>Several times as much as there is room for, on many threads; each bitmap keeps its own colour to its end.</summary>
    [Fact]
    public void Bitmaps_take_the_places_of_those_that_are_gone_and_never_each_others()
    {
        const long Room = 256L << 20;
        long lowest = long.MaxValue, highest = 0;
        Lock gate = new();
        Parallel.For(0, 4, thread =>
        {
            Random dice = new(thread);
            using SKBitmap sheet = new(300, 300);
            (SKImage? Image, uint Colour)[] images = new (SKImage?, uint)[100];
            for (uint i = 0; i < 4000; i++)
            {
                int at = dice.Next(images.Length);
                CheckAndForget(images[at]);
                sheet.Erase(new SKColor(0xff000000 + (uint)(thread * 100 + at)));
                using SKPixmap pixels = sheet.PeekPixels(), part = pixels.ExtractSubset(new SKRectI(0, 0, dice.Next(20, 300), dice.Next(20, 300)))!;
                SKImage image = PixelRoom.Copy(part);
                images[at] = (image, pixels.GetPixelSpan<uint>()[0]);
                using SKPixmap kept = image.PeekPixels();
                lock (gate) (lowest, highest) = (Math.Min(lowest, kept.GetPixels()), Math.Max(highest, kept.GetPixels()));
            }
            foreach ((SKImage?, uint) last in images) CheckAndForget(last);
        });
        Assert.InRange(highest - lowest, 1, Room);

        static void CheckAndForget((SKImage? Image, uint Colour) bitmap)
        {
            if (bitmap.Image is null) return;
            using (SKPixmap pixels = bitmap.Image.PeekPixels()) Assert.Equal(-1, pixels.GetPixelSpan<uint>().IndexOfAnyExcept(bitmap.Colour));
            bitmap.Image.Dispose();
        }
    }
}
