namespace Tyrmoria.Battle;

/// <summary>Effects that the rules ask for by themselves.</summary>
public static class FxConstants
{
    public const string HitId = "c662e64e-f21e-4f0d-ab97-b134bd73a8c5";
    public const string CounterAttack = "d791bd16-b9a0-4c5f-91cb-a2cba90bd816";
}
