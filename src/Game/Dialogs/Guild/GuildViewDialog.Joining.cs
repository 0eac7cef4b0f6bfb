/*
 * Takes the player into the shown guild, by joining or by an application, and out of the own one.
 * OnJoinGuildClick chooses between Join and Knock. In both, a callback value other than null is a
 * time that the player still has to wait. After joining, ComeIn opens the guild's page with a
 * greeting.
 */
namespace Tyrmoria.Game;

/// <summary>The part for joining and leaving a guild.</summary>
public sealed partial class GuildViewDialog
{
    void OnJoinGuildClick()
    {
        // The first obstacle decides the notice: at level 24, a guild from level 25 only brings up
        // a toast. For a private guild that passes the other checks, the click does nothing.
        if (m_Info is not { } guild) return;
        if (Player.IsInGuild()) Navigator.Tell("guild_already_in_guild_hint", GoToOwnGuild);
        else if (Player.Level < guild.RequiredLevel) Navigator.Current.Toast(Localization.Format("guild_required_level_hint", guild.RequiredLevel));
        else if (!Player.IsGuildAvailable()) TellWhatOpensGuilds();
        else if (!IsAsked(guild)) Join(guild);
        else if (guild.Privacy != GuildPrivacyType.Private) Knock(guild);
    }

    void GoToOwnGuild()
    {
        Hide();
        ShowPlayerGuild();
    }

    void ComeIn()
    {
        // The greeting comes second, because opening the page takes an earlier one away.
        GoToOwnGuild();
        Greet();
    }

    /// <summary>
    /// Greets a new member. Otherwise the page would look as before, except for one button. The greeting
    /// stands in place of the guild's chest, which the member knows already, until the page is opened again.
    /// </summary>
    void Greet()
    {
        m_GreetingTitle.Text = Localization.Format("mail_guild_entry_accept", Player.GuildName);
        m_Greeting.SetActive(true);
    }

    void Join(GuildInfo guild)
    {
        Waiting.Hold();
        GuildManager.Instance.Join(guild, wait =>
        {
            Waiting.End();
            if (wait is { } left)
            {
                TellWait(UIHelper.TimeLeft(left));
                return;
            }
            UIManager.Instance?.HideDialog(typeof(GuildChooseDialog));
            // On the map, the page opens only after the bosses have been loaded. If that request
            // fails, ComeIn isn't called.
            if (Scenes.ActiveName == SceneNames.Map) MeetBosses(ComeIn);
            else ComeIn();
        }, error => error.m_ServerErrorCode == ErrorCode.GuestHasToWait ? TellPause(error)
            : Refusals((ErrorCode.GuildFull, "guild_full_error", Hide), (ErrorCode.GuildPrivate, "guild_private_error", Hide),
                (ErrorCode.NoSuchGuild, "guild_closed", Hide))(error));
    }

    /// <summary>Loads the world bosses for the map again, because the damage that they have taken depends on the player's guild.</summary>
    void MeetBosses(Action next)
    {
        // Join has already ended its own waiting, so this request needs another.
        Waiting.Hold();
        GameRequest.GetWorldBossesList(checkGuild: false, reply =>
        {
            Waiting.End();
            WorldBossesManager.Instance.UpdateBossMissionsInfo(reply);
            next();
        }, static _ => false);
    }

    /// <summary>
    /// This refusal carries a remaining time, which the fixed notices of Refusals can't show. True
    /// marks the error as handled, even if no time could be read from it.
    /// </summary>
    bool TellPause(Error error)
    {
        Waiting.End();
        if (GuildManager.WaitOf(error) is { } left) TellWait(UIHelper.TimeFormatterHourMin(left), Hide);
        return true;
    }

    static void TellWait(string time, Action? read = null) => Navigator.Current.Toast(Localization.Format("you_have_to_wait_time_to_join_guild", time), read);

    void Knock(GuildInfo guild)
    {
        Waiting.Hold();
        GuildManager.Instance.Knock(guild, wait =>
        {
            Waiting.End();
            // The buttons are set again before the notice, as the application may change what they
            // offer.
            ShowButtons(guild);
            if (wait is { } left) TellWait(UIHelper.TimeLeft(left));
            else Navigator.Tell("guild_request_sent");
        }, Refusals((ErrorCode.EntryInGuild, "guild_already_in_guild_hint", GoToOwnGuild), (ErrorCode.EntryFull, "guild_full_error", null),
            (ErrorCode.EntryNotAsked, "not_by_request_guild", null), (ErrorCode.EntryPending, "guild_entry_already_requested", null),
            (ErrorCode.NoSuchGuild, "guild_closed", Hide)));
    }

    void OnLeaveGuildClick()
    {
        if (m_Info is not { } guild) return;
        // A last member gets text3 whatever the role, a leader of 17 gets text2, and anyone else
        // gets no extra warning.
        string consequence = guild.MembersCount == 1 ? "leave_guild_text3" : Role == GuildRole.Owner && guild.MembersCount > 1 ? "leave_guild_text2" : "";
        UIManager.Instance?.GetDialog<ActionConfirmDialog>()?.Show(Localization.Get("leave_guild_title"), Localization.Get("leave_guild_text1"),
            consequence.Length > 0 ? Localization.Get(consequence) : "", Localization.Get("btn_leave_guild"), Leave);
    }

    void Leave()
    {
        Waiting.Hold();
        GuildManager.Instance.Leave(() =>
        {
            Waiting.End();
            Hide();
        }, error =>
        {
            // The server no longer counts the player as a member, so the local guild is cleared
            // instead of reporting a failure. Other errors go on to the general handler.
            if (error.m_ServerErrorCode != ErrorCode.NotInGuild) return false;
            Waiting.End();
            Helper.ClearGuildWithAlert(Hide);
            return true;
        });
    }
}
