using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An effect with a figure in it, which plays one clip once.</summary>
class FxSkeletonController(EffectNode particles, FigureNode? skeleton) : FxController(particles)
{
    const string Once = "fx";

    public FigureNode? SkeletonAnimation => skeleton;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        Begin();
    }

    protected virtual void Begin() => TryPlay(Once);

    /// <summary>Returns false for a clip that the figure lacks; the present clip goes on then.</summary>
    protected bool TryPlay(string clip)
    {
        if (skeleton?.Figure.HasClip(clip) != true) return false;
        skeleton.Figure.Play(clip);
        return true;
    }

    protected override void OnPaused(bool paused)
    {
        skeleton?.Figure.TimeScale = paused ? 0 : 1;
        base.OnPaused(paused);
    }
}
