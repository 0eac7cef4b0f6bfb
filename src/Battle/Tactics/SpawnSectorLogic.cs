namespace Tyrmoria.Battle;

/// <summary>Free sectors light up once the army is complete: a hero can still be moved there.</summary>
public static class SpawnSectorLogic
{
    /// <summary>The most heroes that an army can have.</summary>
    public const int ArmySize = 5;

    public static void UpdateHighlight(Contexts contexts)
    {
        bool isComplete = IsArmyComplete(contexts);
        foreach (SpawnSectorEntity sector in Sectors(contexts)) sector.isHighlighted = isComplete && !sector.hasTacticsUnit;
    }

    public static void ClearHighlight(Contexts contexts)
    {
        foreach (SpawnSectorEntity sector in Sectors(contexts)) sector.isHighlighted = false;
    }

    public static bool IsArmyComplete(Contexts contexts) => contexts.meta.groups.value.PlayerLiveUnits.Count == ArmySize;

    static Group<SpawnSectorEntity> Sectors(Contexts contexts) => contexts.spawnSector.GetGroup(SpawnSectorMatcher.SectorIndex);
}
