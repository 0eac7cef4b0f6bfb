using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The opening animation of a screen: its moving part fades in while it rises, slides or grows. It takes input from its first frame.</summary>
sealed class Opening(Widget part, float seconds, Vector2 from, float scale = 1) : Behaviour
{
    Tween? m_Way;

    protected override void OnEnabled()
    {
        m_Way?.Kill();
        Show(0);
        m_Way = Tweens.To(seconds, static () => 0, Show, 1).InRealTime().OwnedBy(part).WithEase(Ease.OutCubic);
    }

    void Show(float done)
    {
        part.Offset = from * (1 - done);
        part.Scale = new Vector2(scale + (1 - scale) * (scale < 1 ? Ease.OutBack.At(done) : done));
        part.Tint = SKColors.White.Fade(done);
    }
}
