/*
 * Holds what the shop offers and decides which entries each tab shows. ShopDataStorage fills the
 * records from the "cashbox" table; a tab method then filters them by resource type and by the
 * player's missions, and sorts what is left by tile. Reward and GetIconPath look up materials and
 * lootboxes only when they are called, so those tables must be loaded by then.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Something that the shop sells for crystals.</summary>
public sealed class ShopData : IDataStorageObject, IComparable<ShopData>
{
    /// <summary>
    /// Unknown is the fallback that Init passes for "pack". Such an entry is not for sale, has no
    /// Reward and shows its own m_Icon.
    /// </summary>
    public enum ResType { Unknown = -1, Gold = 0, Lootbox = 3, Energy = 4, Sand = 5, Material = 8 }

    public string Id { get; private set; } = null!;
    public int m_Tile { get; private set; }
    public string? Name { get; private set; }
    public ResType ResourceType { get; private set; }
    public string? m_Icon { get; private set; }
    public int Quantity { get; private set; }
    public int PriceDiamonds { get; private set; }

    /// <summary>The text of its banner; "red_" or "green_" in front is the banner's colour.</summary>
    public string BannerHint { get; private set; } = "";

    public string LootboxId { get; private set; } = "";
    public string MinMissionId { get; private set; } = "";
    public string MaxMissionId { get; private set; } = "";
    public string? MaterialId { get; private set; }

    public bool Init(JsonElement json)
    {
        // The id is read first so that a failure in a later field is reported with this id;
        // without one, the storage can name only the row.
        Id = json.TextOrNone("id")!;
        // Tile, quantity and price have no fallback: if one of these keys is missing, loading the
        // table fails.
        m_Tile = json.GetInt("tile");
        Name = json.TextOrNone("name");
        ResourceType = json.Name("pack", ResType.Unknown);
        m_Icon = json.TextOrNone("icon");
        Quantity = json.GetInt("quantity");
        PriceDiamonds = json.GetInt("price_diamonds");
        BannerHint = json.TextOrEmpty("banner_hint");
        LootboxId = json.TextOrEmpty("lootbox_id");
        MinMissionId = json.TextOrEmpty("min_mission_id");
        // An empty maximum means no upper limit. An empty minimum has no such case here: it is
        // passed to IsMissionCompleted as it is.
        MaxMissionId = json.TextOrEmpty("max_mission_id");
        MaterialId = json.TextOrNone("material_id");
        return true;
    }

    /// <summary>What the player gets; null if it is drawn by chance.</summary>
    public (MaterialData Material, int Amount)? Reward => (ResourceType == ResType.Gold ? MaterialsDataStorage.Instance.Gold
        : ResourceType == ResType.Material ? MaterialsDataStorage.Instance.GetById(MaterialId) : null) is { } material ? (material, Quantity) : null;

    public int CompareTo(ShopData? other) => m_Tile.CompareTo(other?.m_Tile ?? 0);

    /// <summary>
    /// A lootbox entry with an id takes the icon of that lootbox, and gets null rather than m_Icon
    /// if the id is unknown. Without an id it falls through to m_Icon.
    /// </summary>
    public string? GetIconPath() => ResourceType switch
    {
        ResType.Lootbox when LootboxId != "" => LootboxesDataStorage.Instance.GetById(LootboxId)?.GetIconPath(),
        ResType.Material => MaterialsDataStorage.Instance.GetById(MaterialId)?.GetIconPath(),
        _ => m_Icon
    };

    /// <summary>Energy and sand are never for sale.</summary>
    public bool IsForSale(ICampaignProgress player) =>
        ResourceType == ResType.Gold || ResourceType is ResType.Lootbox or ResType.Material && IsMissionWindowOpen(player);

    /// <summary>Whether the player has come far enough for it, and not too far.</summary>
    public bool IsMissionWindowOpen(ICampaignProgress player) => player.IsMissionCompleted(MinMissionId, MissionDifficulty.Normal)
        && (MaxMissionId == "" || !player.IsMissionCompleted(MaxMissionId, MissionDifficulty.Normal));
}

public sealed class ShopDataStorage() : BaseDataStorage<ShopData, ShopDataStorage>("cashbox")
{
    /// <summary>
    /// Needs no player, since IsForSale lets gold through without looking at missions.
    /// </summary>
    public List<ShopData> GetCashboxTabShopData() => Sorted(static entry => entry.ResourceType == ShopData.ResType.Gold);
    public List<ShopData> GetChestsTabShopData(ICampaignProgress player) =>
        Sorted(entry => entry.ResourceType == ShopData.ResType.Lootbox && entry.IsForSale(player));
    /// <summary>
    /// Leaves out gold only, so a lootbox that is for sale appears here as well as in the chests
    /// tab.
    /// </summary>
    public List<ShopData> GetDiamondsTabShopData(ICampaignProgress player) =>
        Sorted(entry => entry.ResourceType != ShopData.ResType.Gold && entry.IsForSale(player));

    /// <summary>
    /// Builds a new list on each call, so callers may change it. Order uses CompareTo and is
    /// stable: entries on the same tile keep their order in the table.
    /// </summary>
    List<ShopData> Sorted(Func<ShopData, bool> isShown) => [.. Records.Where(isShown).Order()];
}
