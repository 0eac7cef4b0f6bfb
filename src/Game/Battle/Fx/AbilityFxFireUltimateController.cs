using System.Collections;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An ultimate under which the earth trembles: softly while it gathers, hard when it strikes.</summary>
sealed class AbilityFxFireUltimateController(EffectNode particles, CameraShake? shake) : AbilityFxController(particles)
{
    /// <summary>The trembling begins this long before the blow and lasts a while beyond it.</summary>
    const float TremblesBefore = 2, TremblesFor = 3.1f, FadeOut = 0.3f;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        if (shake is null) return;
        StartRoutine(Tremble(shake));
        StartRoutine(Strike(shake));
    }

    IEnumerator Tremble(CameraShake camera)
    {
        yield return Wait.Seconds(MathF.Max(0, ParticleSystem.Hit - TremblesBefore));
        camera.StartConstant("EarthquakeSoft");
        yield return Wait.Seconds(TremblesFor);
        camera.StopConstant(FadeOut);
    }

    IEnumerator Strike(CameraShake camera)
    {
        yield return Wait.Seconds(ParticleSystem.Hit);
        camera.Shake("LargeExplosion");
    }

    /// <summary>A pause ends it for good: nobody wants to come back into an earthquake.</summary>
    protected override void OnPaused(bool paused)
    {
        if (paused)
        {
            EndShake();
            StopAllRoutines();
        }
        base.OnPaused(paused);
    }

    void EndShake()
    {
        shake?.StopConstant(FadeOut);
        shake?.Stop();
    }

    public override void OnEntityDestroy()
    {
        EndShake();
        base.OnEntityDestroy();
    }
}
