namespace Tyrmoria.Client;

public enum AdOfferCurrency { RewardedVideo = 0, Survey = 1 }

/// <summary>One chest of the Errand Board.</summary>
public sealed class AdOfferData(JsonObject json)
{
    /// <summary>From 1: after it comes the one with the next number.</summary>
    public readonly int m_Id = json.GetInt("id");
    public readonly string? m_LootboxId = json.GetString("lootbox_id", null);
    public readonly AdOfferCurrency m_Currency = json.GetEnum("currency", AdOfferCurrency.RewardedVideo, ignoreCase: true);

    /// <summary>The price in steps.</summary>
    public readonly int m_Price = json.GetInt("price");

    /// <summary>Seconds; 0 or less for as long as the player likes.</summary>
    public readonly int m_Duration = json.GetInt("duration");
    public readonly int m_MaxPurchases = json.GetInt("max_purchases");

    public bool IsValid() => LootboxesDataStorage.Instance.GetById(m_LootboxId) is not null;
}

/// <summary>A place on the Errand Board. It shows one of its offers at a time.</summary>
public sealed class AdOfferSlotData(JsonObject json)
{
    public readonly string? m_Id = json.GetString("id", null);
    public readonly int m_Order = json.GetInt("order");

    /// <summary>What it is called in <see cref="AppAnalytics"/>.</summary>
    public readonly string? m_AnalyticsKey = json.GetString("analytics", null);
    public readonly AdOfferData[] m_Offers = [.. json.Objects("offers").Select(static offer => new AdOfferData(offer))];

    /// <summary>None also for one whose chest the balance doesn't know.</summary>
    public AdOfferData? GetOffer(int id) => Array.Find(m_Offers, offer => offer.m_Id == id && offer.IsValid());
}

/// <summary>What can be earned at the Errand Board. It comes with the game, and a newer one may lie on a server.</summary>
public sealed class AdOffersConfig : GameManagerSingleton<AdOffersConfig>, IGameManager
{
    public IReadOnlyList<AdOfferSlotData> m_Slots { get; private set; } = [];

    /// <summary>So long the next step takes to come.</summary>
    public TimeSpan StepTime { get; private set; }

    /// <summary>Whole or not at all: after a board that can't be read, the one before it still counts.</summary>
    public void Init(JsonObject config) => (m_Slots, StepTime) =
        ([.. config.NeededList("slots").Objects().Select(static slot => new AdOfferSlotData(slot)).OrderBy(static slot => slot.m_Order)],
        TimeSpan.FromSeconds(config.GetInt("step_seconds", 0)));

    public void Reset() => m_Slots = [];

    public AdOfferSlotData? GetSlot(string? id) => m_Slots.FirstOrDefault(slot => slot.m_Id == id);
}
