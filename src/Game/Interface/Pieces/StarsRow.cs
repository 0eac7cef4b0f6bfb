using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A hero's rank: one to five golden stars, then one to five red ones.</summary>
public sealed class StarsRow : Behaviour
{
    const int HeroRankToChangeStarColor = Constants.GoldToRedStarChangeRank;

    [FromLayout] EvolveStarFx[] m_Stars = null!;

    /// <summary>Stars that are missing are grey instead of hidden.</summary>
    [FromLayout] bool m_All;
    [FromLayout] float m_StarSize;

    protected override void OnCreated()
    {
        if (m_StarSize <= 0) return;
        foreach (EvolveStarFx star in m_Stars) ((Widget)star.Object).Side = m_StarSize;
    }

    public void UpdateStars(int rank)
    {
        bool isRed = rank > HeroRankToChangeStarColor;
        int shown = isRed ? rank - HeroRankToChangeStarColor : rank;
        for (int i = 0; i < m_Stars.Length; i++)
        {
            m_Stars[i].Object.SetActive(m_All || i < shown);
            m_Stars[i].SetStar(i >= shown ? EvolveStarFx.StarType.NotActive : isRed ? EvolveStarFx.StarType.Red : EvolveStarFx.StarType.Gold);
        }
    }
}
