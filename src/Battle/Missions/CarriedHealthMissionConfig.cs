namespace Tyrmoria.Battle;

/// <summary>A guild mission as the client stores it. Its enemies keep the health that the last attempt has left them.</summary>
public interface ICarriedHealthMission
{
    MissionHp MissionHp { get; }

    /// <summary>Called when the battle has been decided: stores the health that the enemies have left.</summary>
    void Finish(Contexts contexts);
}

public interface IScoutMission : ICarriedHealthMission { ScoutMissionData? MissionData { get; } }

public interface IWorldBossMission : ICarriedHealthMission
{
    WorldBossMissionData? MissionData { get; }

    /// <summary>The names of other players who fight the boss at the same time. Their damage counts as well, but the battle doesn't know about it.</summary>
    IReadOnlyList<string> Fighters => [];
}

/// <summary>A battle against such enemies, from the stage that earlier attempts have reached.</summary>
public abstract class CarriedHealthMissionConfig(ICarriedHealthMission mission) : MissionConfig
{
    readonly int _startStage = mission.MissionHp.CurrentStageIndex + 1;

    public override int MaxStages() => mission.MissionHp.StagesCount;
    public override int StartStage() => _startStage;
    public IReadOnlyList<SquadHp>? GetEnemySquadsHp(int stage) => mission.MissionHp.GetStage(stage - 1)?.Squads;
    public void MoveToNextStage() => mission.MissionHp.MoveToNextStage();
    public void Finish(Contexts contexts) => mission.Finish(contexts);
}

public enum ScoutMissionMode { Mission, SharedMission }

public sealed class ScoutMissionConfig(IScoutMission info, ScoutMissionMode missionMode, int startPrice) : CarriedHealthMissionConfig(info)
{
    readonly ScoutMissionData _data = info.MissionData ?? throw new ArgumentException("The scout mission has no record");

    public IScoutMission Info => info;

    /// <summary>The player's own mission, or help for one that was shared.</summary>
    public ScoutMissionMode MissionMode => missionMode;

    /// <summary>Crystals paid for this attempt.</summary>
    public int StartPrice => startPrice;

    public override BattleMode Mode() => BattleMode.Scout;
    public override BattleBackgroundType FieldBackground() => _data.Background;
    public override float StageTimeLimit(int stageNumber) => _data.TimeLimit;
}

public sealed class WorldBossMissionConfig(IWorldBossMission info, int startPrice) : CarriedHealthMissionConfig(info)
{
    readonly WorldBossMissionData _data = info.MissionData ?? throw new ArgumentException("The boss mission has no record");

    public IWorldBossMission Info => info;

    /// <summary>Crystals paid for this attempt.</summary>
    public int StartPrice => startPrice;

    public override BattleMode Mode() => BattleMode.WorldBoss;
    public override BattleBackgroundType FieldBackground() => _data.Background;
    public override float StageTimeLimit(int stageNumber) => _data.TimeLimit;
}
