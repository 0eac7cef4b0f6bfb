namespace Tyrmoria.Client;

/// <summary>Chests that victories have left in the castle. They open with time, one after the other, or at once for crystals.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnLootboxesChanged;

    /// <summary>By the numbers of their places.</summary>
    public LootboxInfo?[] Lootboxes { get; private set; } = new LootboxInfo?[Constants.MaxLootboxesSlots];

    /// <summary>False until the player gets the first chest: until then there are no places for chests.</summary>
    public bool HasLootboxPlaces { get; private set; }

    void ReadLootboxes(JsonObject profile)
    {
        Lootboxes = new LootboxInfo?[Constants.MaxLootboxesSlots];
        HasLootboxPlaces = profile.ContainsKey("lootboxes");
        if (HasLootboxPlaces) profile.ReadEach("lootboxes", chest => Place(new LootboxInfo(chest)));
    }

    /// <summary>Adds a chest that came with a victory.</summary>
    public LootboxInfo AddLootbox(JsonObject told)
    {
        GoOnThawing();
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

    /// <summary>Lets the next chest thaw when one is ready. Code that shows chests calls it first, because they change with time alone.</summary>
    public void GoOnThawing() => GoOnThawing(hasChanged: false);

    void GoOnThawing(bool hasChanged) => Thawing.GoOn([.. Lootboxes.OfType<LootboxInfo>()], ServerTime.UtcNow, hasChanged);

    /// <summary>The time that is left costs crystals.</summary>
    /// <param name="opened">called with what was in the chest, which is booked already</param>
    public bool TryOpenLootbox(LootboxInfo chest, Action<PaymentResult> opened)
    {
        GoOnThawing();
        int price = chest.GetInstantOpenPrice();
        if (!Array.Exists(Lootboxes, known => known == chest) || price > 0 && !TrySpendGems(price, redirectToShopOnFail: true)) return false;
        chest.SetInstantlyOpened();
        Lootboxes[chest.m_SlotNum] = null;
        GoOnThawing(hasChanged: true);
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
