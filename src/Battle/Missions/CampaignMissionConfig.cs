namespace Tyrmoria.Battle;

/// <summary>A mission on the world map.</summary>
public sealed class CampaignMissionConfig(MissionData data, MissionDifficulty difficulty) : MissionConfig
{
    public MissionData Data => data;
    public MissionDifficulty Difficulty => difficulty;

    public override BattleMode Mode() => BattleMode.Campaign;
    public override BattleBackgroundType FieldBackground() => data.Background;
    public override int MaxStages() => data.GetStagesAmount(difficulty);
    public override float StageTimeLimit(int stageNumber) => data.GetTimeLimit(difficulty);
    public override IReadOnlyList<ISquad>? GetEnemies(int stage) => Stage(data.GetSquadsForDifficulty(difficulty), stage);
}
