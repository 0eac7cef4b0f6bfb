using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

public enum TutorialEvent { StageStarted, UnitFullMana, BattleOver }

/// <summary>The rest of the game: the player's army, notices, the tutorial, analytics.</summary>
public interface IGameService
{
    /// <summary>Saves a dungeon battle so that it can continue after an interruption.</summary>
    void SaveGameState(Contexts contexts);

    /// <summary>The player's hero in one entry of such a save; null when the player has no such hero.</summary>
    ISquad? CreateSquadForDungeon(JsonObject squadInfo);

    string GetPlayerName();
    void AddUnitToArmy(string id, int squadIndex, PlayerArmyType armyType);
    void ChangeUnitSquad(string id, int newSquadIndex, PlayerArmyType armyType);
    bool HasUnitInArmy(string id, PlayerArmyType armyType);
    int CountUnitsInArmy(PlayerArmyType armyType);
    bool RemoveUnitFromArmy(string id, PlayerArmyType armyType);
    void ShowLocalizedNotification(string term);

    /// <summary>The times of the unit's clips; null when it has none.</summary>
    JsonObject? LoadUnitAnimationsData(UnitData unitData);

    void TutorialNotify(TutorialEvent evt);
    void AnalyticsBattleStart(Contexts contexts);
    void AnalyticsBattleOver(Contexts contexts);
}
