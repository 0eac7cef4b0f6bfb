namespace Tyrmoria.Game;

/// <summary>The objects that stand on the map for a while. A feature adds one line here, and its objects are there when the map opens.</summary>
static class MapMarks
{
    /// <summary>Each source creates its objects anew whenever the map opens; <see cref="Map.Place"/> adds one that comes later.</summary>
    public static List<Func<IEnumerable<BaseMapObject>>> Sources { get; } = [MapRewardObject.CreateAll, ScoutMapObject.CreateAll, WorldBossMapObject.CreateAll];
}

/// <summary>Finds the missions of one kind that the map is asked to show. Those of the campaign don't need it.</summary>
/// <param name="Knows">whether the mission with this id is of this kind</param>
/// <param name="Open">opens the mission's dialog, or tells the player why it can't, and returns the mission's place; null leaves the view where it is</param>
sealed record MapFocus(Func<string, bool> Knows, Func<string, SpawnData?> Open)
{
    public static List<MapFocus> All { get; } = [ScoutMapObject.Focus, WorldBossMapObject.Focus];
}
