namespace Tyrmoria.Game;

/// <summary>Shown when the player gets a second hero of the same kind: whose next rank this one helps with, and how much is still missing.</summary>
public sealed class EchoView : Behaviour
{
    [FromLayout] BaseUnitPortrait m_Hero = null!;
    [FromLayout] Label m_Use = null!;
    [FromLayout] CustomProgress m_Way = null!;

    /// <summary>
    /// The next rank with which the new heroes help, or null. It is also null before the Academy is repaired, because ranks are gained there.
    /// </summary>
    public static RankAhead? FindNext(IEnumerable<UnitInfo> newcomers) =>
        PlayerProfile.Instance.Base?.IsBuildingRepaired(BaseBuildingType.academy) == true ? HeroRanks.FindNearest(newcomers) : null;

    /// <summary>The same as one line of text, where there is no room for the view.</summary>
    public static string Describe(RankAhead rank) =>
        rank.IsReady ? Localization.Format("echo_rank_ready", rank.Hero.GetName(), rank.Rank)
        : rank.Helpers == rank.Needed ? Localization.Format("echo_rank_level", rank.Hero.GetName(), rank.Rank, rank.Level)
        : Localization.Format("echo_rank_nearer", rank.Hero.GetName(), rank.Rank, rank.Helpers, rank.Needed);

    public void Show(RankAhead rank)
    {
        Object.SetActive(true);
        m_Hero.Setup(rank.Hero);
        m_Use.Text = Describe(rank);
        // The text above has the numbers and says what they count.
        m_Way.SetProgress(rank.Helpers, rank.Needed, showText: false);
    }
}
