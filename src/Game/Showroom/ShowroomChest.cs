using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A chest by the road that wants to be pressed. Opened, it turns to dust, and another one stands there.</summary>
sealed class ShowroomChest : Behaviour, IPointerClickHandler
{
    const float Side = 92;

    readonly Sprite m_Chest, m_Glow;
    readonly Animator m_Animator;
    readonly SKImage m_Light = NewLight();
    bool m_IsBusy;

    public ShowroomChest(Node place)
    {
        m_Glow = new Sprite("glow", place) { Image = m_Light, Size = new Vector2(2.8f * Side), Position = new Vector2(0, -Side / 2) };
        m_Chest = new Sprite("chest", place) { Drawing = "i_chest", Size = new Vector2(Side), Pivot = new Vector2(0.5f, 0.95f) };
        m_Animator = place.Add(new Animator("chest"));
        m_Animator.SetBool("ready", true);
        place.Add(new BoxCollider { Area = new SKRect(-Side / 2, -Side, Side / 2, 0) });
    }

    static SKImage NewLight()
    {
        const int Radius = 64;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(2 * Radius, 2 * Radius));
        using SKShader shader = SKShader.CreateRadialGradient(new SKPoint(Radius, Radius), Radius,
            [new SKColor(0xff, 0xf0, 0xa0), new SKColor(0xff, 0xe2, 0x70, 0xb0), new SKColor(0xff, 0xd8, 0x50, 0)], SKShaderTileMode.Clamp);
        using SKPaint paint = new() { Shader = shader };
        surface.Canvas.DrawPaint(paint);
        return surface.Snapshot();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!m_IsBusy) StartRoutine(Open());
    }

    IEnumerator Open()
    {
        m_IsBusy = true;
        m_Animator.SetBool("ready", false);
        m_Animator.SetBool("open", true);
        yield return Wait.Seconds(0.9f);
        m_Chest.Drawing = "i_chest_open";
        EffectNode treasure = new("reward", Object) { Position = new Vector2(0, -Side / 2), EndsAlone = true };
        treasure.Play();
        yield return Wait.Until(() => m_Animator.HasEnded("open"));
        yield return m_Chest.DissolveTo(1, 0.9f).Ended;
        m_Chest.Drawing = "i_chest";
        m_Animator.SetBool("open", false);
        m_Animator.SetBool("ready", true);
        yield return m_Chest.DissolveTo(0, 0.4f).Ended;
        m_IsBusy = false;
    }

    protected override void OnDestroyed() => m_Light.Dispose();
}
