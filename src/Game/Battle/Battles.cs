using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How every screen begins a battle.</summary>
static class Battles
{
    public static void Begin(IMissionConfig mission)
    {
        // Who puts his tank at the back for a great boss doesn't want him there in the next mission.
        if (mission is WorldBossMissionConfig) PlayerProfile.Instance.GetArmy(mission.ArmyType())?.ChangeForOneFight(PlayerPrefKey.boss_places);
        BattleControllerBehaviour.BattleToStart = mission;
        UIManager.Instance?.LoadScene(SceneNames.Battle);
    }
}
