using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>Points from its owner at whoever set the ability off.</summary>
sealed class AbilityFxArrowController(EffectNode particles) : AbilityFxController(particles)
{
    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        if (!Fx.hasAbility || contexts.ability.GetEntityWithId(Fx.ability.Id) is not { hasTriggeredUnit: true } ability) return;
        if (contexts.unit.GetEntityWithId(ability.triggeredUnit.Id) is not { hasPosition: true } target) return;
        if (Fx.hasPosition) Position = Fx.position.Value;
        Vector2 way = Field.ToPicture(target.position.Value) - Node.Position;
        // To the left it is turned from the other side, so that it never stands on its head.
        Node.Rotation = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI + (Node.Scale.X < 0 ? 180 : 0);
    }
}
