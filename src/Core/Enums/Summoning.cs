namespace Tyrmoria.Core;

/// <summary>Where a summoning stone comes from. The balance numbers the stones in another order.</summary>
public enum SoulStoneType { Unknown = -1, Guild, Vortan, WorldBoss, Dungeon, Arena }

/// <summary>Which heroes a hero can be fused with.</summary>
public enum FeedType { Any, SameRace, SameUnit }
