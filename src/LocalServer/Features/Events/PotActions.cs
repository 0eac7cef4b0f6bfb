using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Cooking in the Big Pot.</summary>
static class PotActions
{
    public static JsonObject Act(ActionContext context, EventRun run, string kind, Payload args)
    {
        AlchemyEventData rules = AlchemyEventsDataStorage.Instance.GetById(run.Id)!;
        PotState pot = context.Player.Pot.Of(run);
        return kind switch
        {
            "do_alchemy" => Cook(context, rules, pot, args.Text("caseId")),
            "get_free_reagent" => Collect(context, rules, pot),
            "purchase_reagent" => Buy(context.Player, rules, args.Text("materialId")),
            _ => throw RefusedException.NotUnderstood("nobody does that with a pot"),
        };
    }

    static JsonObject Cook(ActionContext context, AlchemyEventData rules, PotState pot, string id)
    {
        AlchemyEventCase recipe = Array.Find(rules.Cases, recipe => recipe.Id == id) ?? throw RefusedException.NotUnderstood("there is no such recipe");
        context.Player.Purse.SpendMaterial(Material(recipe.SourceMaterialId), recipe.SourceMaterialAmount);
        context.Player.Purse.SpendMaterial(Material(recipe.ReagentMaterialId), recipe.ReagentMaterialAmount);
        Reward dish = new();
        LootRoll.Open(LootboxesDataStorage.Instance.GetById(recipe.LootboxId)!, dish, context.Dice);
        JsonObject result = new() { ["lootbox"] = dish.Give(context.Player) };

        int before = pot.Points;
        pot.Points += recipe.AlchemyPoints;
        // One dish may fill several pages of the recipe book.
        AlchemyEventReward[] filled = [.. rules.Rewards.Where(page => page.RequiredPoints > before && page.RequiredPoints <= pot.Points)];
        if (filled.Length == 0) return new() { ["result"] = result };
        Reward pages = new();
        foreach (AlchemyEventReward page in filled)
        {
            if (MaterialsDataStorage.Instance.GetById(page.RewardMaterialId) is { } material) pages.Add(material, page.RewardMaterialAmount);
            else if (EquipmentDataStorage.Instance.GetById(page.RewardEquipmentId) is { } item) pages.Add(NewItem.Make(item, context.Dice));
        }
        result["reward"] = pages.Give(context.Player);
        return new() { ["result"] = result };
    }

    static JsonObject Collect(ActionContext context, AlchemyEventData rules, PotState pot)
    {
        if (rules.GetNextFreeReagentTime(pot.Collected) > context.Now + EventActions.Patience) throw RefusedException.OutOfStep("no spice is ready yet");
        pot.Collected = context.Now;
        context.Player.Receive(Material(rules.FreeReagentId), rules.FreeReagentAmount);
        return new() { ["now"] = Wire.Time(context.Now) };
    }

    static JsonObject Buy(PlayerState player, AlchemyEventData rules, string spice)
    {
        AlchemyEventCase recipe = Array.Find(rules.Cases, recipe => recipe.ReagentMaterialId == spice)
            ?? throw RefusedException.NotUnderstood("no recipe needs that");
        player.Purse.SpendCrystals(recipe.ReagentPurchasePrice);
        player.Receive(Material(spice), recipe.ReagentPurchaseAmount);
        return [];
    }

    static MaterialData Material(string? id) =>
        MaterialsDataStorage.Instance.GetById(id) ?? throw new InvalidOperationException($"The balance has no material {id}");
}
