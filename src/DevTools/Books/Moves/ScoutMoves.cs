using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Fights against the enemies whom the player's scouts or guild have found, with a random outcome.</summary>
sealed class ScoutMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static ScoutManager Scouts => ScoutManager.Instance;

    [Often(4)]
    public bool FightFind(Random dice)
    {
        if (!Player.IsInGuild()) return false;
        // The finds are requested anew, as by the map of a player who comes back, because some are beaten or gone.
        Scouts.Reset();
        Session.Current.Wait(static done => Scouts.TryUpdateMissions(done, static reason => throw reason));
        ScoutMissionInfo[] open = [.. Scouts.ScoutMissions.Where(static find => find.IsAvailable() && Player.EnoughGems(PriceOf(find)))];
        if (open.Length == 0) return false;
        ScoutMissionInfo chosen = open[dice.Next(open.Length)];
        return Fight(chosen, ScoutMissionMode.Mission, PriceOf(chosen), dice);
    }

    [Often(3)]
    public bool HelpGuild(Random dice)
    {
        if (!Player.IsInGuild()) return false;
        Session.Current.Wait(static done => Scouts.UpdateSharedMissionsList(done));
        int price = Player.GetScoutHelpAttemptsLeft() > 0 ? 0 : Player.GetScoutHelpPrice();
        ScoutMissionInfo? find = Scouts.ScoutSharedMissions.Select(static shared => shared.MissionInfo).FirstOrDefault(static find => find.IsAvailable());
        return find is not null && Player.EnoughGems(price) && Fight(find, ScoutMissionMode.SharedMission, price, dice);
    }

    static int PriceOf(ScoutMissionInfo find) => find.GetScoutFreeAttemptsLeft() > 0 ? 0 : find.GetScoutAttemptPrice();

    static bool Fight(ScoutMissionInfo find, ScoutMissionMode mode, int price, Random dice)
    {
        if (Player.GetArmy(PlayerArmyType.Default) is not { } army) return false;
        army.Save();
        Session.Current.Wait(done => ScoutKind.Begin(find, mode, price, CampaignBattles.UnitsCheck(army), () =>
        {
            // Some players give up a fight by closing the game. Only free fights of their own are given up here: the next fight returns a price or a help, and
            // this client doesn't know of it.
            if (price == 0 && mode == ScoutMissionMode.Mission && dice.Next(8) == 0)
            {
                done();
                return;
            }
            find.MissionHp.Wound(find.MissionHp.CalculateTotalMaxHp() * dice.NextSingle() * 1.5f);
            ScoutKind.Finish(find, find.MissionHp.GetMissionCompletionPercent() >= 100, 1, _ => done(), static _ => false);
        }, error =>
        {
            // Neighbours may have beaten the enemies first.
            done();
            return error.m_ServerErrorCode == ErrorCode.FindBeaten || ScoutKind.IsGone(error);
        }));
        return true;
    }
}
