namespace Tyrmoria.Game;

/// <summary>What another one of a hero is good for, at the moment in which he comes: whose next rank is nearer now, and by how much.</summary>
public sealed class EchoView : Behaviour
{
    [FromLayout] BaseUnitPortrait m_Hero = null!;
    [FromLayout] Label m_Use = null!;
    [FromLayout] CustomProgress m_Way = null!;

    /// <summary>Ranks rise in the Academy; before it stands there is nothing to tell.</summary>
    static RankAhead? Next => PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.academy) == true ? HeroRanks.FindNearest() : null;

    /// <summary>The same in a line, for where there is no room.</summary>
    public static string? Use => Next is { } rank ? Describe(rank) : null;

    static string Describe(RankAhead rank) =>
        rank.IsReady ? Localization.Format("echo_rank_ready", rank.Hero.GetName(), rank.Rank)
        : rank.Helpers == rank.Needed ? Localization.Format("echo_rank_level", rank.Hero.GetName(), rank.Rank, rank.Level)
        : Localization.Format("echo_rank_nearer", rank.Hero.GetName(), rank.Rank);

    public void Show()
    {
        if (Next is not { } rank) return;
        Object.SetActive(true);
        m_Hero.Setup(rank.Hero);
        m_Use.Text = Describe(rank);
        // Without figures: heroes whom somebody would miss can help too, and the Academy counts them.
        m_Way.SetProgress(rank.Helpers, rank.Needed, showText: false);
    }
}
