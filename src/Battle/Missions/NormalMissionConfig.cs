namespace Tyrmoria.Battle;

/// <summary>Modes that borrow a campaign mission fight it at its normal difficulty.</summary>
public abstract class NormalMissionConfig(MissionData? mission) : MissionConfig
{
    readonly MissionData _mission = mission ?? throw new ArgumentException("The record names no mission to fight");

    public override BattleBackgroundType FieldBackground() => _mission.Background;
    public override int MaxStages() => _mission.GetStagesAmount(MissionDifficulty.Normal);
    public override float StageTimeLimit(int stageNumber) => _mission.GetTimeLimit(MissionDifficulty.Normal);
    public override IReadOnlyList<ISquad>? GetEnemies(int stage) => Stage(_mission.GetSquadsForDifficulty(MissionDifficulty.Normal), stage);
}
