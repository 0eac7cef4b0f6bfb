using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>A hero who gets faster with every wound, and looks it.</summary>
sealed class UnitAnimationFxHasteController : UnitAnimationFxController, IHealthListener
{
    public SceneObject[] Haste { get; init; } = [];

    public override void Initialize(UnitViewController unitView)
    {
        base.Initialize(unitView);
        WoundSteps.Show(Haste, -1);
        unitView.Unit.AddHealthListener(this);
    }

    public void OnHealth(UnitEntity entity, float value) => WoundSteps.Show(Haste, entity, value);

    public override void OnKilled(UnitEntity entity)
    {
        WoundSteps.Show(Haste, -1);
        base.OnKilled(entity);
    }

    public override void OnEntityDestroy(UnitViewController unitView)
    {
        unitView.Unit.RemoveHealthListener(this);
        base.OnEntityDestroy(unitView);
    }
}
