namespace Tyrmoria.Game;

/// <summary>What another one of a hero is good for, at the moment in which he comes: whose next rank is nearer now, and by how much.</summary>
public sealed class EchoView : Behaviour
{
    [FromLayout] BaseUnitPortrait m_Hero = null!;
    [FromLayout] Label m_Use = null!;
    [FromLayout] CustomProgress m_Way = null!;

    /// <summary>Ranks rise in the Academy; before it stands there is nothing to tell.</summary>
    public static RankAhead? FindNext(IEnumerable<UnitInfo> newcomers) =>
        PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.academy) == true ? HeroRanks.FindNearest(newcomers) : null;

    /// <summary>The same in a line, for where there is no room.</summary>
    public static string Describe(RankAhead rank) =>
        rank.IsReady ? Localization.Format("echo_rank_ready", rank.Hero.GetName(), rank.Rank)
        : rank.Helpers == rank.Needed ? Localization.Format("echo_rank_level", rank.Hero.GetName(), rank.Rank, rank.Level)
        : Localization.Format("echo_rank_nearer", rank.Hero.GetName(), rank.Rank, rank.Helpers, rank.Needed);

    public void Show(RankAhead rank)
    {
        Object.SetActive(true);
        m_Hero.Setup(rank.Hero);
        m_Use.Text = Describe(rank);
        // The line above has the figures and says what they count.
        m_Way.SetProgress(rank.Helpers, rank.Needed, showText: false);
    }
}
