/*
 * Hands the start and end of a Tower battle to TowerClimb, which makes the server requests; both
 * must get the same mission object, because the start stores in it the token that the end sends.
 */
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Fights in the Tower. Only after a victory the battle waits for the server's reply.</summary>
sealed class TowerKind : BattleKind
{
    public override void Start(BattleStart start)
    {
        TowerMissionConfig mission = (TowerMissionConfig)start.Contexts.meta.missionConfig.value;
        TowerClimb.Start(mission, start.UnitsCheck, start.Load, error => IsRefused(start, error));
    }

    public override void End(BattleEnd end)
    {
        TowerMissionConfig mission = (TowerMissionConfig)end.Contexts.meta.missionConfig.value;
        if (end.IsVictory)
        {
            // Store runs only after TowerClimb has booked the reward and completed the floor.
            TowerClimb.Win(mission, end.Store);
            return;
        }
        TowerClimb.Lose(mission);
        end.Store(null);
    }

    static bool IsRefused(BattleStart start, Error error)
    {
        if (error.m_ServerErrorCode == ErrorCode.FightOfPastSeason) return start.Refuse(Localization.Get("tower_season_end"));
        // False leaves every other error unhandled here.
        if (error.m_ServerErrorCode != ErrorCode.NoEnergyForFight) return false;
        // The refusal itself carries the energy, so the player's count is corrected before the
        // start is refused.
        PlayerProfile.Instance.Tower.SyncEnergy(error.m_RequestResponse!);
        return start.Refuse(Localization.Get("not_enough_tower_energy"));
    }
}
