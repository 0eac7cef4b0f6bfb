namespace Tyrmoria.Game;

/// <summary>What stands on the map for a while. A feature adds one line here, and its marks are there when the map opens.</summary>
static class MapMarks
{
    /// <summary>Each gives its marks anew for every map; <see cref="Map.Place"/> adds one that comes later.</summary>
    public static List<Func<IEnumerable<BaseMapObject>>> Sources { get; } = [MapRewardObject.CreateAll, ScoutMapObject.CreateAll, WorldBossMapObject.CreateAll];
}

/// <summary>Who answers for the missions that the map is asked to show, apart from those of the campaign.</summary>
/// <param name="Knows">whether this mission is one of his</param>
/// <param name="Open">opens its dialog, or says why it doesn't, and tells where it stands; none leaves the view where it is</param>
sealed record MapFocus(Func<string, bool> Knows, Func<string, SpawnData?> Open)
{
    public static List<MapFocus> All { get; } = [ScoutMapObject.Focus, WorldBossMapObject.Focus];
}
