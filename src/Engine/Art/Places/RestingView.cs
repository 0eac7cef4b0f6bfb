using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A wide place has a dozen layers, each as large as the window. While the view is not panned, all still layers between two
/// moving ones become one bitmap of exactly what the window shows. The CPU then draws the castle in a fifth of the time.
/// </summary>
sealed class RestingView : IDisposable
{
    /// <summary>After this many frames without a change the view counts as resting.</summary>
    const int Rest = 12;

    readonly record struct View(PlacePictures Pictures, SKMatrix Matrix, Vector2 Pan, int Width, int Height);

    View m_View;
    int m_Frames;
    PlaceStep[]? m_Steps;
    SKImage? m_Vignette;

    public bool IsReady => m_Steps is not null;

    /// <summary>The steps as pixels of the window, or null while the view moves.</summary>
    public PlaceStep[]? Steps(PlacePictures pictures, SKCanvas canvas, Vector2 pan)
    {
        View view = new(pictures, canvas.TotalMatrix, pan, Screen.Width, Screen.Height);
        if (view != m_View)
        {
            Forget();
            m_View = view;
            m_Frames = 0;
        }
        else if (m_Steps is null && ++m_Frames == Rest) Begin(view);
        return m_Steps;
    }

    /// <summary>A method of its own: the closure of this lambda would be allocated in each call of <see cref="Steps"/>, which runs in each frame.</summary>
    void Begin(View view) => Task.Run(() => Compose(view));

    /// <summary>The dark corners, as large as the window.</summary>
    public SKImage? Vignette => m_Vignette;

    void Compose(View view)
    {
        // Light has to be blended with a picture below it, and only the first run of still layers has one: the sky.
        if (view.Pictures.Steps.SkipWhile(static step => step is StillStep).Any(static step => step is StillStep { Blend: not SKBlendMode.SrcOver })) return;
        (PlaceStep[] steps, SKImage? vignette) = view.Pictures.Use(() => (HiddenRows.Cut(Runs(view).ToArray(), 0, view.Width), Stretched(view))) ?? default;
        if (steps is null) return;
        FrameLoop.Post(() =>
        {
            if (view == m_View && m_Steps is null) (m_Steps, m_Vignette) = (steps, vignette);
            else Free(steps, vignette);
        });
    }

    static IEnumerable<PlaceStep> Runs(View view)
    {
        PlaceStep[] all = view.Pictures.Steps;
        for (int i = 0; i < all.Length;)
        {
            int end = i;
            while (end < all.Length && all[end] is StillStep) end++;
            if (end > i && Together(view, all.AsSpan(i, end - i)) is { } run) yield return run;
            if (end < all.Length) yield return all[end++];
            i = end;
        }
    }

    static StillStep? Together(View view, ReadOnlySpan<PlaceStep> steps)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(view.Width, view.Height));
        using SKPaint paint = new();
        foreach (StillStep step in steps)
        {
            surface.Canvas.SetMatrix(view.Matrix);
            surface.Canvas.Translate(-view.Pan.X * step.Depth, -view.Pan.Y * step.Depth);
            paint.BlendMode = step.Blend;
            PixelCopy.Draw(surface.Canvas, step.Picture.Image, step.Picture.Corner, step.Picture.Scale, paint);
        }
        (SKImage image, SKPointI corner) = FrameBaker.Cut(surface);
        return new StillStep(0, new PlacePicture(image, corner, 1), SKBlendMode.SrcOver);
    }

    static SKImage? Stretched(View view)
    {
        if (view.Pictures.Vignette is not { } vignette) return null;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(view.Width, view.Height));
        surface.Canvas.DrawImage(vignette, new SKRect(0, 0, view.Width, view.Height), new SKSamplingOptions(SKFilterMode.Linear));
        return surface.Snapshot();
    }

    void Forget()
    {
        Free(m_Steps, m_Vignette);
        (m_Steps, m_Vignette) = (null, null);
    }

    /// <summary>Only the bitmaps made here; those of moving things belong to the place.</summary>
    static void Free(PlaceStep[]? steps, SKImage? vignette)
    {
        foreach (PlaceStep step in steps ?? [])
            if (step is StillStep still) still.Picture.Image.Dispose();
        vignette?.Dispose();
    }

    public void Dispose()
    {
        Forget();
        m_View = default;
    }
}
