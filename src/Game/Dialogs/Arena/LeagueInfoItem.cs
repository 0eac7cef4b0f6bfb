/*
 * Fills one card on the road of leagues. CastleRewardsDialog calls InitCell with the league, the
 * holder of a top place and the player's progress, and a missing holder is what marks a division.
 * A card may be filled again for another league, so InitCell sets the visibility of the changing
 * parts both ways, and Fill hides the cells it didn't use.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A division or one of the first places: what it takes and what it pays, each day and at the end.</summary>
sealed partial class LeagueInfoItem : ListCell
{
    [FromLayout] Card m_Card = null!;
    [FromLayout] Label m_Title = null!;
    [FromLayout] Icon m_Border = null!;
    [FromLayout] Icon m_Division = null!;
    [FromLayout] Label m_DivisionNumber = null!;
    [FromLayout] PvpAvatarItem m_PlayerAvatar = null!;
    [FromLayout] Label m_PlayerName = null!;
    [FromLayout] Label m_PlayerGuild = null!;
    [FromLayout] Label m_NeededMMRText = null!;
    [FromLayout] BaseItemCell[] m_DailyRewardCells = null!;
    [FromLayout] BaseItemCell[] m_SeasonalRewardCells = null!;
    [FromLayout] Bar m_Way = null!;
    [FromLayout] Plaque m_Cursor = null!;

    /// <param name="leader">the player who holds this top place; null for a division</param>
    public void InitCell(LeagueInfoData data, JsonObject? leader, LeagueWay way)
    {
        m_Title.Text = leader is null ? data.Name : $"{data.Name} {data.Position}";
        m_NeededMMRText.Text = UIHelper.FormatLongNumber(data.RequiredMMR);
        m_Border.SetActive(leader is null);
        m_Border.Drawing = leader is null ? PvpAvatarItem.BorderOf(data) : null;
        // Data without a division drawing gets the star instead.
        m_Division.Drawing = PvpAvatarItem.DivisionOf(data) ?? "i_star";
        m_DivisionNumber.Text = data.Division > 0 ? UIHelper.FormatLongNumber(data.Division) : "";
        m_PlayerAvatar.Object.SetActive(leader is not null);
        m_PlayerName.SetActive(leader is not null);
        m_PlayerGuild.Text = Helper.GetGuildName(leader?.Get<string>("player_guild"));
        // Must follow the line above, since the visibility depends on the text just written.
        ShowGuild();
        if (leader is not null)
        {
            // For a top place, CastleRewardsDialog has written the holder's rating into
            // RequiredMMR, so it serves here as the rating of the avatar.
            m_PlayerAvatar.Show(leader.Get<string>("avatar_id"), leader.GetInt("level", 0), data.RequiredMMR);
            m_PlayerName.Text = leader.Get<string>("player_name") ?? "";
        }
        Fill(m_DailyRewardCells, data.DailyGold, data.DailyCrystals,
            (data.DailyMaterialId_1, data.DailyMaterialAmount_1), (data.DailyMaterialId_2, data.DailyMaterialAmount_2));
        Fill(m_SeasonalRewardCells, data.SeasonGold, data.SeasonCrystals, (data.SeasonMaterialId_1, data.SeasonMaterialAmount_1),
            (data.SeasonMaterialId_2, data.SeasonMaterialAmount_2), (data.SeasonMaterialId_3, data.SeasonMaterialAmount_3));
        (m_Way.Value, m_Way.Trailing) = (way.Now, way.Best);
        m_Card.Look = way.Here is null ? CardLook.Plain : CardLook.Chosen;
        m_Cursor.SetActive(way.Here is not null);
        // Without a rating the cursor is hidden, so its old text and offset may stay.
        if (way.Here is not { } rating) return;
        m_Cursor.Text = UIHelper.FormatLongNumber(rating);
        // Moves the cursor to the end of the filled part. Between cards at 1200 and 1600, a rating
        // of 1300 gives a share of 0.25, which is 100 on a bar 400 wide.
        m_Cursor.Offset = new(way.Now * m_Way.Measure().X, 0);
    }

    /// <summary>
    /// Also runs when the screen is resized, so it relies only on the text of the label and the
    /// present size.
    /// </summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void ShowGuild() => m_PlayerGuild.SetActive(m_PlayerGuild.Text.Length > 0 && !Interface.IsSmall);

    /// <summary>
    /// Fills the cells from the left without gaps: gold 500, crystals 0 and materials of 3 and 0
    /// use two cells, and the rest are hidden. Gold and crystals need a cell each if they are paid;
    /// materials that find no free cell are left out.
    /// </summary>
    static void Fill(BaseItemCell[] cells, int gold, int crystals, params ReadOnlySpan<(string? Id, int Amount)> materials)
    {
        int used = 0;
        if (gold > 0) cells[used++].SetupCurrencyContent(true, gold);
        if (crystals > 0) cells[used++].SetupCurrencyContent(false, crystals);
        foreach ((string? id, int amount) in materials)
            if (amount > 0 && used < cells.Length) cells[used++].SetupItemContent(null, id, amount);
        for (int i = 0; i < cells.Length; i++) cells[i].Object.SetActive(i < used);
    }
}
