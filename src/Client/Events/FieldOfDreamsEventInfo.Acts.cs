namespace Tyrmoria.Client;

/// <summary>What the player does in the garden. Rewards are booked when the reply arrives; screens only show them.</summary>
public sealed partial class FieldOfDreamsEventInfo
{
    /// <summary>The hammer must be taken from the player first.</summary>
    /// <param name="opened">called with what lay under the slab, which is booked already</param>
    public void BreakSlot(FieldOfDreamsSlotInfo slot, Action<PaymentResult> opened, Action gone) => Perform("use_hammer", reply =>
    {
        JsonObject result = reply.Needed("result");
        slot.UpdateRewardInfo(new(result.Needed("slot")));
        AddOpenedSlotInfo(slot);
        PaymentResult reward = Helper.ParsePaymentResponse(result.Needed("reward"));
        Helper.AddPaymentResultToProfile(reward);
        opened(reward);
    }, gone, ("slotI", slot.m_SlotIndex));

    /// <summary>All slabs must be open.</summary>
    public void RefreshField(Action refreshed, Action gone) => Perform("refresh_field", reply =>
    {
        RestartEvent(reply.Needed("result").Needed("topReward"));
        refreshed();
    }, gone);

    /// <summary>The quest must be done.</summary>
    public void CompleteQuest(Action completed, Action gone) => Perform("complete_quest", _ =>
    {
        AddHammers(1);
        InitNewQuest();
        completed();
    }, gone);

    /// <summary>Only while a free hammer is available.</summary>
    public void CollectFreeHammer(Action collected, Action gone) => Perform("get_free_hammer", reply =>
    {
        UpdateFreeHammerCollectionTime(reply.GetTime("now"));
        AddHammers(1);
        collected();
    }, gone);

    /// <summary>The player must have the crystals.</summary>
    public void BuyHammer(Action bought, Action gone) => Perform("buy_hammer", _ =>
    {
        PlayerProfile.Instance.TrySpendGems(data.HammerPurchasePrice);
        AddHammers(data.HammerPurchaseAmount);
        bought();
    }, gone);
}
