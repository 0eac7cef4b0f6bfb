/*
 * Connects the ability logic with two debug drawers. Open creates the line view, sets up one of
 * the drawers and installs a ReachView as the Drawer. Each area it receives goes to both drawers,
 * and the one that isn't set up ignores it.
 */
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// "--reach" shows the areas of abilities, those of the player in blue and those of the enemies
/// in red. "--reach burn" shows only abilities whose id begins with "burn", for a whole second.
/// </summary>
sealed class ReachView : IAreaDrawer
{
    const float Seconds = 0.5f;

    static readonly SKColor s_Player = new(0x4a, 0xa8, 0xff), s_Enemy = new(0xff, 0x4a, 0x3a);

    public static void Open(BattleViewController scene, string ability)
    {
        _ = new DebugLines(scene.Layers);
        // An empty word matches no ability in AbilityDebug, so that drawer stays silent and the
        // configuration below does the work. With a word it is the reverse: Unload silences
        // AbilityShapeDebugger.
        AbilityDebug.m_TargetAbilityId = ability;
        if (ability.Length > 0) AbilityShapeDebugger.Unload();
        else AbilityShapeDebugger.Load(new()
        {
            DebugDuration = Seconds, Items = [.. AbilitiesDataStorage.Instance.Records.SelectMany(static data => Items(data.Id))]
        });
        AbilityEffectObjectShapeLogic.Drawer = new ReachView();
    }

    /// <summary>
    /// Two items per ability, since an item has one colour; FindItem picks by the side of the
    /// owner.
    /// </summary>
    static AbilityDebugItem[] Items(string id) => [new(id, AbilityDebugItem.SideType.Player, s_Player), new(id, AbilityDebugItem.SideType.Enemy, s_Enemy)];

    static string IdOf(AbilityEntity ability) => ability.abilityInfo.Data.Id;

    public void Cone(Contexts contexts, AbilityEntity ability, Vector3D position, Vector3D direction, Vector3D upper, Vector3D lower, float radius)
    {
        AbilityShapeDebugger.DebugCone(contexts, ability, position, direction, upper, lower, radius);
        AbilityDebug.DrawCone(IdOf(ability), position, radius, upper, lower);
    }

    public void Circle(Contexts contexts, AbilityEntity ability, Vector3D position, float radius)
    {
        AbilityShapeDebugger.DebugCircle(contexts, ability, position, radius);
        AbilityDebug.DrawCircle(IdOf(ability), position, radius);
    }

    public void Rect(Contexts contexts, AbilityEntity ability, Vector3D origin, float width, float height, float rotation)
    {
        AbilityShapeDebugger.DebugRect(contexts, ability, origin, width, height, rotation);
        // This rectangle has its top at 0, so DrawRect spreads it from minus to plus half of the
        // height, the same area that DebugRect outlines.
        AbilityDebug.DrawRect(IdOf(ability), rotation, SKRect.Create(width, height), origin);
    }
}
