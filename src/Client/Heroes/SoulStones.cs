namespace Tyrmoria.Client;

/// <summary>Heroes come out of stones, one out of each. Who has too few stones may pay all of them with crystals.</summary>
public static class SoulStones
{
    /// <summary>The kinds that the player can break or buy. Those that lessons give him only while he holds one.</summary>
    public static List<SoulStoneData> List() =>
        [.. SoulStonesDataStorage.Instance.Records.Where(static stone => Held(stone) > 0 || !IsOfLesson(stone)).OrderBy(static stone => stone.StoneType)];

    /// <summary>It always calls the same hero.</summary>
    static bool IsOfLesson(SoulStoneData stone) => MaterialsDataStorage.Instance.GetById(stone.MaterialId)?.Quality == ItemQuality.Common;

    /// <summary>Nearly always for gold. Whoever pays crystals for one should know.</summary>
    public static bool IsAtMarket(SoulStoneData stone) => stone.StoneType == SoulStoneType.Guild && !IsOfLesson(stone);

    /// <summary>Of the heroes who may be in it.</summary>
    public static List<MaterialData> Cards(SoulStoneData stone) => [.. (LootsDataStorage.Instance.GetById(stone.LootId)?.m_Materials ?? [])
        .Select(static entry => MaterialsDataStorage.Instance.GetById(entry.m_MaterialId)).OfType<MaterialData>()];

    /// <summary>Its hero has never come to the player.</summary>
    public static bool IsStranger(MaterialData? card) => card?.UnitId is { } unit && !PlayerProfile.Instance.UnitsEverOpened.Contains(unit);

    public static int Held(SoulStoneData stone) => PlayerProfile.Instance.Inventory.GetMaterialsAmount(stone.MaterialId);

    /// <param name="amount">one or ten</param>
    /// <param name="shown">gets the heroes, who are the player's already</param>
    /// <returns>false when there is no room, or nothing to pay with</returns>
    public static bool TryBreak(SoulStoneData stone, int amount, Action<PaymentResult>? shown = null)
    {
        PlayerProfile player = PlayerProfile.Instance;
        if (!player.EnoughSlotsForHeroes(amount)) return false;
        int price = stone.GetPrice(amount);
        if (Held(stone) >= amount) player.Inventory.RemoveMaterial(stone.MaterialId, amount);
        else if (price <= 0)
        {
            Navigator.Tell("legendary_soul_stone_hint");
            return false;
        }
        else if (!player.TrySpendGems(price, redirectToShopOnFail: true)) return false;

        GameRequest.UseSoulStones(stone.MaterialId!, amount, reply =>
        {
            PaymentResult heroes = Helper.ParsePaymentResponse(reply.Needed("reward"));
            Helper.AddPaymentResultToProfile(heroes);
            shown?.Invoke(heroes);
        });
        return true;
    }
}
