namespace Tyrmoria.Game;

/// <summary>A hero's rank: one to five golden stars, then red ones, alone or with the golden ones that are left.</summary>
public sealed class StarsRow : Behaviour
{
    [FromLayout] EvolveStarFx[] m_Stars = null!;

    /// <summary>Shows all five stars: those that have yet to be earned are empty.</summary>
    [FromLayout] bool m_All;
    [FromLayout] float m_StarSize;

    protected override void OnCreated()
    {
        if (m_StarSize <= 0) return;
        foreach (EvolveStarFx star in m_Stars) ((Widget)star.Object).Side = m_StarSize;
    }

    public void UpdateStars(int rank)
    {
        if (m_All) EvolveStarFx.ShowRank(m_Stars, rank);
        else BaseUnitPortrait.ShowStars(m_Stars, rank);
    }
}
