using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Rewards of every kind, booked for the sample player as a real reply would be.</summary>
sealed class RewardDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("ten", static () =>
        {
            SamplePlayer.Enter();
            CastleScene.Create();
            Show(10);
        }, 4);
        Add("fourteen", static () => Show(14), 4);
        Add("coins fly", static () => Show(3), 1.35f);
        Add("four", static () => Show(4, "Mission 3-12"), 3);
        Add("for the castle", static () => Show(4, "Mission 3-12", closed: "frosty_chest"), 3.5f);
        Add("a chest", static () => Show(5, hasChest: true), 1.2f);
    }

    static void Show(int cells, string? subtitle = null, bool hasChest = false, string? closed = null)
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(("NOTIFICATIONS.CREATE", static _ => []), ("HEROES.POWER.POST", static _ => []));
        PaymentResult reward = Sample(cells);
        Helper.AddPaymentResultToProfile(reward);
        reward.ClosedLootbox = LootboxesDataStorage.Instance.GetById(closed);
        Dialog<RewardDialog>().Show(reward, RewardSource.Campaign, hasChest ? LootboxesDataStorage.Instance.Records.First().Id : null, subtitle);
    }

    static int s_Items;

    /// <summary>Always with gold and crystals.</summary>
    public static PaymentResult Sample(int cells)
    {
        JsonArray materials = [], equipment = [];
        MaterialData[] kinds = [.. MaterialsDataStorage.Instance.Records
            .Where(static material => material.MaterialType is not (MaterialType.Gold or MaterialType.Crystals))
            .DistinctBy(static material => material.MaterialType)];
        EquipmentData[] items = [.. EquipmentDataStorage.Instance.Records.Where(static item => item.Quality >= ItemQuality.Rare)];
        for (int i = 0; i < cells - 2; i++)
        {
            if (i % 3 == 1) equipment.Add(new JsonObject
            {
                ["id"] = $"new-{s_Items++}", ["reference_id"] = items[i * 7 % items.Length].Id, ["level"] = i, ["is_rare"] = i == 4,
                ["attributes"] = new JsonArray(new JsonObject { ["head"] = "atk", ["val"] = 124, ["ix"] = 0, ["ref"] = "" })
            });
            else materials.Add(new JsonObject { ["id"] = kinds[i * 3 % kinds.Length].Id, ["amount"] = 3 * i + 2, ["is_rare"] = i == 3 });
        }
        return Helper.ParsePaymentResponse(new JsonObject
        {
            ["heroes"] = new JsonArray(), ["materials"] = materials, ["equipment"] = equipment, ["gold"] = 4800, ["crystals"] = 25
        });
    }
}

sealed class NewHeroDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("entrance", static () => Show("maren"), 0.9f);
        Add("story", static () => Show("maren"), 2.4f);
        Add("legendary",
            static () => Show(UnitsDataStorage.Instance.Records.First(static unit => unit is { Rarity: Rarity.Legendary, Race: UnitRace.Order }).Id), 2.4f);
    }

    static void Show(string hero)
    {
        SamplePlayer.Enter();
        Dialog<NewHeroDialog>().Show(UnitsDataStorage.Instance.GetById(hero)!);
    }
}

sealed class ReceiveItemDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("sword", static () => Show(ItemQuality.Epic));
        Add("of a titan", static () => Show(ItemQuality.BossT2));
    }

    static void Show(ItemQuality quality)
    {
        BattleStart.LoadBalance();
        Dialog<ReceiveItemDialog>().ShowStockEquipInfo(EquipmentDataStorage.Instance.Records.First(item => item.Quality == quality));
    }
}
