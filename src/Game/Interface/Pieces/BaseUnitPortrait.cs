using System.Globalization;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A hero as a card: frame of its rarity, role, level and the stars of its rank.</summary>
public sealed class BaseUnitPortrait : Behaviour
{
    const int HeroRankToChangeStarColor = Constants.GoldToRedStarChangeRank;

    [FromLayout] Portrait m_UnitRing = null!;
    [FromLayout] Sign m_UnitRole = null!;
    [FromLayout] EvolveStarFx[] m_Stars = null!;
    [FromLayout] Label m_UnitLevel = null!;

    public HeroModel? UnitInfo { get; private set; }

    /// <param name="hero">none shows an empty place</param>
    public void Setup(HeroModel? hero)
    {
        UnitInfo = hero;
        m_UnitRing.Figure = hero?.Figure;
        m_UnitRing.Rarity = hero is null ? 0 : ResourcesHelper.GetUnitFrame(hero.Rarity);
        m_UnitRole.SetActive(hero is not null);
        m_UnitRole.Drawing = hero is null ? null : ResourcesHelper.GetRoleIcon(hero.Role, light: true);
        m_UnitLevel.Text = hero?.Level.ToString(CultureInfo.InvariantCulture) ?? "";
        UpdateStars(hero?.Rank ?? 0);
    }

    /// <summary>One to five golden stars, then one to five red ones.</summary>
    public void UpdateStars(int rank)
    {
        bool isRed = rank > HeroRankToChangeStarColor;
        for (int i = 0; i < m_Stars.Length; i++)
        {
            m_Stars[i].Object.SetActive(i < (isRed ? rank - HeroRankToChangeStarColor : rank));
            m_Stars[i].SetStar(isRed ? EvolveStarFx.StarType.Red : EvolveStarFx.StarType.Gold);
        }
    }

    public void FlipIcon(bool flip) => m_UnitRing.Mirrored = flip;
}
