using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>A hero whose blows get harder with every wound, and who looks it.</summary>
sealed class UnitAnimationFxAxeController : UnitAnimationFxController, IHealthListener
{
    public SceneObject[] Axe { get; init; } = [];

    public override void Initialize(UnitViewController unitView)
    {
        base.Initialize(unitView);
        WoundSteps.Show(Axe, -1);
        unitView.Unit.AddHealthListener(this);
    }

    public void OnHealth(UnitEntity entity, float value) => WoundSteps.Show(Axe, entity, value);

    public override void OnKilled(UnitEntity entity)
    {
        WoundSteps.Show(Axe, -1);
        base.OnKilled(entity);
    }

    public override void OnEntityDestroy(UnitViewController unitView)
    {
        unitView.Unit.RemoveHealthListener(this);
        base.OnEntityDestroy(unitView);
    }
}
