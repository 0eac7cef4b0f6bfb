using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>The effect of an ability, on the ground or around its caster.</summary>
class AbilityFxController(EffectNode particles) : EntityView, IFxFlippedListener, IFxFlippedRemovedListener
{
    /// <summary>Distance from the tip of a cone to the place of its effect, as a share of the cone's length.</summary>
    const float MiddleOfCone = 0.6f;

    protected FxEntity Fx { get; private set; } = null!;
    protected EffectNode ParticleSystem => particles;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        Fx = (FxEntity)entity;
        Scale = 1;
        // The part that lies on the ground is drawn below all units.
        particles.BackOrder = Field.GroundOrder;
        if (Fx.isFlipped) OnFlipped(Fx);
        particles.Play();
        Fx.AddFxFlippedListener(this);
        Fx.AddFxFlippedRemovedListener(this);
        BattleController.OnPaused += OnPaused;
    }

    /// <summary>The battle sets the size; the sign of the horizontal scale stays, because it says which way the effect looks.</summary>
    public override float Scale
    {
        set
        {
            float scale = value * Measures.FigureScale;
            Node.Scale = new Vector2(Node.Scale.X < 0 ? -scale : scale, scale);
        }
    }

    /// <summary>An effect around its caster follows him to where he is drawn. The effect of a cone moves ahead of him, to the units that it hits.</summary>
    protected override void OnMoved()
    {
        if (Fx is not { hasAbility: true } || Contexts.ability.GetEntityWithId(Fx.ability.Id) is not { } ability
            || Contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { hasView: true, view.Value: UnitViewController caster }) return;
        if (Contexts.meta.config.value.Fx.GetById(Fx.fxDataId.Value)?.VFxType == VFxType.Unit) Node.Position += caster.Aside;
        else if (ability.abilityInfo.Data.Effects is [{ m_Shape: { m_Type: AbilityEffectShapeType.Cone } cone }, ..])
            Node.Position += new Vector2((caster.Unit.isFlipped ? -1 : 1) * MiddleOfCone * cone.m_Radius.Value(ability.abilityInfo.Level) * Field.Unit, 0);
    }

    public void OnFlipped(FxEntity entity) => Node.Scale = Node.Scale with { X = -MathF.Abs(Node.Scale.X) };
    public void OnFlippedRemoved(FxEntity entity) => Node.Scale = Node.Scale with { X = MathF.Abs(Node.Scale.X) };

    protected virtual void OnPaused(bool paused) => particles.IsPaused = paused;

    public override void OnEntityDestroy()
    {
        Fx.RemoveFxFlippedListener(this);
        Fx.RemoveFxFlippedRemovedListener(this);
        BattleController.OnPaused -= OnPaused;
        if (!Outlives(particles)) base.OnEntityDestroy();
    }

    /// <summary>Lets an effect that is still visible play to its end when the last blow has ended the fight.</summary>
    protected bool Outlives(EffectNode effect)
    {
        if (Contexts.gameState is not { hasState: true, state.Value: BattleState.StageOver }
            || effect is not { IsDestroyed: false, ActiveSelf: true, IsAlive: true }) return false;
        effect.EndsAlone = true;
        if (effect.Loops) effect.Stop();
        return true;
    }
}
