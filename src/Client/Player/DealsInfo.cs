/*
 * Counts the purchases of one deal and drops the count once the timer of its category, reckoned
 * from the last purchase, has run out. No event does this: GetPurchaseCount calls TryRefreshDeal
 * first, so the count expires when it is asked for. PurchaseDeal stores the count and time that
 * the next check uses.
 */
namespace Tyrmoria.Client;

/// <summary>How often a deal was bought since its day, week or month began.</summary>
public sealed class DealsInfo(string id)
{
    int m_Purchases;
    DateTime m_PurchaseTime = PlayerProfile.Never;

    public DealsInfo(JsonObject json) : this(json.Get<string>("id")!)
    {
        m_Purchases = json.GetInt("purchase_count", 0);
        m_PurchaseTime = json.GetTime("purchase_date");
    }

    public string m_Id => id;
    DealsData Data => DealsDataStorage.Instance.GetById(id) ?? throw new InvalidOperationException($"There is no deal '{id}'");

    public int GetPurchaseCount()
    {
        TryRefreshDeal();
        return m_Purchases;
    }

    public bool IsPurchasable() => GetPurchaseCount() < Data.MaxPurchases;
    public bool IsFree() => IsFreeDaily(Data);
    internal static bool IsFreeDaily(DealsData deal) => deal.Category == DealsCategory.Daily && deal.IsFree();

    /// <param name="json">the server's reply, which may contain the count and the time</param>
    public void PurchaseDeal(JsonObject json)
    {
        // A reply without a count adds one to the local count: 2 becomes 3.
        m_Purchases = json.GetInt("count", m_Purchases + 1);
        m_PurchaseTime = json.GetTime("updated_at", ServerTime.UtcNow);
    }

    public void TryRefreshDeal()
    {
        // At 0 nothing can expire, and Data, which throws for an unknown id, isn't read.
        if (m_Purchases == 0 || Helper.ParseGameTimer(Data.Category.TimerId, m_PurchaseTime) > ServerTime.UtcNow) return;
        m_Purchases = 0;
        m_PurchaseTime = PlayerProfile.Never;
    }
}
