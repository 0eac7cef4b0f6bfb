namespace Tyrmoria.Battle;

/// <summary>Applies a changed speed to a unit that is already moving.</summary>
public sealed class UnitMoveSpeedSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.MoveSpeed))
{
    protected override bool Filter(UnitEntity unit) => unit is { hasMoveSpeed: true, hasMove: true } && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units) unit.ReplaceMove(unit.move.Target, unit.GetMoveSpeed());
    }
}
