namespace Tyrmoria.Battle;

/// <summary>The clips that the battle plays on units. A unit need not have all of them.</summary>
public static class UnitAnimationName
{
    public const string Idle = "idle";
    public const string Idle1 = "idle1";
    public const string Walking = "walking";
    public const string AttackMelee = "attack_melee";
    public const string AttackMelee1 = "attack_melee1";
    public const string AttackRange = "attack_range";
    public const string CastUltimate = "cast_ultimate";
    public const string Victory = "victory";
    public const string Death = "death";
    public const string Summon = "summon";
    public const string Resurrect = "resurrect";
}
