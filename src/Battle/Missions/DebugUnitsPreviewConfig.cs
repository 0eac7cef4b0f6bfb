namespace Tyrmoria.Battle;

/// <summary>An empty field without a time limit, to look at units.</summary>
public sealed class DebugUnitsPreviewConfig : MissionConfig
{
    public override BattleMode Mode() => BattleMode.DebugUnitsPreview;
    public override BattleBackgroundType FieldBackground() => BattleBackgroundType.Default;
    public override int MaxStages() => 1;
    public override float StageTimeLimit(int stageNumber) => float.MaxValue;
}
