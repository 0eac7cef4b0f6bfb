using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Items grow by dust and by other items, and their attributes are drawn anew.</summary>
static class SmithyActions
{
    static GlobalData Rules => GameData.Instance.Global;

    [Answers("SMITHY.ENHANCE")]
    public static JsonObject Enhance(ActionContext context)
    {
        ItemState item = context.Item("equipment_id");
        if (item.Level >= Rules.MaxEnhanceLevel) throw RefusedException.OutOfStep("the item has reached its highest level");
        long exp = UseUpItems(context, item, out int fed) + UseUpDust(context);
        if (exp == 0) throw RefusedException.OutOfStep("the item was fed nothing");
        context.Player.Purse.SpendGold(FormulaHelper.CalculateEnhancePrice(exp, Rules));

        (int level, item.Experience) = FormulaHelper.CalculateEnhanceResult(DataOf(item), item.Level, item.Experience, exp, Rules);
        for (; fed > 0; fed--) context.Player.Count(Deed.ItemFed);
        for (int reached = item.Level + 1; reached <= level; reached++) context.Player.Count(Deed.ItemLevelUp(reached));
        if (level > item.Level)
        {
            item.GrowTo(level);
            item.Rerolled = null;
        }
        return item.Tell();
    }

    static long UseUpItems(ActionContext context, ItemState target, out int count)
    {
        long exp = 0;
        string[] ids = context.Payload.Texts("feed_equipment_ids");
        foreach (string id in ids)
        {
            Dictionary<string, ItemState> items = context.Player.Items.Equipment;
            if (id == target.Id || !items.TryGetValue(id, out ItemState? fed) || fed.HeroId is not null)
                throw RefusedException.OutOfStep("an item can't be used up");
            exp += FormulaHelper.CalculateEnhanceFeedExp(DataOf(fed), fed.Level, fed.Experience, Rules);
            items.Remove(id);
        }
        count = ids.Length;
        return exp;
    }

    static long UseUpDust(ActionContext context)
    {
        long exp = 0;
        foreach (Payload stack in context.Payload.Objects("material_ids"))
        {
            int amount = stack.Int("amount", 1);
            if (MaterialsDataStorage.Instance.GetById(stack.Text("id")) is not { } dust || Rules.GetEnhanceMaterialExpBonus(dust.Id) is not (> 0 and var each))
                throw RefusedException.OutOfStep("the material is no dust for items");
            context.Player.Purse.SpendMaterial(dust, amount);
            exp += (long)each * amount;
        }
        return exp;
    }

    [Answers("SMITHY.REROLL")]
    public static JsonObject Reroll(ActionContext context)
    {
        ItemState item = context.Item("equipment_id");
        int index = context.Payload.Int("target_attribute", 0, item.Attributes.Count - 1);
        string price = context.Payload.Text("price");
        if (!DataOf(item).CanReroll()) throw RefusedException.OutOfStep("the item can't be changed");
        if (Array.Find(EquipmentRerollConfig.Instance.m_EquipmentRerollDatas, one => one.PriceKind == price) is not { } option)
            throw RefusedException.OutOfStep("there is no such price");
        if (option.Price is ({ } money, var amount)) context.Player.Purse.Spend(money, amount);

        item.Rerolled = [.. item.Attributes];
        item.Attributes[index] = Draw(item, index, option, context.Dice);
        context.Player.Items.Undecided = new(item.Id, index, price);
        context.Player.Count(Deed.AttributeRerolled);
        return item.Tell();
    }

    [Answers("SMITHY.REROLL.ROLLBACK")]
    public static JsonObject TakeBack(ActionContext context)
    {
        ItemState item = context.Item("equipment_id");
        item.Attributes = item.Rerolled ?? throw RefusedException.OutOfStep("there is nothing to take back");
        item.Rerolled = null;
        context.Player.Items.Undecided = null;
        return item.Tell();
    }

    /// <summary>The player keeps the new attribute and isn't asked again. The old ones can still be taken back until the item changes.</summary>
    [Answers("SMITHY.REROLL.KEEP")]
    public static JsonObject Keep(ActionContext context)
    {
        if (context.Player.Items.Undecided?.ItemId == context.Item("equipment_id").Id) context.Player.Items.Undecided = null;
        return [];
    }

    static ItemAttribute Draw(ItemState item, int index, EquipmentRerollData option, Random dice)
    {
        ItemAttribute before = item.Attributes[index];
        EquipmentAttributeData template = EquipmentAttributesDataStorage.Instance.GetById(before.TemplateId)
            ?? throw RefusedException.OutOfStep("the attribute's template is gone");
        AttributeType[] possible =
            [.. FormulaHelper.CalculateRerollTypes([.. item.Attributes.Select(static one => AttributeNames.Parse(one.Kind) ?? default)], index)
                .Where(type => template.MaximumAttributes.GetValueOrDefault(type) != 0)];
        if (possible.Length == 0) throw RefusedException.OutOfStep("the attribute can become nothing else");
        AttributeType type = possible[dice.Next(possible.Length)];
        (float least, float most) = FormulaHelper.CalculateRerollRange(template, type, option, before.Enhanced, item.Level == Rules.MaxEnhanceLevel);
        return before with { Kind = AttributeNames.Of(type), Value = least + (most - least) * dice.NextSingle() };
    }

    static EquipmentData DataOf(ItemState item) =>
        EquipmentDataStorage.Instance.GetById(item.EquipmentId) ?? throw RefusedException.OutOfStep("the balance doesn't know the item");
}
