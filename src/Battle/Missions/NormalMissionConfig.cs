/*
 * Fixes the difficulty for the modes derived from it and reads everything else from the mission's
 * record on each call. A mode can still override single answers, as the siege does with its number
 * of stages.
 */
namespace Tyrmoria.Battle;

/// <summary>Modes that borrow a campaign mission fight it at its normal difficulty.</summary>
public abstract class NormalMissionConfig(MissionData? mission) : MissionConfig
{
    /// <summary>
    /// Fails at construction, so the methods below need no null check.
    /// </summary>
    readonly MissionData m_Mission = mission ?? throw new ArgumentException("The record names no mission to fight");

    public override BattleBackgroundType FieldBackground() => m_Mission.Background;
    public override int MaxStages() => m_Mission.GetStagesAmount(MissionDifficulty.Normal);
    public override float StageTimeLimit(int stageNumber) => m_Mission.GetTimeLimit(MissionDifficulty.Normal);
    public override IReadOnlyList<ISquad>? GetEnemies(int stage) => Stage(m_Mission.GetSquadsForDifficulty(MissionDifficulty.Normal), stage);
}
