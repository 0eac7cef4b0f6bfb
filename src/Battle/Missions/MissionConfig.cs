namespace Tyrmoria.Battle;

/// <summary>What most battles have in common: they are fought by the player's first army, begin with the first stage and have their own statistics.</summary>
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

    /// <summary>The squads of a stage; null for a stage that the mission doesn't have.</summary>
    protected static IReadOnlyList<ISquad>? Stage(List<SquadData>?[] stages, int stage) =>
        (uint)(stage - 1) < (uint)stages.Length ? stages[stage - 1] : null;
}
