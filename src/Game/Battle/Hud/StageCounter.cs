using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Which stage this is: large in the middle of the field, then small in the lower left corner for as long as it lasts.</summary>
sealed class StageCounter : Behaviour
{
    const float Large = 1.3f, Small = 0.55f;
    const float ShrinkSeconds = 1 / 3f, StaySeconds = 2 / 3f, FlySeconds = 0.5f;

    const float BandHalfWidth = 560, BandHeight = 92;

    static readonly SKColor s_Dark = new(0x1e, 0x16, 0x44, 190), s_Gold = Theme.Colour("gold");

    /// <summary>Behind the word, so that it stands out on every field.</summary>
    static readonly SKPaint s_Band = new()
    {
        Shader = SKShader.CreateLinearGradient(new SKPoint(-BandHalfWidth, 0), new SKPoint(BandHalfWidth, 0),
            [s_Dark.WithAlpha(0), s_Dark, s_Dark, s_Dark.WithAlpha(0)], [0, 0.3f, 0.7f, 1], SKShaderTileMode.Clamp),
    };

    static readonly SKPaint s_Edge = new()
    {
        Shader = SKShader.CreateLinearGradient(new SKPoint(-BandHalfWidth, 0), new SKPoint(BandHalfWidth, 0),
            [s_Gold.WithAlpha(0), s_Gold, s_Gold.WithAlpha(0)], SKShaderTileMode.Clamp),
    };

    [FromLayout] Label m_Text = null!;

    Drawn m_Band = null!;
    Sequence? m_Motion;
    float m_Scale, m_Way;

    Widget Whole => (Widget)Object;

    protected override void OnCreated() => m_Band = new Drawn(Object, PaintBand) { SiblingIndex = 0 };

    public void Hide()
    {
        m_Motion?.Kill();
        Object.SetActive(false);
    }

    /// <param name="wait">seconds until the field can be seen</param>
    public void Play(string text, float wait)
    {
        Hide();
        m_Text.Text = text;
        m_Scale = Large;
        m_Way = 0;
        m_Motion = new Sequence()
            .AppendInterval(wait)
            .AppendCallback(Appear)
            .Append(Tweens.To(ShrinkSeconds, () => m_Scale, value => m_Scale = value, 1))
            .AppendInterval(StaySeconds)
            .Append(Tweens.To(FlySeconds, () => m_Scale, value => m_Scale = value, Small).WithEase(Ease.InOutQuint))
            .Join(Tweens.To(FlySeconds, () => m_Way, value => m_Way = value, 1).WithEase(Ease.InOutQuint))
            .OwnedBy(Object);
    }

    void Appear()
    {
        Object.SetActive(true);
        LateUpdate();
        SoundController.Instance?.PlaySound("Sounds/VFxSounds/sfx_stage");
    }

    /// <summary>Reckoned in every frame, because the corner moves with the window.</summary>
    protected override void LateUpdate()
    {
        SKRect room = ((Box)Object.Parent!).Inside;
        Whole.Scale = new Vector2(m_Scale);
        Whole.Offset = m_Way * new Vector2(Whole.Size.X * Small - room.Width, room.Height - Whole.Size.Y * Small) / 2;
        m_Band.Alpha = Math.Clamp(1 - m_Way * 3, 0, 1);
    }

    void PaintBand(SKCanvas canvas, SKRect area, float alpha)
    {
        s_Band.Color = s_Edge.Color = SKColors.White.WithAlpha((byte)(255 * alpha));
        canvas.Translate(area.MidX, area.MidY);
        canvas.DrawRect(-BandHalfWidth, -BandHeight / 2, 2 * BandHalfWidth, BandHeight, s_Band);
        canvas.DrawRect(-BandHalfWidth, -BandHeight / 2, 2 * BandHalfWidth, 2, s_Edge);
        canvas.DrawRect(-BandHalfWidth, BandHeight / 2 - 2, 2 * BandHalfWidth, 2, s_Edge);
    }
}
