using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>A server that does nothing, for fights whose result isn't booked.</summary>
public sealed class SilentServerService : IServerApiService
{
    public void SendEndBattleRequest(Contexts contexts) => contexts.gameState.ReplaceGameOverResult(null);
    public void LogTutorialLose(Contexts contexts) { }
}

/// <summary>Knows the animations of our figures, but no player.</summary>
public class SilentGameService : IGameService
{
    public virtual JsonObject? LoadUnitAnimationsData(UnitData unitData) => ClipTimes.Load(unitData);
    public virtual void SaveGameState(Contexts contexts) { }
    public virtual ISquad? CreateSquadForDungeon(JsonObject squadInfo) => null;
    public virtual string GetPlayerName() => "";
    public virtual void AddUnitToArmy(string id, int squadIndex, PlayerArmyType armyType) { }
    public virtual void ChangeUnitSquad(string id, int newSquadIndex, PlayerArmyType armyType) { }
    public virtual bool HasUnitInArmy(string id, PlayerArmyType armyType) => false;
    public virtual int CountUnitsInArmy(PlayerArmyType armyType) => 0;
    public virtual bool RemoveUnitFromArmy(string id, PlayerArmyType armyType) => false;
    public virtual void ShowLocalizedNotification(string term) { }
    public virtual void TutorialNotify(TutorialEvent evt) { }
    public virtual void AnalyticsBattleStart(Contexts contexts) { }
    public virtual void AnalyticsBattleOver(Contexts contexts) { }
}
