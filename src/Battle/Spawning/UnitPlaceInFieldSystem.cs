/*
 * Looks up the position of the cell, pushes it inwards until the unit's body fits the field, and
 * mirrors x for units that are not on the player's side.
 */
namespace Tyrmoria.Battle;

/// <summary>Puts a unit on its cell, again whenever a cell is assigned to it.</summary>
public sealed class UnitPlaceInFieldSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.FieldCell))
{
    protected override bool Filter(UnitEntity unit) => unit.hasFieldCell;

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            Vector3D[] cells = contexts.meta.field.Cells;
            int index = unit.fieldCell.Index;
            // The casts turn a negative index into a huge number, so one comparison covers both
            // ends; an index out of range puts the unit at the origin.
            Vector3D cell = (uint)index < (uint)cells.Length ? cells[index] : Vector3D.Zero;
            (float x, float z, float radius) = (cell.X, cell.Z, unit.colliderRadius.Value);
            if (z + radius > BattleConstants.FieldHalfHeight) z = BattleConstants.FieldHalfHeight - radius;
            if (z - radius < -BattleConstants.FieldHalfHeight) z = radius - BattleConstants.FieldHalfHeight;
            // Cells have a negative x until the mirroring below, so only this outer edge is
            // checked.
            if (x - radius < -BattleConstants.FieldHalfWidth) x = radius - BattleConstants.FieldHalfWidth;
            unit.ReplacePosition(new Vector3D(unit.isSidePlayer ? x : -x, 0, z));
        }
    }
}
