namespace Tyrmoria.Battle;

/// <summary>Reads from the mission with which stage the battle begins and how long a stage may last.</summary>
public sealed class MissionInitializeSystem(Contexts contexts) : IInitializeSystem
{
    public void Initialize()
    {
        if (!contexts.meta.hasMissionConfig) return;
        IMissionConfig mission = contexts.meta.missionConfig.value;
        int start = mission.StartStage();
        contexts.meta.ReplaceStageTime(mission.StageTimeLimit(start));
        contexts.meta.ReplaceBackground(mission.FieldBackground());
        contexts.gameState.ReplaceStage(start, mission.MaxStages());
        contexts.gameState.ReplaceStageTime(mission.StageTimeLimit(start));
    }
}
