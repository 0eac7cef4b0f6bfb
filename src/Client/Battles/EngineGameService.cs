using Tyrmoria.Balance;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>What a battle needs to know of the player and their armies.</summary>
public class EngineGameService : IGameService
{
    /// <summary>Raised when the fight begins in the first stage.</summary>
    public static event Action<Contexts>? OnBattleStarted;

    /// <summary>Raised when the fight is decided and the fallen lie still.</summary>
    public static event Action<Contexts>? OnBattleOver;

    /// <summary>The indices in the army's order that heroes have left while the army is being arranged, the last one on top.</summary>
    readonly Stack<int> m_Left = [];

    static PlayerProfile Player => PlayerProfile.Instance;

    public string GetPlayerName() => Player.PlayerName ?? "";

    /// <summary>A hero who joins after another one has left takes his index in the order, and with it his key in the fight. All others keep theirs.</summary>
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

    /// <summary>Before the battle begins there is nothing to resume.</summary>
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
