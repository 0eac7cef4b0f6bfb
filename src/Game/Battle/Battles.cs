using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How every screen begins a battle.</summary>
static class Battles
{
    public static void Begin(IMissionConfig mission)
    {
        // Who puts his tank at the back for a great boss doesn't want him there in the next mission, nor does who lets some rest to spare a weaker friend.
        PlayerArmyInfo? army = PlayerProfile.Instance.GetArmy(mission.ArmyType());
        if (mission is WorldBossMissionConfig { Info.MissionData: { } boss }) army?.ChangeForOneFight(PlayerPrefKey.boss_places, boss.Id);
        else if (mission is PvPMissionConfig { PvpBattleType: PvpBattleType.Friend }) army?.ChangeForOneFight(PlayerPrefKey.practice_places);
        BattleControllerBehaviour.BattleToStart = mission;
        UIManager.Instance?.LoadScene(SceneNames.Battle);
    }
}
