using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>A player's picture in the border of the league, with the division's number and the player's level.</summary>
public sealed class PvpAvatarItem : Behaviour
{
    const string Borders = "Art/icon/Pvp/Borders/";

    /// <summary>From the lowest league; only the first five have divisions.</summary>
    static readonly string[] s_Leagues = ["copper", "silver", "gold", "platinum", "crystal", "master", "Grand_master"];
    const int LeaguesWithDivisions = 5;

    [FromLayout] Portrait m_Hero = null!;
    [FromLayout] Icon m_Avatar = null!;
    [FromLayout] Icon m_LeagueBorder = null!;
    [FromLayout] Icon m_DivisionBorder = null!;
    [FromLayout] Label m_PlayerDivisionNumber = null!;
    [FromLayout] Plaque m_LevelText = null!;

    /// <param name="avatarId">id of a hero or of an avatar</param>
    /// <param name="level">0 or less is not shown</param>
    /// <param name="rating">in the Arena; below 0 without one</param>
    public void Show(string? avatarId, int level, int rating)
    {
        UnitData? hero = UnitsDataStorage.Instance.GetById(avatarId);
        m_Hero.Figure = hero?.TemplateName;
        m_Avatar.Drawing = hero is null ? PlayerAvatar.PictureOf(avatarId) : null;
        m_LevelText.SetActive(level > 0);
        m_LevelText.Text = level.ToString(CultureInfo.InvariantCulture);
        SetPvpBorders(rating);
    }

    public void SetPvpBorders(int pvpRank) => SetPvpBorders(PvpManager.Instance.GetPlayerLeague(pvpRank));

    /// <param name="league">null if the player has no league yet</param>
    public void SetPvpBorders(LeagueInfoData? league)
    {
        m_LeagueBorder.Drawing = BorderOf(league);
        m_DivisionBorder.Drawing = league is null ? null : DivisionOf(league);
        m_DivisionBorder.SetActive(m_DivisionBorder.Drawing is not null);
        m_PlayerDivisionNumber.Text = league?.Division.ToString(CultureInfo.InvariantCulture) ?? "";
    }

    public static string? BorderOf(LeagueInfoData? league) =>
        ResourcesHelper.GetSprite(league is null ? "Art/icon/borders/ring_common" : Borders + NameOf(league));

    /// <summary>The plate for the division's number; null if the league has no divisions.</summary>
    public static string? DivisionOf(LeagueInfoData league) =>
        league.LeagueNum < LeaguesWithDivisions && league.Position == 0 ? ResourcesHelper.GetSprite($"{Borders}{NameOf(league)}_1") : null;

    static string NameOf(LeagueInfoData league) => s_Leagues[Math.Clamp(league.LeagueNum, 0, s_Leagues.Length - 1)];
}
