/*
 * Answers from the mission's record for one difficulty, except for the enemies, whose stages are
 * prepared once at construction and then only looked up.
 */
namespace Tyrmoria.Battle;

/// <summary>A mission on the world map.</summary>
/// <param name="careless">by how many levels its enemies are lower than usual</param>
public sealed class CampaignMissionConfig(MissionData data, MissionDifficulty difficulty, int careless = 0) : MissionConfig
{
    /// <summary>
    /// At 0 the record's own array is used, so it must not be changed here. Otherwise a new array
    /// with new lists is built, in which a null stage stays null.
    /// </summary>
    readonly List<SquadData>?[] m_Stages = careless == 0 ? data.GetSquadsForDifficulty(difficulty)
        : Array.ConvertAll(data.GetSquadsForDifficulty(difficulty), stage => stage?.ConvertAll(squad => squad.Lower(careless)));

    public MissionData Data => data;
    public MissionDifficulty Difficulty => difficulty;
    public int Careless => careless;

    public override BattleMode Mode() => BattleMode.Campaign;
    public override BattleBackgroundType FieldBackground() => data.Background;
    public override int MaxStages() => data.GetStagesAmount(difficulty);
    public override float StageTimeLimit(int stageNumber) => data.GetTimeLimit(difficulty);
    public override IReadOnlyList<ISquad>? GetEnemies(int stage) => Stage(m_Stages, stage);
}
