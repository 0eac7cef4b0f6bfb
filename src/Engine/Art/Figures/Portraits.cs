using System.Collections.Concurrent;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Heads of figures as bitmaps. A list of sixty heroes opens at once and their faces appear a moment later, because worker
/// threads draw them.
/// </summary>
sealed class Portraits(ArtLibrary art)
{
    const int Limit = 400;

    readonly record struct Key(string Recipe, int Width, int Height);

    readonly ConcurrentDictionary<Key, SKImage> m_Ready = new();
    readonly ConcurrentDictionary<Key, byte> m_Begun = new();

    /// <summary>The head in the middle of an image of this size, or null until it is drawn.</summary>
    public SKImage? Get(string recipe, int width, int height)
    {
        // A dialog that is closed in the frame that opened it was never laid out, so its portraits have no size.
        if (width <= 0 || height <= 0) return null;
        Key key = new(recipe, width, height);
        if (m_Ready.TryGetValue(key, out SKImage? image)) return image;
        if (art.DrawsAtOnce) return m_Ready.GetOrAdd(key, Draw);
        if (m_Begun.Count > Limit) Clear();
        if (m_Begun.TryAdd(key, 0)) DrawLater(key);
        return null;
    }

    // A method of its own: inside of Get the closure of this lambda would be allocated with each request.
    void DrawLater(Key key) => Task.Run(() => m_Ready.TryAdd(key, Draw(key)));

    SKImage Draw(Key key) => Draw(key.Recipe, key.Width, key.Height, key.Width);

    /// <param name="headSize">in pixels; what room is left around it shows the rest of the figure</param>
    public SKImage Draw(string recipe, int width, int height, float headSize)
    {
        FigureModel model = art.Model(recipe);
        using FigurePainter painter = new(model);
        painter.SetPose(model.Clip("idle"), 0);
        using SKSurface surface = SKSurface.Create(new SKImageInfo(width, height));
        SKRect head = HeadOf(model, painter.Pose);
        float scale = headSize / MathF.Max(head.Width, head.Height);
        surface.Canvas.Translate(width / 2f, height / 2f);
        surface.Canvas.Scale(scale);
        surface.Canvas.Translate(-head.MidX, -head.MidY);
        surface.Canvas.Scale(1 / model.Scale);
        painter.Draw(surface.Canvas, model.Clip("idle"), 0);
        return surface.Snapshot();
    }

    /// <summary>What a portrait shows. People have heads of one size; for a beast it is everything that hangs on the head's bone.</summary>
    static SKRect HeadOf(FigureModel model, FigurePose pose)
    {
        int bone = model.Rig.BoneOf("head");
        if (bone >= 0 && model.Rig.BoneOf("hip") >= 0 && model.Rig.Unit == 1)
        {
            SKPoint middle = pose[bone].MapPoint(6, -44);
            return SKRect.Inflate(new SKRect(middle.X, middle.Y, middle.X, middle.Y), 64, 64);
        }
        SKRect box = model.Bounds(pose, bone);
        SKRect all = model.Bounds(pose);
        if (box.Width < all.Width * 0.4f && box.Height < all.Height * 0.4f) box = all;
        return SKRect.Inflate(box, box.Width * 0.06f, box.Height * 0.06f);
    }

    void Clear()
    {
        m_Begun.Clear();
        foreach (Key key in m_Ready.Keys)
            if (m_Ready.TryRemove(key, out SKImage? image)) image.Dispose();
    }
}
