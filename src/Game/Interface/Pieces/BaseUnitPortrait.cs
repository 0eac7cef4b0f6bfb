using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A hero as a card: frame of its rarity, role, level and the stars of its rank.</summary>
public sealed partial class BaseUnitPortrait : Behaviour
{
    const int HeroRankToChangeStarColor = Constants.GoldToRedStarChangeRank;

    [FromLayout] Portrait m_UnitRing = null!;
    [FromLayout] Sign m_UnitRole = null!;
    [FromLayout] EvolveStarFx[] m_Stars = null!;
    [FromLayout] Label m_UnitLevel = null!;
    [FromLayout] Icon m_RandomHeroIcon = null!;

    /// <summary>For small cards.</summary>
    [FromLayout] float m_StarSize;

    public UnitInfo? UnitInfo { get; private set; }

    protected override void OnCreated()
    {
        if (m_StarSize <= 0) return;
        foreach (EvolveStarFx star in m_Stars) ((Widget)star.Object).Side = m_StarSize;
    }

    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnLevelChanged))]
    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnRankChanged))]
    void OnHeroChanged(UnitInfo hero)
    {
        if (hero == UnitInfo) Setup(hero);
    }

    /// <param name="hero">null for an empty place</param>
    public void Setup(UnitInfo? hero)
    {
        UnitInfo = hero;
        Setup(hero?.GetData(), hero?.Level ?? 0, hero?.Rank ?? 0);
    }

    /// <summary>Shows a unit that isn't the player's: an enemy, or a kind of hero.</summary>
    public void Setup(UnitData? unit, int level, int rank)
    {
        m_RandomHeroIcon.SetActive(false);
        m_UnitRing.Figure = unit?.TemplateName;
        m_UnitRing.Rarity = unit is null ? 0 : ResourcesHelper.GetUnitFrame(unit.Rarity);
        m_UnitRole.SetActive(unit is not null);
        m_UnitRole.Drawing = unit is null ? null : ResourcesHelper.GetRoleIcon(unit.BattleRole, light: true);
        m_UnitLevel.Text = level > 0 ? level.ToString(CultureInfo.InvariantCulture) : "";
        UpdateStars(rank);
    }

    /// <summary>Shows that it isn't decided yet which hero it will be.</summary>
    public void SetupRandomHero() => SetupAnybody("Art/icon/Loot/random/random_soul_icon", 0);

    /// <summary>Shows which kind of hero the fusion with this hero requires.</summary>
    public void SetupFeedUnitInfo(FuseUnitsRuleRequirement requirement, UnitInfo? targetUnit)
    {
        if (targetUnit?.GetData() is not { } target) Setup(null);
        else if (requirement.m_FeedType == FeedType.SameUnit) Setup(target, 0, requirement.m_RequiredRank);
        else SetupAnybody(requirement.m_FeedType == FeedType.SameRace ? $"Art/icon/Races/{ArtNames.People(target.Race)}_icon"
            : "Art/icon/Loot/random/random_soul_icon", requirement.m_RequiredRank);
    }

    void SetupAnybody(string icon, int rank)
    {
        UnitInfo = null;
        Setup(null, 0, rank);
        m_UnitRing.Rarity = 1;
        m_RandomHeroIcon.SetActive(true);
        m_RandomHeroIcon.Drawing = ResourcesHelper.GetSprite(icon);
    }

    /// <summary>Shows a unit that has fought. Only heroes of an army have a level, stars and the frame of their rarity.</summary>
    public void SetupWithStatistics(UnitStatistics statistics)
    {
        UnitInfo = null;
        bool isHero = statistics.IsArmyHero;
        Setup(UnitsDataStorage.Instance.GetById(statistics.ReferenceId), isHero ? statistics.Level : 0, isHero ? statistics.Rank : 0);
        m_UnitRole.SetActive(isHero);
        if (!isHero) m_UnitRing.Rarity = ResourcesHelper.GetUnitFrame(Rarity.Common);
    }

    public void UpdateStars(int rank) => ShowStars(m_Stars, rank);

    /// <summary>One to five golden stars, then one to five red ones.</summary>
    internal static void ShowStars(ReadOnlySpan<EvolveStarFx> stars, int rank)
    {
        bool isRed = rank > HeroRankToChangeStarColor;
        int shown = isRed ? rank - HeroRankToChangeStarColor : rank;
        for (int i = 0; i < stars.Length; i++)
        {
            stars[i].Object.SetActive(i < shown);
            stars[i].SetStar(isRed ? EvolveStarFx.StarType.Red : EvolveStarFx.StarType.Gold);
        }
    }

    /// <summary>Grey for a hero whom the player doesn't have.</summary>
    public bool IsGrey { set => m_UnitRing.Grey = value; }

    /// <summary>Whether the background is dark, which changes the look of an empty place.</summary>
    public bool IsOnDark { set => m_UnitRing.OnDark = value; }

    public void FlipIcon(bool flip) => m_UnitRing.Mirrored = flip;
}
