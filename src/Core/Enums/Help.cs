namespace Tyrmoria.Core;

/// <summary>The parts of the game that have help pages.</summary>
public enum GameHelperMechanic
{
    Unknown = -1, MageTower, SmithyEnhance, Market, Army, Heroes, SmithyReroll, AcademyUnitRankUp, Castle, Dungeons, Siege,
    AcademyAbilityLevelUp, Progress, Grind, Pvp, Tactics, Ratings, Mine, EventAlchemy, EventFieldOfDreams, Hassle, IdleGrind,
    HeroesDecomposition, SoulMarket, Tower
}
