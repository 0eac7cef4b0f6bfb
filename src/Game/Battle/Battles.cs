using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How every screen begins a battle.</summary>
static class Battles
{
    public static void Begin(IMissionConfig mission)
    {
        // Who puts his tank at the back for a great boss doesn't want him there in the next mission, nor does who lets some rest to spare a weaker friend.
        PlayerPrefKey? places = mission switch
        {
            WorldBossMissionConfig => PlayerPrefKey.boss_places,
            PvPMissionConfig { PvpBattleType: PvpBattleType.Friend } => PlayerPrefKey.practice_places,
            _ => null,
        };
        if (places is not null) PlayerProfile.Instance.GetArmy(mission.ArmyType())?.ChangeForOneFight(places);
        BattleControllerBehaviour.BattleToStart = mission;
        UIManager.Instance?.LoadScene(SceneNames.Battle);
    }
}
