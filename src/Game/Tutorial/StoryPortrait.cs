using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The unit that speaks, or has spoken, on one side of a story dialogue. Only the part above the text is visible.</summary>
public sealed class StoryPortrait : BehaviourOn<Bust>
{
    const byte Dimmed = 128;
    const float StepBack = 22;

    float m_Light = 1;

    /// <summary>The unit that is shown, or null.</summary>
    public string? UnitId { get; private set; }

    /// <summary>The unit stays when the next one speaks. Each of its lines sets this again.</summary>
    public bool IsStay { get; set; }

    public bool IsActive { get; private set; }

    public void Clear() => UnitId = Home.Figure = null;

    public Tween Appear(string? unitId, float seconds)
    {
        (UnitId, IsActive) = (unitId, true);
        Home.Figure = UnitsDataStorage.Instance.GetById(unitId) is { } unit ? Assets.Addresses.NameOf(unit.GetTemplateAssetPath()) : null;
        SetLight(1);
        Home.Offset = OffScreen;
        return Move(default, seconds, Ease.OutQuad);
    }

    public Tween Disappear(float seconds)
    {
        UnitId = null;
        return Move(OffScreen, seconds, Ease.InQuad);
    }

    /// <summary>A unit that only listens becomes darker and steps back.</summary>
    public Tween Light(bool isActive, float seconds)
    {
        IsActive = isActive;
        return Tweens.To(seconds, () => m_Light, SetLight, isActive ? 1 : 0);
    }

    void SetLight(float light)
    {
        m_Light = light;
        byte level = (byte)float.Lerp(Dimmed, 255, light);
        Home.Shade = new SKColor(level, level, level);
        Home.Offset = new Vector2(0, MathF.Round(StepBack * (1 - light)));
    }

    Vector2 OffScreen => new((Home.Mirrored ? 1 : -1) * (Interface.Size.X / 2 + Home.Size.X), 0);

    Tween Move(Vector2 to, float seconds, Ease ease) => Tweens.To(seconds, () => Home.Offset, value => Home.Offset = value, to).WithEase(ease);
}
