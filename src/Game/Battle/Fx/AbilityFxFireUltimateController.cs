using System.Collections;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An ultimate that shakes the ground: softly while it gathers, hard when it strikes.</summary>
sealed class AbilityFxFireUltimateController(EffectNode particles, CameraShake? camera) : AbilityFxController(particles)
{
    /// <summary>Seconds before the blow at which the soft shaking begins, and how long it lasts.</summary>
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

    /// <summary>A pause ends the shaking for good, so that the fight doesn't go on in the middle of an earthquake.</summary>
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
