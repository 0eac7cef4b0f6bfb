namespace Tyrmoria.Battle;

/// <summary>No fight: the player arranges the army that defends against others.</summary>
public sealed class DefenseTacticsMissionConfig : MissionConfig
{
    public override BattleMode Mode() => BattleMode.DefenseTactics;
    public override PlayerArmyType ArmyType() => PlayerArmyType.Defense;
    public override BattleBackgroundType FieldBackground() => BattleBackgroundType.Default;
    public override int MaxStages() => 1;
    public override float StageTimeLimit(int stageNumber) => 100;
    public override BattleStatistics? CreateStatistics() => null;
}
