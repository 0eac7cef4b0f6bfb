using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public class SmithyTests
{
    [Fact]
    public async Task Work_on_items_and_purchases_count_for_the_quests_that_ask_for_them()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        EquipmentData sword = EquipmentDataStorage.Instance.Records.First(static item => item.CanReroll() && item.m_EquipmentAttributesTemplates.Length > 1);
        MaterialData dust = MaterialsDataStorage.Instance.m_Dusts.MaxBy(static one => GameData.Instance.Global.GetEnhanceMaterialExpBonus(one.Id))!;
        ItemState[] items = client.Ask(context =>
        {
            context.Player.Purse.AddGold(10_000_000);
            context.Player.Receive(dust, 20);
            ItemState[] made = [NewItem.Make(sword, new Random(1)), NewItem.Make(sword, new Random(2)), NewItem.Make(sword, new Random(3))];
            foreach (ItemState item in made) context.Player.Items.Add(item);
            return made;
        });
        JsonObject fed = await client.Act("SMITHY.ENHANCE", new()
        {
            ["equipment_id"] = items[0].Id, ["feed_equipment_ids"] = new JsonArray(items[1].Id, items[2].Id),
            ["material_ids"] = new JsonArray(new JsonObject { ["id"] = dust.Id, ["amount"] = 20 }),
        });
        string price = EquipmentRerollConfig.Instance.m_EquipmentRerollDatas.First(static option => option.m_PriceGold > 0).PriceKind;
        await client.Act("SMITHY.REROLL", new() { ["equipment_id"] = items[0].Id, ["price"] = price, ["target_attribute"] = 1 });
        await client.Act("MARKET.LOTS");
        // The gift of the day is no purchase, the thing beside it is one.
        for (int slot = 0; slot < 2; slot++) await client.Act("MARKET.BUY", new() { ["slot"] = slot });

        int Steps(QuestData quest) => client.Ask(context => context.Player.Quests.Steps.GetValueOrDefault(quest.Variants[0].Id!));
        int Daily(QuestGoalDaily goal) => Steps(DailyQuestsDataStorage.Instance.Records.Single(quest => quest.Goal == goal));
        int Main(QuestGoalMain goal) => Steps(MainQuestsDataStorage.Instance.Records.Single(quest => quest.Goal == goal));
        int Week(QuestGoalRepetitive goal) => Steps(QuestTimers.Of(RepetitiveQuestType.Weekly).Single(quest => quest.Goal == goal));
        Assert.True((int)fed["level"]! >= 5);
        Assert.Equal((2, 2, 1, 1), (Daily(QuestGoalDaily.EnchantEquipment), Main(QuestGoalMain.EnhanceEquip),
            Main(QuestGoalMain.EnchantEquipToLevel), Week(QuestGoalRepetitive.EnchantEquipment)));
        Assert.Equal((1, 1, 1),
            (Main(QuestGoalMain.RerollEquipmentAttribute), Daily(QuestGoalDaily.PurchaseMarketLot), Week(QuestGoalRepetitive.PurchaseMarketLot)));
    }

    /// <summary>The window is closed at the question, or the power goes. The old values stay until the player has said which ones to keep.</summary>
    [Theory, InlineData("SMITHY.REROLL.ROLLBACK"), InlineData("SMITHY.REROLL.KEEP")]
    public async Task A_new_attribute_is_asked_about_until_the_player_has_decided(string decision)
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        ItemState sword = client.Ask(static context =>
        {
            context.Player.Purse.AddGold(10_000_000);
            ItemState made = NewItem.Make(EquipmentDataStorage.Instance.Records.First(static item => item.CanReroll()), new Random(1));
            context.Player.Items.Add(made);
            return made;
        });
        JsonNode before = sword.Tell()["attributes"]!;
        string price = EquipmentRerollConfig.Instance.m_EquipmentRerollDatas.First(static option => option.m_PriceGold > 0).PriceKind;
        await client.Act("SMITHY.REROLL", new() { ["equipment_id"] = sword.Id, ["price"] = price, ["target_attribute"] = 0 });

        for (int start = 0; start < 2; start++)
        {
            JsonObject asked = (await client.Profile())["inventory"]!["reroll"]!.AsObject();
            Assert.Equal((sword.Id, price, 0), ((string?)asked["equipment_id"], (string?)asked["price"], (int)asked["target_attribute"]!));
            Assert.True(JsonNode.DeepEquals(before, asked["attributes"]));
        }
        Assert.False((await client.Act(decision, new() { ["equipment_id"] = sword.Id })).ContainsKey("code"));
        Assert.Null((await client.Profile())["inventory"]!["reroll"]);
    }

    /// <summary>Also those of qualities that the balance has no price for.</summary>
    [Fact]
    public async Task Every_item_reaches_its_highest_level_with_the_last_dust_that_is_asked_for()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        GlobalData rules = GameData.Instance.Global;
        MaterialData dust = MaterialsDataStorage.Instance.m_Dusts.MinBy(static one => GameData.Instance.Global.GetEnhanceMaterialExpBonus(one.Id))!;
        int worth = rules.GetEnhanceMaterialExpBonus(dust.Id);
        List<string> wrong = [];
        foreach (EquipmentData data in EquipmentDataStorage.Instance.Records)
        {
            int needed = (FormulaHelper.CalculateEnhanceExpToMaxLevel(data, 0, 0, rules) + worth - 1) / worth;
            ItemState item = client.Ask(context =>
            {
                context.Player.Purse.AddGold(FormulaHelper.CalculateEnhancePrice((long)needed * worth, rules));
                context.Player.Receive(dust, needed);
                ItemState made = NewItem.Make(data, new Random(1));
                context.Player.Items.Add(made);
                return made;
            });
            int[] levels = [await Feed(item, needed - 1), await Feed(item, 1)];
            if (levels[0] >= rules.MaxEnhanceLevel || levels[1] != rules.MaxEnhanceLevel)
                wrong.Add($"{data.Id}: {needed} dust lead to {levels[0]} and {levels[1]}");
        }
        Assert.Equal([], wrong);

        async Task<int> Feed(ItemState item, int amount) => (int)(await client.Act("SMITHY.ENHANCE", new()
        {
            ["equipment_id"] = item.Id, ["feed_equipment_ids"] = new JsonArray(),
            ["material_ids"] = new JsonArray(new JsonObject { ["id"] = dust.Id, ["amount"] = amount }),
        }))["level"]!;
    }
}
