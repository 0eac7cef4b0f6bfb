namespace Tyrmoria.Client;

/// <summary>A soul stone gives one hero. A player who has too few stones may pay all of them with crystals.</summary>
public static class SoulStones
{
    /// <summary>The kinds that the player can break or buy. Stones that lessons give are listed only while the player has one.</summary>
    public static List<SoulStoneData> List() =>
        [.. SoulStonesDataStorage.Instance.Records.Where(static stone => Held(stone) > 0 || !IsOfLesson(stone)).OrderBy(static stone => stone.StoneType)];

    /// <summary>A stone from a lesson always calls the same hero.</summary>
    static bool IsOfLesson(SoulStoneData stone) => MaterialsDataStorage.Instance.GetById(stone.MaterialId)?.Quality == ItemQuality.Common;

    /// <summary>The market sells this stone, nearly always for gold. The player should know that before paying crystals for one.</summary>
    public static bool IsAtMarket(SoulStoneData stone) => stone.StoneType == SoulStoneType.Guild && !IsOfLesson(stone);

    /// <summary>The cards of the heroes who may be in the stone.</summary>
    public static List<MaterialData> Cards(SoulStoneData stone) => [.. (LootsDataStorage.Instance.GetById(stone.LootId)?.m_Materials ?? [])
        .Select(static entry => MaterialsDataStorage.Instance.GetById(entry.m_MaterialId)).OfType<MaterialData>()];

    /// <summary>The player has never had the hero of this card.</summary>
    public static bool IsStranger(MaterialData? card) => card?.UnitId is { } unit && !PlayerProfile.Instance.UnitsEverOpened.Contains(unit);

    public static int Held(SoulStoneData stone) => PlayerProfile.Instance.Inventory.GetMaterialsAmount(stone.MaterialId);

    /// <param name="amount">one or ten</param>
    /// <param name="shown">called with the heroes, who are booked already</param>
    /// <returns>false when the player has no room for them, or can't pay</returns>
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
