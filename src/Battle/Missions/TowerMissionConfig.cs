namespace Tyrmoria.Battle;

/// <summary>One floor of the tower.</summary>
public sealed class TowerMissionConfig(TowerStageData stageData) : NormalMissionConfig(stageData.StageMissionData)
{
    public TowerStageData Data => stageData;

    /// <summary>The token that identifies the started battle to the server.</summary>
    public string? Token { get; set; }

    public override BattleMode Mode() => BattleMode.Tower;
}
