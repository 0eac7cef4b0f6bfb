namespace Tyrmoria.Battle;

public static partial class UnitLogic
{
    /// <summary>How fast a clip has to run so that the whole attack takes the unit's attack time.</summary>
    public static float CalculateAttackTimeScale(float attackDuration, float attackSpeed) =>
        attackDuration / (attackSpeed > 0 ? attackSpeed : BattleConstants.LeastAttackTime);
}
