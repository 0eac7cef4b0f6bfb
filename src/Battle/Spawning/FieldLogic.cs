/*
 * Answers two questions about places on the field: whether two units share a line of cells, and
 * whether a unit's body fits at a point.
 */
namespace Tyrmoria.Battle;

public static class FieldLogic
{
    public static bool AreUnitsFromSameLine(FieldComponent field, UnitEntity a, UnitEntity b)
    {
        if (!a.hasFieldCell || !b.hasFieldCell) return false;
        foreach (int[] line in field.Lines)
        {
            bool hasA = line.AsSpan().Contains(a.fieldCell.Index), hasB = line.AsSpan().Contains(b.fieldCell.Index);
            // The first line that holds either cell decides, as a cell belongs to one line: 6 and
            // 3 give true, 6 and 4 false.
            if (hasA || hasB) return hasA && hasB;
        }
        return false;
    }

    /// <summary>Whether the unit could stand there with its whole body inside the field.</summary>
    public static bool IsUnitPointInBounds(UnitEntity unit, Vector3D point)
    {
        float width = BattleConstants.FieldHalfWidth - unit.colliderRadius.Value, height = BattleConstants.FieldHalfHeight - unit.colliderRadius.Value;
        return -width < point.X && point.X < width && -height < point.Z && point.Z < height;
    }
}
