using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The last fights in the Arena, both attacks and defences, the newest first.</summary>
public sealed class CastleHistoryDialog : BaseDialog
{
    [FromLayout] RecyclingList m_ScrollContent = null!;
    [FromLayout] Widget m_EmptyText = null!;

    protected override void OnShow()
    {
        base.OnShow();
        m_EmptyText.SetActive(false);
        Waiting.Load(m_ScrollContent);
        ArenaSeason.Know(() => GameRequest.PvpGetHistory(reply =>
        {
            if (!IsShown()) return;
            Waiting.End();
            List<PastBattle> fights = [];
            reply.ReadEach("battles", told => fights.Add(new PastBattle(told)));
            m_EmptyText.SetActive(fights.Count == 0);
            ShowFights([.. fights.OrderByDescending(static fight => fight.Time)]);
        }));
    }

    void ShowFights(List<PastBattle> fights)
    {
        for (int i = 1; i < fights.Count; i++)
            fights[i].BeginsSeason = fights[i].SeasonId.Length > 0 && fights[i - 1].SeasonId.Length > 0 && fights[i].SeasonId != fights[i - 1].SeasonId;
        m_ScrollContent.Show<PvpHistoryScrollItem, PastBattle>(fights, static (row, fight) => row.RefreshView(fight));
    }
}

/// <summary>A past fight, as the server tells it.</summary>
sealed class PastBattle(JsonObject told)
{
    public readonly string Id = told.Get<string>("battle_id") ?? "",
        SeasonId = told.Get<string>("season_id") ?? "", OpponentName = told.Get<string>("opponent_name") ?? "";
    public readonly bool IsWon = told.GetInt("result") == 1, IsAttack = told.Get<string>("type") == "attack", IsQualified = told.GetBool("qualified", false);
    public readonly int RatingBonus = told.GetInt("rating"), OpponentRating = told.GetInt("pvp_rating", -1);
    public readonly DateTime Time = told.GetTime("battle_timestamp");
    public readonly string? Avatar = told.Get<string>("opponent_avatar_skin_id") is { Length: > 0 } skin ? skin : told.Get<string>("opponent_avatar_id");

    /// <summary>The player may take revenge for a lost fight, once.</summary>
    public readonly bool AllowsRevenge = told.ContainsKey("revenge") && told.GetInt("result") == -1;
    public bool IsRevenged = told.GetBool("revenge", false);

    /// <summary>Whether the fight above it in the list belongs to a later season.</summary>
    public bool BeginsSeason;

    /// <summary>The change of the player's rating; empty without a league.</summary>
    public string Change => !IsQualified || RatingBonus == 0 ? "" : RatingBonus > 0 ? $"+{RatingBonus}" : UIHelper.FormatLongNumber(RatingBonus);
}
