namespace Tyrmoria.Client;

/// <summary>Where a hero whom somebody wants may come from, as the balance has it.</summary>
public static class SoulSources
{
    /// <summary>The stones that may hold him in person, and that the player can have.</summary>
    public static IEnumerable<MaterialData> Stones(UnitData hero) =>
        from stone in SoulStones.List()
        where LootsDataStorage.Instance.GetById(stone.LootId)?.m_Materials
            .Any(entry => MaterialsDataStorage.Instance.GetById(entry.m_MaterialId)?.UnitId == hero.Id) == true
        select MaterialsDataStorage.Instance.GetById(stone.MaterialId) into material where material is not null select material;

    /// <summary>The first and the last mission whose chests may hold his souls; none when there is no such mission any more: nobody wins one twice.</summary>
    public static (int First, int Last)? Missions(UnitData hero, MissionDifficulty difficulty)
    {
        int[] numbers = [.. MissionsDataStorage.Instance.Records
            .Where(mission => !PlayerProfile.Instance.IsMissionCompleted(mission.Id, difficulty)
                && Array.Exists(mission.GetLootboxData(difficulty), chest => MayHold(chest.m_Id, hero.SoulData?.Id)))
            .Select(static mission => mission.GetMissionNumber()).Where(static number => number > 0)];
        return numbers.Length == 0 ? null : (numbers.Min(), numbers.Max());
    }

    static bool MayHold(string? chest, string? soul) =>
        LootboxesDataStorage.Instance.GetById(chest)?.m_LootList.Any(drop => LootsDataStorage.Instance.GetById(drop.m_Id)?.HasMaterial(soul) == true) == true;
}
