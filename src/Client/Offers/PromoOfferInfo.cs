namespace Tyrmoria.Client;

/// <summary>How an offer is paid.</summary>
public enum PromoOfferPrice { Undefined = -1, Gold = 1, Crystals = 2, Ad = 3, Material = 4 }

/// <summary>A special offer that the server makes to the player for a while.</summary>
/// <param name="instanceId">identifies one appearance of the offer: the same offer may come again with another end</param>
public sealed class PromoOfferInfo(string instanceId, string gameDataId, string vrekName)
{
    public string m_InstanceId { get; } = instanceId;

    /// <summary>Both names are sent back when the offer is bought.</summary>
    public string m_GameDataId { get; } = gameDataId;
    public string m_VrekName { get; } = vrekName;

    public DateTime End { get; private set; }

    /// <summary>Terms of the title and the description.</summary>
    public string Name { get; private set; } = "";
    public string Description { get; private set; } = "";

    /// <summary>What the contents cost elsewhere, divided by the price.</summary>
    public float Value { get; private set; }
    public int Gold { get; private set; }
    public int Crystals { get; private set; }
    public string? Icon { get; private set; }
    public string? ArtTemplate { get; private set; }
    public string? ArtPortraitTemplate { get; private set; }

    /// <summary>Ids of the loot tables that the offer gives.</summary>
    public IReadOnlyList<string> Loots { get; private set; } = [];

    public PromoOfferPrice PriceType { get; private set; } = PromoOfferPrice.Undefined;
    public string? PriceMaterialId { get; private set; }
    public int PriceAmount { get; private set; }

    /// <summary>The highest is shown first.</summary>
    public int Priority { get; private set; }
    public int Stars { get; private set; }

    /// <summary>The offer may open by itself.</summary>
    public bool ForceShow { get; set; }

    /// <summary>The offer may open by itself right after the player has entered the game.</summary>
    public bool LoginShow { get; private set; }

    public void UpdateInfo(JsonObject json, DateTime end)
    {
        End = end;
        Name = json.GetString("name", null) ?? "";
        Description = json.GetString("description", null) ?? "";
        Value = json.GetFloat("value", 0);
        (Gold, Crystals) = (json.GetInt("gold", 0), json.GetInt("crystals", 0));
        (Icon, ArtTemplate, ArtPortraitTemplate) = (json.GetString("icon", null), json.GetString("art", null), json.GetString("art_portrait", null));
        (Priority, Stars) = (json.GetInt("priority", 0), json.GetInt("stars", 0));
        (ForceShow, LoginShow) = (json.GetBool("force_show", true), json.GetBool("login_show", true));
        Loots = [.. json.Objects("slots").OrderBy(static slot => slot.GetInt("slot", 0))
            .Select(static slot => slot.GetString("loot_id", null)).OfType<string>().Where(static id => id.Length > 0)];
        JsonObject? price = json.Get<JsonObject>("price");
        PriceType = (PromoOfferPrice)(price?.GetInt("type") ?? (int)PromoOfferPrice.Undefined);
        (PriceMaterialId, PriceAmount) = (price?.GetString("material_id", null), price?.GetInt("amount", 0) ?? 0);
    }

    public bool IsAvailable() => PriceType != PromoOfferPrice.Undefined && End > ServerTime.UtcNow;

    /// <summary>The hero whose souls the offer contains, or null.</summary>
    public UnitData? GetHero() => UnitsDataStorage.Instance.GetById(Loots.Select(static id => LootsDataStorage.Instance.GetById(id))
        .FirstOrDefault(static loot => loot?.LootType == LootItemType.SingleSoul)?.m_SingleMaterial?.UnitId);

    /// <summary>The offer contains souls of a hero whom the player has already.</summary>
    public bool IsHeroKnown() => GetHero() is { } hero && PlayerProfile.Instance.FindHeroByGameDataId(hero.Id) is not null;

    public bool HasArtPortrait() => !string.IsNullOrEmpty(ArtPortraitTemplate);
    public int GetDiscountInPercents() => Value <= 0 ? 0 : (int)MathF.Floor(100 - 100 / Value);

    public bool CanPurchase() => IsAvailable() && PriceType switch
    {
        PromoOfferPrice.Gold => PlayerProfile.Instance.EnoughGold(PriceAmount),
        PromoOfferPrice.Crystals => PlayerProfile.Instance.EnoughGems(PriceAmount),
        PromoOfferPrice.Material => PlayerProfile.Instance.Inventory.GetMaterialsAmount(PriceMaterialId) >= PriceAmount,
        PromoOfferPrice.Ad => true,
        _ => false,
    };
}
