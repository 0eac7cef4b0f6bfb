using System.Collections;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An ultimate under which the earth trembles: softly while it gathers, hard when it strikes.</summary>
sealed class AbilityFxFireUltimateController(EffectNode particles, CameraShake? camera) : AbilityFxController(particles)
{
    /// <summary>The trembling begins this long before the blow and lasts a while beyond it.</summary>
    const float TremblesBefore = 2, TremblesFor = 3.1f;

    HellEffectScript? m_Ground;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        if (camera is null) return;
        m_Ground = Object.Add(new HellEffectScript(camera));
        StartRoutine(Tremble(m_Ground));
        StartRoutine(Strike(m_Ground));
    }

    IEnumerator Tremble(HellEffectScript ground)
    {
        yield return Wait.Seconds(MathF.Max(0, ParticleSystem.Hit - TremblesBefore));
        ground.EnableConstantShake();
        yield return Wait.Seconds(TremblesFor);
        ground.DisableConstantShake();
    }

    IEnumerator Strike(HellEffectScript ground)
    {
        yield return Wait.Seconds(ParticleSystem.Hit);
        ground.Shake();
    }

    /// <summary>A pause ends it for good: nobody wants to come back into an earthquake.</summary>
    protected override void OnPaused(bool paused)
    {
        if (paused) EndShake();
        base.OnPaused(paused);
    }

    void EndShake()
    {
        StopAllRoutines();
        m_Ground?.DisableConstantShake();
        camera?.Stop();
    }

    public override void OnEntityDestroy()
    {
        EndShake();
        base.OnEntityDestroy();
    }
}
