using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Fades out the last picture of a screen that has just been closed. The screen itself is destroyed at once.</summary>
sealed class Ghost : Canvas
{
    const float Seconds = 0.1f;

    readonly SKPicture m_Picture;

    Ghost(Canvas of, SKPicture picture) : base("ghost")
    {
        m_Picture = picture;
        SortingOrder = of.Order;
        TakesInput = false;
        Tweens.To(Seconds, static () => 1f, done => Alpha = done, 0).InRealTime().OwnedBy(this).OnEnd(Destroy);
    }

    public static void Of(Canvas screen)
    {
        if (!screen.ActiveInTree || screen.Size == Vector2.Zero) return;
        using SKPictureRecorder recorder = new();
        screen.DrawInTurn(recorder.BeginRecording(screen.Area), 1);
        _ = new Ghost(screen, recorder.EndRecording());
    }

    protected override void PaintSheet(SKCanvas canvas, float alpha)
    {
        canvas.SaveLayer(TintLayers.Paint(SKColors.White.Fade(alpha)));
        canvas.DrawPicture(m_Picture);
        canvas.Restore();
    }

    protected override void OnDestroyed()
    {
        m_Picture.Dispose();
        base.OnDestroyed();
    }
}
