namespace Tyrmoria.Core;

/// <summary>The castle's buildings. The names go over the wire as they stand here.</summary>
public enum BaseBuildingType
{
    unknown = -1, castle, academy, mage_tower, market, dungeons, mine, ratings, portal, tent, barracks, expedition
}
