using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Starts a battle, from any screen.</summary>
static class Battles
{
    public static void Begin(IMissionConfig mission)
    {
        // Places that are chosen for a great boss, or for a practice with a weaker friend, hold for that fight only: the next mission needs the usual ones.
        PlayerArmyInfo? army = PlayerProfile.Instance.GetArmy(mission.ArmyType());
        if (mission is WorldBossMissionConfig { Info.MissionData: { } boss }) army?.ChangeForOneFight(PlayerPrefKey.boss_places, boss.Id);
        else if (mission is PvPMissionConfig { PvpBattleType: PvpBattleType.Friend }) army?.ChangeForOneFight(PlayerPrefKey.practice_places);
        BattleControllerBehaviour.BattleToStart = mission;
        UIManager.Instance?.LoadScene(SceneNames.Battle);
    }
}
