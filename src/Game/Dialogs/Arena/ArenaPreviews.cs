/*
 * Registers sample views of the Arena's dialogs, in their usual and their rarer states. Each
 * Describe adds cases by name, and the action of a case first enters a sample world and then shows
 * the dialog. That order matters, because dialogs such as CastleDialog read the player and send
 * their requests while they open. Some cases also name a control to press.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class CastleDialogPreview : Preview
{
    /// <summary>Seconds until the chances against all opponents have been calculated.</summary>
    public const float Forecast = 6;

    static void Show(int rating = 1284, int opponents = 5, Action<JsonObject>? change = null)
    {
        SampleArena.Enter(rating, opponents, change);
        Dialog<CastleDialog>().Show();
    }

    protected override void Describe()
    {
        Add("usual", static () => Show(), Forecast);
        // The rating of -1 stands for a player without a league, for whom the dialog shows the
        // progress of qualifying instead of a rank. The change overwrites both ticket fields of
        // the sample, and an amount of 0 turns the counter red.
        Add("no league yet, no ticket",
            static () => Show(-1, 3, static told => (told["tickets"]!["amount"], told["tickets"]!["timestamp"]) = (0, "2026-05-14T18:00:00Z")), Forecast);
        Add("nothing yet", static () =>
        {
            // Has to be set before the dialog is shown, which asks for the season as it opens.
            SampleArena.Enter().IsSilent = true;
            Dialog<CastleDialog>().Show();
        }, 1.2f);
        Add("an opponent", static () => Show(), 1, press: "Opponents");
        Add("more tickets", static () => Show(), 1, press: "PvpTicketsAmountText");
    }
}

sealed class PvpOpponentInfoDialogPreview : Preview
{
    static void Show(int person, bool isFriend)
    {
        SampleArena.Enter();
        // The null is the battle id, as for a duel that is opened from a profile.
        Dialog<PvpOpponentInfoDialog>().Show(new PvpOpponentInfo(SampleArena.Person(person)), isFriend, null);
    }

    protected override void Describe()
    {
        Add("usual", static () => Show(3, isFriend: false), CastleDialogPreview.Forecast);
        Add("a friend", static () => Show(0, isFriend: true), CastleDialogPreview.Forecast);
    }
}

sealed class PvpOpponentHeroInfoDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        SampleArena.Enter();
        // The index counts from zero, so 1 shows the second hero of the army.
        Dialog<PvpOpponentHeroInfoDialog>().Show(1, [.. new PvpOpponentInfo(SampleArena.Person(2)).m_Squads.Select(static squad => squad.m_Hero)]);
    });
}

sealed class CastleHistoryDialogPreview : Preview
{
    static void Show()
    {
        SampleArena.Enter();
        Dialog<CastleHistoryDialog>().Show();
    }

    protected override void Describe()
    {
        Add("usual", Show);
        Add("a revenge", Show, press: "RevengeButton");
    }
}

sealed class CastleRewardsDialogPreview : Preview
{
    static void Show(int rating)
    {
        SampleArena.Enter(rating);
        Dialog<CastleRewardsDialog>().Show();
    }

    protected override void Describe()
    {
        Add("usual", static () => Show(1284));
        Add("no league yet", static () => Show(-1));
        Add("far up", static () => Show(2350));
    }
}

sealed class RatingDialogPreview : Preview
{
    static void Show(RatingDialog.TabType tab, params (string, Func<JsonObject, JsonObject?>)[] answers)
    {
        SampleArena.Enter(answers: answers);
        Dialog<RatingDialog>().Show(tab);
    }

    protected override void Describe()
    {
        Add("arena", static () => Show(RatingDialog.TabType.PvP));
        Add("renown", static () => Show(RatingDialog.TabType.Xp));
        Add("no boss chosen", static () => Show(RatingDialog.TabType.Boss));
        Add("a boss that nobody has beaten", static () =>
        {
            // Replaces the answer to this one request with a list of 0 leaders. The boss is chosen
            // only after the dialog is shown, since the tab opens without one.
            Show(RatingDialog.TabType.Boss, ("GUILDS.BOSS.RATINGS.GLOBAL", static _ => SampleBosses.Leaders(0)));
            Dialog<RatingDialog>().OnBossChoose("great_mould");
        });
        Add("guilds", static () => { Show(RatingDialog.TabType.Boss); Dialog<RatingDialog>().OnBossChoose("great_mould"); });
    }
}

sealed class ProfileCardDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () =>
        {
            SampleArena.Enter();
            Dialog<ProfileCardDialog>().Show("person-1");
        });
        Add("a friend", static () =>
        {
            // The id is the same as in the case above. The dialog loads the person by id, so the
            // sample world decides who is shown.
            SampleFriends.Enter();
            Dialog<ProfileCardDialog>().Show("person-1");
        });
    }
}
