namespace Tyrmoria.Core;

/// <summary>The castle's buildings. The names are sent to the server as they are written here.</summary>
public enum BaseBuildingType
{
    unknown = -1, castle, academy, mage_tower, market, dungeons, mine, ratings, portal, tent, barracks, expedition
}
