namespace Tyrmoria.Battle;

/// <summary>
/// Measures out the player's nine cells: three columns of three, the front column first. Enemies stand on the same
/// cells mirrored.
/// </summary>
public sealed class BattlefieldInitializeSystem(Contexts contexts) : IInitializeSystem
{
    const int Columns = 3, Rows = Constants.CellsInArmy / Columns;

    /// <summary>Cells that lie behind one another, the rearmost first.</summary>
    static readonly int[][] s_Lines = [[6, 3, 0], [7, 4, 1], [8, 5, 2]];

    public void Initialize()
    {
        // The width is divided into seven parts: three columns for each side and the strip between them. Cells lie in the middle of their column.
        const float columnWidth = BattleConstants.FieldWidth / (2 * Columns + 1);
        const float rowHeight = BattleConstants.FieldHeight / Rows;
        Vector3D[] cells = new Vector3D[Constants.CellsInArmy];
        for (int i = 0; i < cells.Length; i++) cells[i] = new(-columnWidth * (1 + i / Rows), 0, rowHeight * (1 - i % Rows));
        contexts.meta.SetField(cells, s_Lines);
    }
}
