namespace Tyrmoria.Client;

/// <summary>Heroes come out of stones, one out of each. Who has too few stones may pay all of them with crystals.</summary>
public static class SoulStones
{
    /// <param name="amount">one or ten</param>
    /// <param name="shown">gets the heroes, who are the player's already</param>
    /// <returns>false when there is no room, or nothing to pay with</returns>
    public static bool TryBreak(SoulStoneData stone, int amount, Action<PaymentResult>? shown = null)
    {
        PlayerProfile player = PlayerProfile.Instance;
        if (!player.EnoughSlotsForHeroes(amount)) return false;
        int price = amount == 1 ? stone.CrystalsForSingleExchange : stone.CrystalsForMultipleExchange;
        if (player.Inventory.GetMaterialsAmount(stone.MaterialId) >= amount) player.Inventory.RemoveMaterial(stone.MaterialId, amount);
        else if (price <= 0 || !player.TrySpendGems(price, redirectToShopOnFail: true)) return false;

        GameRequest.UseSoulStones(stone.MaterialId!, amount, reply =>
        {
            PaymentResult heroes = Helper.ParsePaymentResponse(reply.Needed("reward"));
            Helper.AddPaymentResultToProfile(heroes);
            shown?.Invoke(heroes);
        });
        return true;
    }
}
