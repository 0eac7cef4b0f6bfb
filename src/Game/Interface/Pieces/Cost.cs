namespace Tyrmoria.Game;

/// <summary>What something costs, and whether the player has it.</summary>
public readonly record struct Cost
{
    enum Kind { Nothing, Gold, Gems, Material }

    readonly Kind m_Kind;
    readonly MaterialData? m_Material;

    Cost(Kind kind, int amount, MaterialData? material = null) => (m_Kind, Amount, m_Material) = (amount > 0 ? kind : Kind.Nothing, amount, material);

    public static readonly Cost Free;

    /// <summary>An amount of 0 or less is free, as for all costs.</summary>
    public static Cost Gold(int amount) => new(Kind.Gold, amount);
    public static Cost Gems(int amount) => new(Kind.Gems, amount);

    /// <summary>By its id; a material that stands for gold or crystals is paid in these.</summary>
    public static Cost Of(string? materialId, int amount) => Of(MaterialsDataStorage.Instance.GetById(materialId), amount);

    public static Cost Of(MaterialData? material, int amount) => material?.MaterialType switch
    {
        null => Free,
        MaterialType.Gold => Gold(amount),
        MaterialType.Crystals => Gems(amount),
        _ => new(Kind.Material, amount, material),
    };

    public int Amount { get; }
    public bool IsFree => m_Kind == Kind.Nothing;
    public bool IsCrystals => m_Kind == Kind.Gems;

    public string? Icon => m_Kind switch
    {
        Kind.Gold => "i_gold",
        Kind.Gems => "i_crystals",
        Kind.Material => ResourcesHelper.GetSprite(m_Material!.GetIconPath()),
        _ => null,
    };

    /// <summary>The name of the material, because its price shows only a small picture. Null for gold and crystals, which every player knows.</summary>
    public string? MaterialName => m_Material?.GetFullName();

    public int Owned => m_Kind switch
    {
        Kind.Gold => PlayerProfile.Instance.Gold,
        Kind.Gems => PlayerProfile.Instance.Gems,
        Kind.Material => PlayerProfile.Instance.Inventory?.GetMaterialsAmount(m_Material!.Id) ?? 0,
        _ => 0,
    };

    public bool IsAffordable => IsFree || Owned >= Amount;

    /// <summary>Takes the price from the player, or says that there isn't enough and leads to a screen where there is more.</summary>
    public bool TrySpend() => m_Kind switch
    {
        Kind.Gold => PlayerProfile.Instance.TrySpendGold(Amount, redirectToShopOnFail: true),
        Kind.Gems => PlayerProfile.Instance.TrySpendGems(Amount, redirectToShopOnFail: true),
        Kind.Material => TrySpendMaterial(m_Material!.Id),
        _ => true,
    };

    bool TrySpendMaterial(string id)
    {
        if (IsAffordable)
        {
            PlayerProfile.Instance.Inventory.RemoveMaterial(id, Amount);
            return true;
        }
        Navigator.Current.TellShortOf(id, MissingMaterial.Words(id));
        return false;
    }
}
