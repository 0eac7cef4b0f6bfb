namespace Tyrmoria.Client;

/// <summary>Fetches what the squad has gathered on the road: for free, or a full load at once for crystals.</summary>
public static class IdleGrind
{
    /// <summary>Raised with the number of stretches of the road that were collected; 0 for a full load that was bought.</summary>
    public static event Action<int>? OnCollected;

    static IdleGrindInfo Info => PlayerProfile.Instance.IdleGrindInfo;

    /// <param name="shown">called with the loot, which is booked already</param>
    /// <param name="empty">called when there is nothing to fetch yet</param>
    public static void Collect(Action<PaymentResult> shown, Action empty)
    {
        if (!Info.CanCollectRewards())
        {
            empty();
            return;
        }
        GameRequest.IdleGrindCollect(reply => Book(reply, shown, Info.GetStretches()), error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NothingToCollect) return false;
            empty();
            return true;
        });
    }

    /// <summary>The price must be paid already.</summary>
    public static void CollectInstant(Action<PaymentResult> shown)
    {
        Info.IncrementInstantCollectStep();
        GameRequest.IdleGrindCollectInstant(reply => Book(reply, shown, stretches: 0));
    }

    static void Book(JsonObject reply, Action<PaymentResult> shown, int stretches)
    {
        PaymentResult loot = Helper.ParsePaymentResponse(reply.Get<JsonObject>("reward") ?? []);
        Helper.AddPaymentResultToProfile(loot);
        if (reply.Get<JsonObject>("xp")?.GetInt("account", 0) is > 0 and int experience)
        {
            PlayerProfile.Instance.AddExp(experience);
            loot.m_NewMaterialsAndEquipment.Add(new(LootboxContentItemInfo.Type.Material, experience, MaterialsDataStorage.Instance.AccountExperience?.Id));
        }
        Info.UpdateInfo(reply);
        OnCollected.RaiseSafely(stretches);
        shown(loot);
    }
}
