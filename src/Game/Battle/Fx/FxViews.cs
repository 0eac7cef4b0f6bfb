using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Which view shows an effect: most look like their file and nothing more, some do things of their own.</summary>
static class FxViews
{
    public static EntityView Create(string effect, BattleViewController scene, VFxData? record)
    {
        EffectNode particles = new(effect, scene.Layers.Field);
        return particles.Add<EntityView>(effect switch
        {
            "everything_i_have" => new AbilityFxArrowRainController(particles, scene.Layers.Field),
            "marked" => new AbilityFxArrowController(particles),
            "split_the_hill" => new AbilityFxFireUltimateController(particles, scene.BattleEnvironment.Camera.Shake),
            _ when record?.FxKind == VFxKind.Ability => new AbilityFxController(particles),
            _ => new FxController(particles),
        });
    }
}
