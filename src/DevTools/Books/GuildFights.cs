using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>The simulated player's fights with the guild: all free attempts against the great bosses and against what the scouts have found.</summary>
sealed class GuildFights(Func<IMissionConfig, Outcome> fight)
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static PlayerArmyInfo Army => Player.GetArmy(PlayerArmyType.Default)!;

    /// <summary>True if there was anything to fight.</summary>
    public bool Visit()
    {
        if (!Player.IsInGuild()) return false;
        bool isDone = false;
        while (Ledger.Enter("great bosses", FightBoss) || Ledger.Enter("scouts", FollowScouts)) isDone = true;
        return isDone;
    }

    bool FightBoss()
    {
        Session.Current.Wait(static done => GameRequest.GetWorldBossesList(checkGuild: false, reply =>
        {
            WorldBossesManager.Instance.UpdateBossMissionsInfo(reply);
            done();
        }, static _ => false));
        if (WorldBossesManager.Instance.Missions.FirstOrDefault(static boss => !boss.IsFinished() && boss.GetFreeAttemptsLeft() > 0) is not { } boss
            || !IsBegun((started, failed) => WorldBossKind.Begin(boss, 0, CampaignBattles.UnitsCheck(Army), started, failed))) return false;
        bool isWon = fight(new WorldBossMissionConfig(boss, 0)).IsWon;
        Session.Current.Wait(done => WorldBossKind.Finish(boss, isWon, _ => done(), static _ => false));
        return true;
    }

    bool FollowScouts()
    {
        ScoutManager.Instance.Reset();
        Session.Current.Wait(static done => ScoutManager.Instance.TryUpdateMissions(done, static reason => throw reason));
        if (ScoutManager.Instance.ScoutMissions.FirstOrDefault(static find => find.IsAvailable() && find.GetScoutFreeAttemptsLeft() > 0) is not { } find
            || !IsBegun((started, failed) => ScoutKind.Begin(find, ScoutMissionMode.Mission, 0, CampaignBattles.UnitsCheck(Army), started, failed)))
            return false;
        Outcome outcome = fight(new ScoutMissionConfig(find, ScoutMissionMode.Mission, 0));
        Session.Current.Wait(done => ScoutKind.Finish(find, outcome.IsWon, outcome.Stages, _ => done(), static _ => false));
        return true;
    }

    /// <summary>False if the fight can't begin, for example because another member of the guild is fighting there.</summary>
    static bool IsBegun(Action<Action, NetworkRequest.ErrorHandler> begin)
    {
        bool isBegun = false;
        Session.Current.Wait(done => begin(() =>
        {
            isBegun = true;
            done();
        }, _ =>
        {
            done();
            return true;
        }));
        return isBegun;
    }
}
