namespace Tyrmoria.Battle;

/// <summary>Describes a battle before it begins.</summary>
[Meta, Unique, ComponentName("MissionConfig")]
public interface IMissionConfig
{
    /// <summary>If true, nothing is reported to the server, and no result is shown.</summary>
    bool IsTestMode { get; set; }

    BattleMode Mode();

    /// <summary>The army of the player that fights.</summary>
    PlayerArmyType ArmyType();

    BattleBackgroundType FieldBackground();
    int MaxStages();

    /// <summary>Seconds; the same for every stage.</summary>
    float StageTimeLimit(int stageNumber);

    /// <summary>The enemies of a stage, counted from 1.</summary>
    IReadOnlyList<ISquad>? GetEnemies(int stage);

    int StartStage();

    /// <summary>Null if the battle needs no statistics.</summary>
    BattleStatistics? CreateStatistics();
}
