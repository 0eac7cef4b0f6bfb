namespace Tyrmoria.Battle;

/// <summary>Lays out the sectors in which the player arranges the army.</summary>
public sealed class SpawnSectorsInitializeSystem(Contexts contexts) : IInitializeSystem
{
    public const string SectorAsset = "Prefabs/Battle/SpawnSector";

    public void Initialize()
    {
        if (contexts.gameState.isBattleStarted) return;
        Vector3D[] cells = contexts.meta.field.Cells;
        for (int i = 0; i < cells.Length; i++)
        {
            SpawnSectorEntity sector = contexts.spawnSector.CreateEntity();
            sector.AddPosition(cells[i]);
            sector.AddAsset(SectorAsset);
            sector.AddSectorIndex(i);
        }
    }
}
