namespace Tyrmoria.Battle;

/// <summary>Stores in each sector the unit that stands on it.</summary>
public sealed class SpawnSectorAttachUnitSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.FieldCell))
{
    protected override bool Filter(UnitEntity unit) => unit is { hasFieldCell: true, isSidePlayer: true, isDestroyed: false };

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units) contexts.spawnSector.GetEntityWithSectorIndex(unit.fieldCell.Index)?.ReplaceTacticsUnit(unit);
        if (SpawnSectorLogic.IsArmyComplete(contexts)) SpawnSectorLogic.UpdateHighlight(contexts);
    }
}
