using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An effect whose pictures are moved by an animator. Its record names the state to begin with.</summary>
sealed class FxAnimatorController(EffectNode particles, Animator? animator) : FxController(particles)
{
    public Animator? Animator => animator;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        if (!string.IsNullOrEmpty(Data?.AnimationName)) animator?.Play(Data.AnimationName);
    }

    protected override void OnPaused(bool paused)
    {
        animator?.Speed = paused ? 0 : 1;
        base.OnPaused(paused);
    }
}
