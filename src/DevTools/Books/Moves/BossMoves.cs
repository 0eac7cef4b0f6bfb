using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Fights against the great bosses with a random outcome.</summary>
sealed class BossMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    [Often(4)]
    public bool FightGreatBoss(Random dice)
    {
        if (!Player.IsInGuild() || Player.GetArmy(PlayerArmyType.Default) is not { } army) return false;
        Session.Current.Wait(static done => GameRequest.GetWorldBossesList(checkGuild: false, reply =>
        {
            WorldBossesManager.Instance.UpdateBossMissionsInfo(reply);
            done();
        }, static _ => false));
        WorldBossMissionInfo[] open =
            [.. WorldBossesManager.Instance.Missions.Where(static mission => !mission.IsFinished() && Player.EnoughGems(mission.GetPrice()))];
        if (open.Length == 0) return false;
        WorldBossMissionInfo boss = open[dice.Next(open.Length)];
        int price = boss.GetPrice();
        army.Save();
        Session.Current.Wait(done => WorldBossKind.Begin(boss, price, CampaignBattles.UnitsCheck(army), () =>
        {
            // Some players give up a fight by closing the game. Only free fights are given up here: the next one returns a price, and this client doesn't know
            // of it.
            if (price == 0 && dice.Next(8) == 0)
            {
                done();
                return;
            }
            boss.MissionHp.Wound(boss.MissionHp.CalculateTotalMaxHp() * dice.NextSingle());
            WorldBossKind.Finish(boss, boss.MissionHp.GetMissionCompletionPercent() >= 100, _ => done(), static _ => false);
        }, static _ => false));
        return true;
    }
}
