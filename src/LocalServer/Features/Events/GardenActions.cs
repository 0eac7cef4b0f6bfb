/*
 * Carries out the player's moves in the garden event: breaking slabs, renewing the field, and
 * getting hammers by quest, by waiting or for crystals. Act first fetches the state through
 * GardenState.Of, which on the first call in a run sets the quest back and may lay a new field.
 * Only then does it pick the move by its kind, so slab numbers are checked against the current
 * field.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The player's actions in the Buried Garden.</summary>
static class GardenActions
{
    public static JsonObject Act(ActionContext context, EventRun run, string kind, Payload args)
    {
        FieldOfDreamsEventData rules = FieldOfDreamsEventDataStorage.Instance.GetById(run.Id)!;
        GardenState garden = context.Player.Garden.Of(run, context);
        return kind switch
        {
            "use_hammer" => Break(context, garden, args.Int("slotI", 0, garden.Slabs.Count - 1)),
            "refresh_field" => Renew(context, garden),
            "complete_quest" => CompleteQuest(garden),
            "get_free_hammer" => Collect(context, rules, garden),
            "buy_hammer" => Buy(context.Player, rules, garden),
            _ => throw RefusedException.NotUnderstood("nobody does that in a garden"),
        };
    }

    static JsonObject Break(ActionContext context, GardenState garden, int at)
    {
        Slab slab = garden.Slabs[at];
        if (slab.IsOpen) throw RefusedException.OutOfStep("the slab is open already");
        if (garden.Hammers == 0) throw RefusedException.OutOfStep("no hammer is left");
        garden.Hammers--;
        slab.IsOpen = true;
        Reward reward = new() { Gold = slab.Gold, Crystals = slab.Crystals };
        if (MaterialsDataStorage.Instance.GetById(slab.Material) is { } material) reward.Add(material, slab.Amount);
        // The slab keeps only the equipment's id; the item itself is made with the dice when the
        // slab is opened.
        if (EquipmentDataStorage.Instance.GetById(slab.Equipment) is { } item) reward.Add(NewItem.Make(item, context.Dice));
        return new() { ["result"] = new JsonObject { ["slot"] = slab.Tell(), ["reward"] = reward.Give(context.Player) } };
    }

    static JsonObject Renew(ActionContext context, GardenState garden)
    {
        if (!garden.Slabs.TrueForAll(static slab => slab.IsOpen)) throw RefusedException.OutOfStep("some slabs are still closed");
        GardenField.Lay(garden, context);
        // The client learns what the top prize is, but not which slab hides it.
        return new() { ["result"] = new JsonObject { ["topReward"] = garden.Top.Tell() } };
    }

    static JsonObject CompleteQuest(GardenState garden)
    {
        if (!garden.Quest.IsCompleted(garden.Steps)) throw RefusedException.OutOfStep("the quest is not done");
        // The number stored next is that of the quest found, not the sum, so the lookup decides
        // what follows the last quest.
        garden.Hammers++;
        (garden.QuestNumber, garden.Steps) = (FieldOfDreamsQuestsDataStorage.Instance.GetQuestDataByOrder(garden.QuestNumber + 1)!.OrderNumber, 0);
        return [];
    }

    static JsonObject Collect(ActionContext context, FieldOfDreamsEventData rules, GardenState garden)
    {
        // A hammer due at 12:00:08 can be taken at 12:00:00, as 10 seconds are allowed. The next
        // wait counts from this claim, so a long absence still brings one hammer.
        if (rules.GetNextFreeHammerTime(garden.Collected) > context.Now + EventActions.Patience) throw RefusedException.OutOfStep("no hammer is ready yet");
        garden.Collected = context.Now;
        garden.Hammers++;
        return new() { ["now"] = Wire.Time(context.Now) };
    }

    static JsonObject Buy(PlayerState player, FieldOfDreamsEventData rules, GardenState garden)
    {
        player.Purse.SpendCrystals(rules.HammerPurchasePrice);
        garden.Hammers += rules.HammerPurchaseAmount;
        return [];
    }
}
