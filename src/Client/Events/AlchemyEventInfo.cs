namespace Tyrmoria.Client;

/// <summary>The event in which materials are cooked. Each dish brings points, and points fill a book of rewards.</summary>
public sealed class AlchemyEventInfo(AlchemyEventData data) : EventInfo(data.Id)
{
    DateTime m_LastReagentCollectTime;
    bool m_IsInited;

    static Inventory Inventory => PlayerProfile.Instance.Inventory;

    public override GameEventType Type => GameEventType.Alchemy;
    public override GameHelperMechanic HelperMechanic => GameHelperMechanic.EventAlchemy;
    public int CurrentPoints { get; private set; }

    public AlchemyEventData GetData() => data;
    public override string? GetEventSpritePath() => data.GetEventSpritePath();
    public override string GetName() => Localization.Get(data.Name ?? "");
    public override bool NeedShowBuildingNotification() => !NeedUpdateState() && (CanCreateAlchemy() || IsFreeReagentAvailable());
    protected override bool NeedUpdateStateInternal() => !m_IsInited;

    protected override void UpdateState(JsonObject json)
    {
        (CurrentPoints, m_LastReagentCollectTime) = (json.GetInt("score"), json.GetTime("lastReagentCollect"));
        m_IsInited = true;
    }

    public bool IsAllRewardsTaken() => data.Rewards.Length == 0 || CurrentPoints >= data.Rewards[^1].RequiredPoints;
    public AlchemyEventReward? GetNextReward() => Array.Find(data.Rewards, reward => reward.RequiredPoints > CurrentPoints);
    public AlchemyEventReward? GetLastReceivedReward() =>
        data.Rewards.Where(reward => reward.RequiredPoints <= CurrentPoints).MaxBy(static reward => reward.RequiredPoints);

    public DateTime GetNextFreeReagentTime() => data.GetNextFreeReagentTime(m_LastReagentCollectTime);
    public bool IsFreeReagentAvailable() => GetNextFreeReagentTime() <= ServerTime.UtcNow;

    public static bool HasReagent(AlchemyEventCase recipe) => Inventory.GetMaterialsAmount(recipe.ReagentMaterialId) >= recipe.ReagentMaterialAmount;
    public static bool HasSource(AlchemyEventCase recipe) => Inventory.GetMaterialsAmount(recipe.SourceMaterialId) >= recipe.SourceMaterialAmount;

    /// <summary>How much of this material a dish needs; 0 if no recipe uses it.</summary>
    public int AmountOfDish(string? materialId) => data.Cases.Max(recipe =>
        materialId == recipe.SourceMaterialId ? recipe.SourceMaterialAmount : materialId == recipe.ReagentMaterialId ? recipe.ReagentMaterialAmount : 0);

    /// <summary>The player has enough for one of the recipes.</summary>
    public bool CanCreateAlchemy() => Array.Exists(data.Cases, static recipe => HasSource(recipe) && HasReagent(recipe));

    /// <summary>The player must have both ingredients.</summary>
    /// <param name="cooked">called with the dish, and with the reward if a page of the book is full now; all of it is booked already</param>
    public void Create(AlchemyEventCase recipe, Action<PaymentResult, PaymentResult?> cooked, Action gone) => Perform("do_alchemy", reply =>
    {
        JsonObject result = reply.Needed("result");
        Inventory.RemoveMaterial(recipe.ReagentMaterialId, recipe.ReagentMaterialAmount);
        Inventory.RemoveMaterial(recipe.SourceMaterialId, recipe.SourceMaterialAmount);
        CurrentPoints += recipe.AlchemyPoints;
        PaymentResult dish = Helper.ParsePaymentResponse(result.Needed("lootbox"));
        PaymentResult? page = result.Get<JsonObject>("reward") is { } told ? Helper.ParsePaymentResponse(told) : null;
        Helper.AddPaymentResultToProfile(dish);
        if (page is not null) Helper.AddPaymentResultToProfile(page);
        cooked(dish, page);
    }, gone, ("caseId", recipe.Id));

    /// <summary>Only while a free spice is available.</summary>
    public void CollectFreeReagent(Action collected, Action gone) => Perform("get_free_reagent", reply =>
    {
        m_LastReagentCollectTime = reply.GetTime("now");
        Inventory.AddMaterial(data.FreeReagentId, data.FreeReagentAmount);
        collected();
    }, gone);

    /// <summary>The player must have the crystals.</summary>
    public void BuyReagent(AlchemyEventCase recipe, Action bought, Action gone) => Perform("purchase_reagent", _ =>
    {
        PlayerProfile.Instance.TrySpendGems(recipe.ReagentPurchasePrice);
        Inventory.AddMaterial(recipe.ReagentMaterialId, recipe.ReagentPurchaseAmount);
        bought();
    }, gone, ("materialId", recipe.ReagentMaterialId));
}
