using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>A rung of a dungeon, from the stage that the player has reached or from the save of an interrupted battle.</summary>
public sealed class DungeonMissionConfig : NormalMissionConfig
{
    int _startStage;

    public DungeonMissionConfig(DungeonMissionData data, int startStage) : base(data.GetMissionData())
    {
        Data = data;
        _startStage = startStage;
    }

    /// <summary>A save in which no hero can fight on is ignored: the battle begins anew.</summary>
    public DungeonMissionConfig(DungeonMissionData data, JsonObject? state) : this(data, 1)
    {
        IsInterrupted = true;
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

    /// <summary>Whether the server already knows the battle, even if it has to begin anew.</summary>
    public bool IsInterrupted { get; }

    /// <summary>The save from which the battle continues; null if it begins anew.</summary>
    public JsonObject? State { get; private set; }

    /// <summary>Whether the battle continues from its save. The save is ignored if the player no longer has any of its heroes.</summary>
    public bool TryResume(IGameService game)
    {
        if (State is null || DungeonSave.Squads(State).Any(squad => DungeonSave.CanFight(squad) && game.CreateSquadForDungeon(squad) is not null))
            return State is not null;
        Log.Warning($"The player has none of the heroes in the save of the dungeon battle '{Data.Id}'; it begins anew");
        State = null;
        _startStage = 1;
        return false;
    }

    public override BattleMode Mode() => BattleMode.Dungeon;
    public override int StartStage() => _startStage;

    public override BattleStatistics? CreateStatistics() =>
        State?["statistics"] is JsonObject saved ? BattleStatistics.Read(saved) ?? new BattleStatistics() : new BattleStatistics();
}
