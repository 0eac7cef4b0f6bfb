using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Which view shows an effect: most look like their file and nothing more, some do things of their own.</summary>
static class FxViews
{
    /// <summary>What is seen of an effect that nobody has drawn.</summary>
    const string StandIn = "hit_melee";

    static readonly HashSet<string> s_Missing = [];

    public static EntityView Create(string effect, BattleViewController scene, VFxData? record)
    {
        if (!ArtLibrary.Shared.HasEffect(effect))
        {
            if (s_Missing.Add(effect)) Log.Warning($"There is no effect '{effect}'");
            effect = StandIn;
        }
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
