using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>A rung of a dungeon, from the stage that the player has reached or from the save of an interrupted battle.</summary>
public sealed class DungeonMissionConfig : NormalMissionConfig
{
    readonly int _startStage;

    public DungeonMissionConfig(DungeonMissionData data, int startStage) : base(data.GetMissionData())
    {
        Data = data;
        _startStage = startStage;
    }

    /// <summary>A save in which nobody can fight on is no save: the battle begins anew.</summary>
    public DungeonMissionConfig(DungeonMissionData data, JsonObject? state) : this(data, 1)
    {
        if (state is null) return;
        if (!DungeonSave.IsUsable(state, MaxStages()))
        {
            Log.Warning($"The save of the dungeon battle '{data.Id}' can't be used; it begins anew");
            return;
        }
        State = state;
        _startStage = DungeonSave.Stage(state);
    }

    public DungeonMissionData Data { get; }

    /// <summary>The save that the battle goes on from; null when it begins anew.</summary>
    public JsonObject? State { get; }

    public override BattleMode Mode() => BattleMode.Dungeon;
    public override int StartStage() => _startStage;

    public override BattleStatistics? CreateStatistics() =>
        State?["statistics"] is JsonObject saved ? BattleStatistics.Read(saved) ?? new BattleStatistics() : new BattleStatistics();
}
