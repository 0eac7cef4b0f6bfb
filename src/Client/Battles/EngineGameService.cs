using Tyrmoria.Balance;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>What a battle needs of the player and his armies.</summary>
public class EngineGameService : IGameService
{
    /// <summary>In the first stage the fighters are let loose.</summary>
    public static event Action<Contexts>? OnBattleStarted;

    /// <summary>It is decided, and whoever fell lies still.</summary>
    public static event Action<Contexts>? OnBattleOver;

    /// <summary>Where in the army's order somebody has left while it was arranged, the last one on top.</summary>
    readonly Stack<int> m_Left = [];

    static PlayerProfile Player => PlayerProfile.Instance;

    public string GetPlayerName() => Player.PlayerName ?? "";

    /// <summary>Whoever comes for somebody who has left takes his place in the order, and with it his key in the fight. All others keep theirs.</summary>
    public void AddUnitToArmy(string id, int squadIndex, PlayerArmyType armyType)
    {
        if (Player.GetHero(id) is { } hero) Player.GetArmy(armyType)?.AddToArmy(hero, squadIndex, m_Left.TryPop(out int place) ? place : null);
    }

    public void ChangeUnitSquad(string id, int newSquadIndex, PlayerArmyType armyType) => Player.GetArmy(armyType)?.ChangeSquadIndex(id, newSquadIndex);
    public bool HasUnitInArmy(string id, PlayerArmyType armyType) => Player.IsHeroInArmy(armyType, id);
    public int CountUnitsInArmy(PlayerArmyType armyType) => Player.GetArmy(armyType)?.CountUnits() ?? 0;

    public bool RemoveUnitFromArmy(string id, PlayerArmyType armyType)
    {
        if (Player.GetArmy(armyType) is not { } army) return false;
        int place = army.m_Squads.FindIndex(squad => squad.m_Hero.m_DbId == id);
        if (place >= 0) m_Left.Push(place);
        return army.RemoveFromArmy(id);
    }

    public void ShowLocalizedNotification(string term) => Navigator.Tell(term);
    public JsonObject? LoadUnitAnimationsData(UnitData unitData) => ClipTimes.Load(unitData);

    /// <summary>Before the army is arranged there is nothing to go on with.</summary>
    public virtual void SaveGameState(Contexts contexts)
    {
        if (contexts is not { meta.missionConfig.value: DungeonMissionConfig mission, gameState.isBattleStarted: true }) return;
        DungeonsManager.SaveDungeonMission(DungeonSave.Write(contexts, DungeonsManager.Instance.m_ActiveBattleToken,
            LocalGameState.CurrentGameServerInfo?.m_Id), mission.Data.Id);
    }

    public ISquad? CreateSquadForDungeon(JsonObject squadInfo) =>
        Player.GetHero(squadInfo.GetString("heroDbId", null)) is { } hero ? new PlayerSquadInfo(hero, squadInfo.GetInt("fieldCell", 0)) : null;

    public void TutorialNotify(TutorialEvent evt) => TutorialManager.Instance.OnBattleEvent(evt);

    public void AnalyticsBattleStart(Contexts contexts) => OnBattleStarted.RaiseSafely(contexts);
    public void AnalyticsBattleOver(Contexts contexts) => OnBattleOver.RaiseSafely(contexts);
}
