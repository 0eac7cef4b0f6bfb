/*
 * Draws the outlines of ability areas as timed debug lines, filtered by a configuration that is
 * held in one static field. Each Debug method asks FindItem for the item that fits the ability and
 * its owner, and draws in that item's colour or not at all. Load must come first: until then, and
 * after Unload, nothing is drawn.
 */
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Which abilities are drawn, for which side, in which colour and for how long.</summary>
sealed class AbilityShapeDebugConfig
{
    public float DebugDuration { get; init; } = 0.1f;
    public AbilityDebugItem[] Items { get; init; } = [];
}

sealed record AbilityDebugItem(string Id, AbilityDebugItem.SideType Side, SKColor Color)
{
    public enum SideType { Any, Player, Enemy }
}

/// <summary>Draws the areas of the abilities that its configuration names.</summary>
static class AbilityShapeDebugger
{
    const float ArrowHead = 0.25f;

    static AbilityShapeDebugConfig? _config;

    public static void Load(AbilityShapeDebugConfig config) => _config = config;
    public static void Unload() => _config = null;

    /// <summary>The first item that fits the ability and the side of its owner, or null.</summary>
    public static AbilityDebugItem? FindItem(Contexts contexts, AbilityEntity ability)
    {
        // The first match wins, so an item for one side must stand before an item with Any for the
        // same id. An ability whose owner is no longer found has no item.
        if (_config is null || contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } owner) return null;
        return Array.Find(_config.Items, item => item.Id == ability.abilityInfo.Data.Id && item.Side switch
        {
            AbilityDebugItem.SideType.Player => owner.isSidePlayer,
            AbilityDebugItem.SideType.Enemy => owner.isSideEnemy,
            _ => true,
        });
    }

    public static void DebugCone(Contexts contexts, AbilityEntity ability, Vector3D position, Vector3D dir, Vector3D aPoint, Vector3D bPoint, float radius)
    {
        if (FindItem(contexts, ability) is not { Color: var colour }) return;
        // FindItem returns an item only while a configuration is loaded, hence the "!".
        float seconds = _config!.DebugDuration;
        DebugLines.Line(position, aPoint, colour, seconds);
        DebugLines.Line(position, bPoint, colour, seconds);
        DebugLines.Circle(position, radius, colour, seconds);
        Vector3D end = position + dir * radius;
        DebugLines.Line(position, end, colour, seconds);
        // The head of the arrow: 200 and 160 degrees are 20 to either side of straight back. The
        // tip lies on the circle, and the strokes are ArrowHead long, only if dir has length 1.
        foreach (float degrees in (ReadOnlySpan<float>)[200, 160])
            DebugLines.Line(end, end + DebugLines.Turned(dir.X, dir.Z, degrees) * ArrowHead, colour, seconds);
    }

    public static void DebugCircle(Contexts contexts, AbilityEntity ability, Vector3D position, float radius)
    {
        if (FindItem(contexts, ability) is { Color: var colour }) DebugLines.Circle(position, radius, colour, _config!.DebugDuration);
    }

    public static void DebugRect(Contexts contexts, AbilityEntity ability, Vector3D rectOriginPos, float width, float height, float rotation)
    {
        if (FindItem(contexts, ability) is not { Color: var colour }) return;
        // The origin is the middle of one edge, not a corner: width 4 and height 2 give x from 0
        // to 4 and z from -1 to 1, before the turn about the origin.
        float half = height / 2;
        DebugLines.Outline([Corner(0, -half), Corner(width, -half), Corner(width, half), Corner(0, half)], colour, _config!.DebugDuration);

        Vector3D Corner(float x, float z) => rectOriginPos + DebugLines.Turned(x, z, rotation);
    }
}
