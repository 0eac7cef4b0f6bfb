/*
 * Turns each request into a new entity in the game context, whose damage, heal or mana component
 * decides which reactive system consumes it. Units are passed on by id, so the consumer looks the
 * target up again and skips one that no longer exists.
 */
namespace Tyrmoria.Battle;

/// <summary>Requests damage, healing and mana, which are applied later in the frame.</summary>
static class GameRequests
{
    public static void Damage(Contexts contexts, int sourceId, int targetId, float value, bool isCritical, DamageSource source)
    {
        GameEntity request = contexts.game.CreateEntity();
        request.AddDamage(value, isCritical, source);
        request.AddTargetUnit(targetId);
        request.AddSourceUnit(sourceId);
    }

    public static void Heal(Contexts contexts, int sourceId, int targetId, float value)
    {
        GameEntity request = contexts.game.CreateEntity();
        request.AddHeal(value);
        request.AddTargetUnit(targetId);
        request.AddSourceUnit(sourceId);
    }

    /// <summary>
    /// Names no source, since ManaSystem asks only for a target.
    /// </summary>
    public static void Mana(Contexts contexts, UnitEntity target, int value)
    {
        GameEntity request = contexts.game.CreateEntity();
        request.AddMana(value);
        request.AddTargetUnit(target.id.Value);
    }
}
