namespace Tyrmoria.Battle;

/// <summary>What most battles have in common: the player's first army, from the first stage on, with a statistics of its own.</summary>
public abstract class MissionConfig : IMissionConfig
{
    public bool IsTestMode { get; set; }

    public abstract BattleMode Mode();
    public abstract BattleBackgroundType FieldBackground();
    public abstract int MaxStages();
    public abstract float StageTimeLimit(int stageNumber);
    public virtual IReadOnlyList<ISquad>? GetEnemies(int stage) => null;
    public virtual PlayerArmyType ArmyType() => PlayerArmyType.Default;
    public virtual int StartStage() => 1;
    public virtual BattleStatistics? CreateStatistics() => new();

    /// <summary>The squads of a stage; none for a stage that the mission does not have.</summary>
    protected static IReadOnlyList<ISquad>? Stage(List<SquadData>?[] stages, int stage) =>
        (uint)(stage - 1) < (uint)stages.Length ? stages[stage - 1] : null;
}
