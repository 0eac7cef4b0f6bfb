using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An arrow that points from the owner of the ability to the unit that triggered it.</summary>
sealed class AbilityFxArrowController(EffectNode particles) : AbilityFxController(particles)
{
    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        if (!Fx.hasAbility || contexts.ability.GetEntityWithId(Fx.ability.Id) is not { hasTriggeredUnit: true } ability) return;
        if (contexts.unit.GetEntityWithId(ability.triggeredUnit.Id) is not { hasPosition: true } target) return;
        if (Fx.hasPosition) Position = Fx.position.Value;
        Vector2 way = Field.ToPicture(target.position.Value) - Node.Position;
        // A mirrored arrow is turned by another 180°, so that it is never upside down.
        Node.Rotation = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI + (Node.Scale.X < 0 ? 180 : 0);
    }
}
