namespace Tyrmoria.Client;

public enum AdOfferCurrency { RewardedVideo = 0, Survey = 1 }

/// <summary>One chest of the Errand Board.</summary>
public sealed class AdOfferData(JsonObject json)
{
    /// <summary>Counted from 1: the offer with the next number follows.</summary>
    public readonly int m_Id = json.GetInt("id");
    public readonly string? m_LootboxId = json.GetString("lootbox_id", null);
    public readonly AdOfferCurrency m_Currency = json.GetEnum("currency", AdOfferCurrency.RewardedVideo, ignoreCase: true);

    /// <summary>The price in steps.</summary>
    public readonly int m_Price = json.GetInt("price");

    /// <summary>Seconds; 0 or less for no limit.</summary>
    public readonly int m_Duration = json.GetInt("duration");
    public readonly int m_MaxPurchases = json.GetInt("max_purchases");

    public bool IsValid() => LootboxesDataStorage.Instance.GetById(m_LootboxId) is not null;
}

/// <summary>A place on the Errand Board. It shows one of its offers at a time.</summary>
public sealed class AdOfferSlotData(JsonObject json)
{
    public readonly string? m_Id = json.GetString("id", null);
    public readonly int m_Order = json.GetInt("order");

    /// <summary>Its name in <see cref="AppAnalytics"/>.</summary>
    public readonly string? m_AnalyticsKey = json.GetString("analytics", null);
    public readonly AdOfferData[] m_Offers = [.. json.Objects("offers").Select(static offer => new AdOfferData(offer))];

    /// <summary>Null also for an offer whose chest the balance doesn't know.</summary>
    public AdOfferData? GetOffer(int id) => Array.Find(m_Offers, offer => offer.m_Id == id && offer.IsValid());
}

/// <summary>What can be earned at the Errand Board. The list comes with the game, and a server may have a newer one.</summary>
public sealed class AdOffersConfig : GameManagerSingleton<AdOffersConfig>, IGameManager
{
    public IReadOnlyList<AdOfferSlotData> m_Slots { get; private set; } = [];

    /// <summary>How long it takes until the next step can be taken.</summary>
    public TimeSpan StepTime { get; private set; }

    /// <summary>Changes everything or nothing: if the new board can't be read, the old one stays.</summary>
    public void Init(JsonObject config) => (m_Slots, StepTime) =
        ([.. config.NeededList("slots").Objects().Select(static slot => new AdOfferSlotData(slot)).OrderBy(static slot => slot.m_Order)],
        TimeSpan.FromSeconds(config.GetInt("step_seconds", 0)));

    public void Reset() => m_Slots = [];

    public AdOfferSlotData? GetSlot(string? id) => m_Slots.FirstOrDefault(slot => slot.m_Id == id);
}
