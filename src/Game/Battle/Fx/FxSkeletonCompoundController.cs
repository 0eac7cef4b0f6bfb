using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A lasting effect with a figure in it, which has clips for appearing, staying and leaving.</summary>
sealed class FxSkeletonCompoundController(EffectNode particles, FigureNode? skeleton) : FxSkeletonController(particles, skeleton)
{
    const string Comes = "fx_start", Stays = "fx_idle", Goes = "fx_end";

    protected override void Begin()
    {
        if (SkeletonAnimation?.Figure is not { } figure) return;
        if (TryPlay(Comes)) figure.Queue(Stays, loop: true);
        else figure.Play(Stays, loop: true);
    }

    /// <summary>A figure without a clip for leaving stays until the effect is removed.</summary>
    public override void OnStopped(FxEntity entity)
    {
        base.OnStopped(entity);
        TryPlay(Goes);
    }
}
