using System.Numerics;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Who speaks, or has spoken, on one side of the story: the hero himself, as far as he stands above the text.</summary>
public sealed class StoryPortrait : BehaviourOn<Box>
{
    const float Zoom = 3.1f, SmallerInTheShade = 0.92f;
    const byte Shade = 128;

    /// <summary>Below the frame everything is hidden by the text.</summary>
    sealed class Window(Box home) : Node("window", home)
    {
        protected override void DrawChildren(SKCanvas canvas, float alpha)
        {
            canvas.ClipRect(SKRect.Inflate(home.Area, home.Size.X, 0) with { Top = -home.Size.Y });
            base.DrawChildren(canvas, alpha);
        }
    }

    Window? m_Window;
    FigureNode? m_Portrait;
    int m_Side;
    float m_Light = 1;

    /// <summary>Who is there, or none.</summary>
    public string? UnitId { get; private set; }

    public bool IsStay { get; private set; }
    public bool IsActive { get; private set; }

    /// <param name="side">-1 left, 1 right</param>
    public void Clear(int side)
    {
        m_Side = side;
        UnitId = null;
        m_Portrait?.DestroyNow();
        m_Portrait = null;
    }

    public Tween Appear(string? unitId, bool stays, float seconds)
    {
        Clear(m_Side);
        (UnitId, IsStay, IsActive) = (unitId, stays, true);
        if (UnitsDataStorage.Instance.GetById(unitId) is { } unit)
        {
            m_Portrait = new FigureNode(ArtLibrary.Shared.NewFigure(Assets.Addresses.NameOf(unit.GetTemplateAssetPath())), m_Window ??= new Window(Home))
            {
                RealTime = true, HasShadow = false, Detail = FigureDetail.Shapes, Position = new Vector2(Home.Size.X / 2, Home.Size.Y + 72 * Zoom),
            };
            m_Portrait.Figure.Mirrored = m_Side > 0;
            m_Portrait.Figure.Play("idle", loop: true);
        }
        SetLight(1);
        Home.Offset = OffScreen;
        return Move(default, seconds, Ease.OutQuad);
    }

    public Tween Disappear(float seconds)
    {
        UnitId = null;
        return Move(OffScreen, seconds, Ease.InQuad);
    }

    /// <summary>Whoever only listens stands in the shade.</summary>
    public Tween Light(bool isActive, float seconds)
    {
        IsActive = isActive;
        return Tweens.To(seconds, () => m_Light, SetLight, isActive ? 1 : 0);
    }

    void SetLight(float light)
    {
        m_Light = light;
        if (m_Portrait is null) return;
        byte level = (byte)float.Lerp(Shade, 255, light);
        m_Portrait.Figure.Tint = new SKColor(level, level, level);
        m_Portrait.Scale = new Vector2(Zoom * float.Lerp(SmallerInTheShade, 1, light));
    }

    Vector2 OffScreen => new(m_Side * (Interface.Size.X / 2 + Home.Size.X), 0);

    Tween Move(Vector2 to, float seconds, Ease ease) => Tweens.To(seconds, () => Home.Offset, value => Home.Offset = value, to).WithEase(ease);
}
