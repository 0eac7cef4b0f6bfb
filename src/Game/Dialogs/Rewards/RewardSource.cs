namespace Tyrmoria.Game;

/// <summary>Where a reward comes from; the title says so.</summary>
public enum RewardSource
{
    Undefined, Campaign, Map, Purchase, SoulStone, PvpLeague, Alchemy, FieldOfDreams, Referrals, Hassle, Dungeon, HuaweiPromo, Market, MarketAd,
    GameProgress, Mail, Ad, IdleGrind, SmithyBreak, LoginQuest, PromoCode, Decompose, Tower, Expedition,
}
