namespace Tyrmoria.Battle;

/// <summary>The fixed numbers of a battle. What a designer may change stands in the balance.</summary>
public static class BattleConstants
{
    // The field lies around the origin.
    public const float FieldWidth = 18;
    public const float FieldHeight = 8;
    public const float FieldHalfWidth = FieldWidth / 2;
    public const float FieldHalfHeight = FieldHeight / 2;

    public const int MaxMana = 1000;
    public const int ManaForDamageApply = 150;
    public const int ManaForDamageReceive = 100;
    public const int ManaForCritReceive = 150;
    public const int ManaForKill = 150;

    public const float RangedAttackFactor = 0.8f;
    public const float RangedMeleeAttackFactor = 0.25f;

    /// <summary>Seconds after which a unit that found no target looks again.</summary>
    public const float IdleFindTargetDelay = 0.1f;

    /// <summary>The attack time of a unit whose own one has fallen to 0 or below.</summary>
    public const float LeastAttackTime = 0.25f;

    public const string SoundCrit = "0f8ff1b3-0078-4bc4-9693-7f5688b97577";
}
