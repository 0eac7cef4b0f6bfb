namespace Tyrmoria.Client;

/// <summary>Chests that victories have left in the castle. They open with time, one after the other, or at once for crystals.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnLootboxesChanged;

    /// <summary>By their places.</summary>
    public LootboxInfo?[] Lootboxes { get; private set; } = new LootboxInfo?[Constants.MaxLootboxesSlots];

    /// <summary>Whoever has never had a chest has no places for them either.</summary>
    public bool HasLootboxPlaces { get; private set; }

    void ReadLootboxes(JsonObject profile)
    {
        Lootboxes = new LootboxInfo?[Constants.MaxLootboxesSlots];
        HasLootboxPlaces = profile.ContainsKey("lootboxes");
        if (HasLootboxPlaces) profile.ReadEach("lootboxes", chest => Place(new LootboxInfo(chest)));
    }

    /// <summary>It has come with a victory.</summary>
    public LootboxInfo AddLootbox(JsonObject told)
    {
        LootboxInfo chest = new(told) { IsFresh = true };
        Place(chest);
        HasLootboxPlaces = true;
        OnLootboxesChanged.RaiseSafely();
        return chest;
    }

    void Place(LootboxInfo chest)
    {
        if (chest.m_SlotNum is >= 0 and < Constants.MaxLootboxesSlots) Lootboxes[chest.m_SlotNum] = chest;
    }

    public bool IsAnyLootboxOpening() => Array.Exists(Lootboxes, static chest => chest?.GetState() == LootboxState.Opening);

    public bool TryStartOpening(LootboxInfo chest)
    {
        if (IsAnyLootboxOpening() || !chest.StartOpen()) return false;
        GameRequest.StartOpeningLootbox(chest.m_Id!, reply => chest.SetOpenEndServerTime(reply.GetTime("open_end_time")));
        return true;
    }

    /// <summary>What is left of its time costs crystals.</summary>
    /// <param name="opened">gets what was in it, booked already</param>
    public bool TryOpenLootbox(LootboxInfo chest, Action<PaymentResult> opened)
    {
        int price = chest.GetInstantOpenPrice();
        if (!Array.Exists(Lootboxes, known => known == chest) || price > 0 && !TrySpendGems(price, redirectToShopOnFail: true)) return false;
        chest.SetInstantlyOpened();
        Lootboxes[chest.m_SlotNum] = null;
        OnLootboxesChanged.RaiseSafely();
        GameRequest.OpenLootbox(chest.m_Id!, price, reply =>
        {
            PaymentResult content = Helper.ParsePaymentResponse(reply.Get<JsonObject>("reward") ?? []);
            Helper.AddPaymentResultToProfile(content);
            opened(content);
        });
        return true;
    }
}
