using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The effects of a unit that changes as it loses health: one step of them is shown at a time.</summary>
abstract class UnitAnimationFxWoundsController : UnitAnimationFxController, IHealthListener
{
    protected abstract SceneObject[] Steps { get; }

    public override void Initialize(UnitViewController unitView)
    {
        foreach (SceneObject step in Steps) AddFlipping(step as Node);
        base.Initialize(unitView);
        WoundSteps.Show(Steps, -1);
        unitView.Unit.AddHealthListener(this);
    }

    public void OnHealth(UnitEntity entity, float value) => WoundSteps.Show(Steps, entity, value);

    public override void OnKilled(UnitEntity entity)
    {
        WoundSteps.Show(Steps, -1);
        base.OnKilled(entity);
    }

    public override void OnEntityDestroy(UnitViewController unitView)
    {
        unitView.Unit.RemoveHealthListener(this);
        base.OnEntityDestroy(unitView);
    }
}

/// <summary>The light on a unit that gets faster with its wounds.</summary>
sealed class UnitAnimationFxHasteController : UnitAnimationFxWoundsController
{
    public SceneObject[] Haste { get; init; } = [];
    protected override SceneObject[] Steps => Haste;
}

/// <summary>The light on a unit that strikes harder with its wounds.</summary>
sealed class UnitAnimationFxAxeController : UnitAnimationFxWoundsController
{
    public SceneObject[] Axe { get; init; } = [];
    protected override SceneObject[] Steps => Axe;
}
