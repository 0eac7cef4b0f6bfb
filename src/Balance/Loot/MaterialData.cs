using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Anything that a player owns by the piece: currencies, dusts, souls, hero cards, tokens.</summary>
public sealed class MaterialData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public string? Icon { get; private set; }
    public MaterialType MaterialType { get; private set; }

    /// <summary>The unit that a soul or a card belongs to.</summary>
    public string? UnitId { get; private set; }

    public int Level { get; private set; }
    public int SellPrice { get; private set; }

    /// <summary>How many pieces are sold for that price.</summary>
    public int SellAmount { get; private set; }

    public ItemQuality Quality { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        Icon = json.TextOrNone("icon");
        MaterialType = json.Name("type", MaterialType.Unknown);
        UnitId = json.TextOrNone("unit_id");
        Level = json.GetInt("level");
        SellPrice = json.GetInt("sell_price");
        SellAmount = json.GetInt("sell_amount");
        Quality = Helper.ParseItemQualityAll(json.GetInt("quality", -1));
        return true;
    }

    /// <summary>Souls and cards show their unit.</summary>
    public string? GetIconPath()
    {
        UnitData? unit = MaterialType is MaterialType.Unit or MaterialType.Soul ? UnitsDataStorage.Instance.GetById(UnitId) : null;
        return unit is null ? Icon : unit.GetIconPath();
    }

    /// <summary>As players read it: souls are named after their hero.</summary>
    public string GetFullName() => (MaterialType == MaterialType.Soul ? GetSoulName() : null) ?? Localization.Get(Name ?? "");

    /// <summary>Null if the material belongs to no unit.</summary>
    public string? GetSoulName() =>
        UnitsDataStorage.Instance.GetById(UnitId) is { } unit ? Localization.Format("soul_name", Localization.Get(unit.Name ?? "")) : null;

    /// <summary>A material with a price but without a number of pieces can't be sold.</summary>
    public bool CanSell() => SellPrice > 0 && SellAmount > 0;

    /// <summary>Gold for a number of batches.</summary>
    public int GetSellValue(int batches) => (int)Math.Min((long)batches * SellPrice, int.MaxValue);

    public string GetLongTypeText() => $"{Quality} {MaterialType}";

    public bool HasPriorityInLootboxSorting() => MaterialType is MaterialType.Gem or MaterialType.Sand or MaterialType.GuildCoin
        or MaterialType.EnergyRefreshTicket or MaterialType.EnergyConsumeTicket or MaterialType.BossToken or MaterialType.PvpToken;

    public int GetTypeSortOrderInLootboxes() => MaterialType switch
    {
        MaterialType.Gem or MaterialType.GuildCoin or MaterialType.BossToken or MaterialType.PvpToken => 3,
        MaterialType.Gold or MaterialType.Crystals => 3,
        MaterialType.Sand or MaterialType.EnergyRefreshTicket or MaterialType.EnergyConsumeTicket => 2,
        _ => IsAlchemyReagent() ? -1 : 0
    };

    public int GetTypeSortOrder() => MaterialType switch
    {
        MaterialType.Bottle => 6,
        MaterialType.Scroll => 5,
        MaterialType.Dust => 4,
        MaterialType.Sand => 3,
        MaterialType.Soul => 1,
        _ => IsAlchemyReagent() ? 0 : 2
    };

    bool IsAlchemyReagent() => MaterialType is >= MaterialType.EventAlchemyReagentDust and <= MaterialType.EventAlchemyReagentLegendary;
}
