namespace Tyrmoria.Game;

/// <summary>The profile of another player, with the defending army.</summary>
public sealed class ProfileCardDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Widget m_View = null!;
    [FromLayout] Widget m_NeighbourHint = null!;
    [FromLayout] PvpAvatarItem m_PlayerAvatar = null!;
    [FromLayout] Label m_PlayerName = null!;
    [FromLayout] Label m_PlayerGuild = null!;
    [FromLayout] Label m_PlayerSupportId = null!;
    [FromLayout] Label m_DefencePowerText = null!;
    [FromLayout] ArmyHeroesView m_HeroesView = null!;
    [FromLayout] Widget m_Duel = null!;

    PvpOpponentInfo? m_Person;

    /// <summary>Id of the player whose profile was requested last. The dialog may be closed and opened for another player before the reply arrives.</summary>
    string? m_Wanted;

    /// <summary>Does nothing for the player's own id.</summary>
    public void Show(string userId)
    {
        if (userId == PlayerProfile.Instance.ProfileId) return;
        m_Wanted = userId;
        Show();
        m_Title.Text = "";
        Waiting.Load(m_View);
        ArenaSeason.Know(() => GameRequest.RequestPlayerInfo(userId, reply =>
        {
            if (!IsWanted()) return;
            Waiting.End();
            Fill(new PvpOpponentInfo(reply));
        }, error =>
        {
            if (WhyUnknown(error) is not { } notice) return false;
            if (!IsWanted()) return true;
            Hide();
            return Waiting.End(notice);
        }));

        bool IsWanted() => IsShown() && m_Wanted == userId;
    }

    /// <summary>The notice that this player can't be shown; null for any other error.</summary>
    public static string? WhyUnknown(Error error) => error.m_ServerErrorCode switch
    {
        ErrorCode.FriendGone or ErrorCode.FriendNotHere => "unavailable_general",
        ErrorCode.PlayerOfNewerVersion => "player_has_newer_game_version",
        _ => null,
    };

    public void Show(PvpOpponentInfo pvpInfo)
    {
        m_Wanted = null;
        Show();
        Fill(pvpInfo);
    }

    void Fill(PvpOpponentInfo player)
    {
        m_Person = player;
        m_Title.Text = Localization.Get(player.IsNeighbour ? "neighbour_title" : "profile_title");
        m_NeighbourHint.SetActive(player.IsNeighbour);
        // Friends can be challenged to a duel here.
        m_Duel.SetActive(!player.IsNeighbour);
        m_PlayerAvatar.Show(player.PlayerAvatarId, player.PlayerLevel, player.GetRankValue());
        m_PlayerName.Text = player.Name;
        m_PlayerGuild.Text = player.GuildName;
        m_PlayerGuild.SetActive(player.GuildName.Length > 0);
        m_PlayerSupportId.Text = Localization.Format("player_id", player.OpponentSupportId);
        m_HeroesView.Initialize(player.m_Squads, reverse: false);
        m_DefencePowerText.Text = UIHelper.FormatPower(player.GetPowerValue());
    }

    void OnClickDuel()
    {
        if (m_Person is not { } friend) return;
        Hide();
        UIManager.Instance?.GetDialog<PvpOpponentInfoDialog>()?.Show(friend, isFriendPvp: true, battleId: null);
    }
}
