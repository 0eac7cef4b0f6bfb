using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How a unit moves.</summary>
sealed partial class UnitViewController
{
    const string Step = "step", LightSwing = "swing_light", HeavySwing = "swing_heavy";
    const string PlaceFx = "place_fx", DeathDust = "death_dust", DeathDustFx = "2fb9b717-77ee-41c1-b70e-bc2395860090";

    public void PlayAnimation(string name)
    {
        switch (name)
        {
            case UnitAnimationName.Idle or UnitAnimationName.Idle1:
                if (!IsPlaying(UnitAnimationName.Idle) && !IsPlaying(UnitAnimationName.Idle1)) PlayIdle();
                break;
            case UnitAnimationName.Walking:
                if (!IsPlaying(name)) Figure.Play(name, loop: true);
                break;
            case UnitAnimationName.Resurrect:
                Figure.PlayBackwards(UnitAnimationName.Death);
                break;
            case UnitAnimationName.Victory:
                PlayOutOfStep(name);
                break;
            default:
                Figure.Play(name, loop: false);
                break;
        }
    }

    bool IsPlaying(string name) => Figure.Current is { } current && current.Name == name;

    /// <summary>Who knows two ways to wait chooses anew each time.</summary>
    void PlayIdle()
    {
        if (!Unit.HasAnimationClip(UnitAnimationName.Idle1))
        {
            PlayOutOfStep(UnitAnimationName.Idle);
            return;
        }
        Figure.Play(Random.Shared.NextSingle() > 0.5f ? UnitAnimationName.Idle1 : UnitAnimationName.Idle).Completed += entry =>
        {
            if (Figure.Current == entry) PlayIdle();
        };
    }

    /// <summary>Not everybody breathes or jumps for joy in the same moment.</summary>
    void PlayOutOfStep(string name)
    {
        ClipEntry entry = Figure.Play(name, loop: true);
        entry.Time = Unit.id.Value * 0.37f % 1 * entry.Length;
    }

    public void SetAnimationTimeScale(float value)
    {
        if (Figure.Current is not { } entry) return;
        entry.TimeScale = value;
        OnAnimationTimeScaleChanged?.Invoke(entry.Name, value);
    }

    string Swing => Unit.unitInfo.Data.AttackMeleeSound is { } blow && blow.EndsWith("_heavy", StringComparison.Ordinal) ? HeavySwing : LightSwing;

    void OnAnimationEvent(ClipEntry entry, ClipEvent moment)
    {
        if (moment.Name == PlaceFx) FxLogic.PlaySimpleFx(Contexts, Unit, moment.Text);
        // Who gets up raises no dust.
        else if (moment.Name == DeathDust && entry.TimeScale > 0) FxLogic.PlaySimpleFx(Contexts, Unit, DeathDustFx);
        else if (moment.Name == Step && MathF.Abs(Place.X) < BattleConstants.FieldHalfWidth) PlaySound(Step);
        // A clip names both moments, since a heavy weapon is on its way for longer.
        else if (moment.Name == Swing) PlaySound(Swing);
    }
}
