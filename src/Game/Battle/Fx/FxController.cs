using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>An effect on a unit: a flash that passes, or an aura that lasts until it is stopped.</summary>
class FxController(EffectNode particles) : EntityView, IStoppedListener
{
    const string Root = "root";

    protected FxEntity Fx { get; private set; } = null!;
    protected VFxData? Data { get; private set; }

    public EffectNode ParticleSystem => particles;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        Fx = (FxEntity)entity;
        Data = contexts.meta.config.value.Fx.GetById(Fx.fxDataId.Value);
        particles.Scale = new Vector2(Measures.FigureScale);
        Attach();
        Fx.AddStoppedListener(this);
        BattleController.OnPaused += OnPaused;
    }

    void Attach()
    {
        if (!Fx.hasTargetUnit || Contexts.unit.GetEntityWithId(Fx.targetUnit.Id) is not { hasView: true, view.Value: UnitViewController unit }) return;
        // Sorting orders are relative to the figure, which has 0.
        int order = Data?.Layer switch { VFxLayer.Back => -2, VFxLayer.Middle => 1, _ => 2 };
        particles.Scale = Vector2.One;
        unit.AttachToVisualContainer(particles, string.IsNullOrEmpty(Data?.BoneName) ? Root : Data.BoneName, order);
    }

    public virtual void OnStopped(FxEntity entity) => particles.Stop();

    protected virtual void OnPaused(bool paused) => particles.IsPaused = paused;

    public override void OnEntityDestroy()
    {
        Fx.RemoveStoppedListener(this);
        BattleController.OnPaused -= OnPaused;
        base.OnEntityDestroy();
    }
}
