using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>The currencies that the code names exist, and so do a dust of each quality, a stone of each kind, and souls and a card of each hero.</summary>
sealed class MaterialsExist : ICheck
{
    static readonly MaterialType[] s_Currencies =
    [
        MaterialType.Gem, MaterialType.Sand, MaterialType.GuildCoin, MaterialType.EnergyRefreshTicket, MaterialType.EnergyConsumeTicket,
        MaterialType.BossToken, MaterialType.PvpToken, MaterialType.SiegeToken, MaterialType.EventFieldOfDreamsHammer, MaterialType.Gold,
        MaterialType.Crystals, MaterialType.Experience, MaterialType.UnitLevelingDust, MaterialType.GuildLevelCoin, MaterialType.HeroEssence
    ];

    static readonly ItemQuality[] s_DustQualities =
        [ItemQuality.Common, ItemQuality.Uncommon, ItemQuality.Rare, ItemQuality.Epic, ItemQuality.Legendary];

    public IEnumerable<string> Run(JsonElement balance)
    {
        MaterialsDataStorage materials = MaterialsDataStorage.Instance;
        foreach (MaterialType type in s_Currencies)
            if (materials.Records.Count(material => material.MaterialType == type) is var count && count != 1)
                yield return $"materials: {count} of the type {type}, not 1";
        foreach (ItemQuality quality in s_DustQualities)
            if (materials.GetDustData(quality) is null) yield return $"materials: no {quality} dust";
        for (SoulStoneType type = SoulStoneType.Guild; type <= SoulStoneType.Arena; type++)
            if (!SoulStonesDataStorage.Instance.Records.Any(stone => stone.StoneType == type))
                yield return $"soul_stones: none of the type {type}";
        foreach (UnitData hero in UnitsDataStorage.Instance.GetAllHeroes())
        {
            if (hero.SoulData is null) yield return $"materials: no souls of '{hero.Id}'";
            if (materials.GetUnitHeroData(hero.Id) is null) yield return $"materials: no card of '{hero.Id}'";
        }
    }
}
