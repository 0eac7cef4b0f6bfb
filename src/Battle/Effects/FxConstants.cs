namespace Tyrmoria.Battle;

/// <summary>The effects that the battle's code itself names.</summary>
public static class FxConstants
{
    public const string HitId = Constants.FxHitId;
    public const string CounterAttack = "d791bd16-b9a0-4c5f-91cb-a2cba90bd816";
}
