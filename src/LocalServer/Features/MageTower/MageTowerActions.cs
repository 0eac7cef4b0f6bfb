using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class MageTowerActions
{
    /// <summary>Breaks one stone or ten at once. A player who has too few pays for all of them with crystals.</summary>
    [Answers("MATERIALS.USE")]
    public static JsonObject BreakStones(ActionContext context)
    {
        SoulStoneData stone = SoulStonesDataStorage.Instance.GetSoulStoneDataByMaterialId(context.Payload.Text("material_id"))
            ?? throw RefusedException.NotUnderstood("there is no such stone");
        int amount = context.Payload.Int("amount", 1, Constants.SoulStoneMultipleSummonAmount);
        if (amount is not (1 or Constants.SoulStoneMultipleSummonAmount)) throw RefusedException.NotUnderstood("one or ten stones break at once");
        PlayerState player = context.Player;
        if (player.Heroes.Owned.Count + amount > player.Heroes.Slots) throw RefusedException.OutOfStep("there is no room for so many heroes");

        MaterialData held = MaterialsDataStorage.Instance.GetById(stone.MaterialId)!;
        int price = stone.GetPrice(amount);
        if (player.Purse.Amount(held) >= amount) player.Purse.SpendMaterial(held, amount);
        else if (price > 0) player.Purse.SpendCrystals(price);
        else throw RefusedException.OutOfStep("such a stone cannot be bought");

        Reward reward = new();
        LootData loot = LootsDataStorage.Instance.GetById(stone.LootId)!;
        HashSet<string> known = [.. player.Heroes.EverOwned];
        for (; amount > 0; amount--) reward.Add(Draw(loot, known, context.Dice), 1);
        return new JsonObject { ["reward"] = reward.Give(player) };
    }

    /// <summary>
    /// The table decides how good the hero is. Of the heroes who are equally good, one comes whom the player has never had, as long as there are any. Heroes
    /// whom a quest brings come last: otherwise the player would pay crystals for a hero who comes anyway. Then the role decides that the player has had least
    /// often: otherwise a new player could get three supporters in a row, and nobody who fights.
    /// </summary>
    static MaterialData Draw(LootData loot, HashSet<string> known, Random dice)
    {
        MaterialData drawn = Card(Weighted.Pick(loot.m_Materials, static entry => entry.m_Weight, dice)!);
        LootItemMaterialData[] strangers =
            [.. loot.m_Materials.Where(entry => Card(entry) is var card && card.Quality == drawn.Quality && !known.Contains(card.UnitId!))];
        HashSet<string?> promised = [.. MainQuestsDataStorage.Instance.Records.SelectMany(static quest => quest.Variants)
            .Select(static variant => MaterialsDataStorage.Instance.GetById(variant.MaterialId)?.UnitId)];
        ILookup<BattleRole, string> roles = known.ToLookup(static id => UnitsDataStorage.Instance.GetById(id)?.BattleRole ?? BattleRole.Unknown);
        (bool, int) fewest = strangers.Length == 0 ? default : strangers.Min(Turn);
        MaterialData called = Weighted.Pick([.. strangers.Where(entry => Turn(entry) == fewest)], static entry => entry.m_Weight, dice) is { } stranger
            ? Card(stranger) : drawn;
        known.Add(called.UnitId!);
        return called;

        (bool, int) Turn(LootItemMaterialData entry)
        {
            string id = Card(entry).UnitId!;
            return (promised.Contains(id), roles[UnitsDataStorage.Instance.GetById(id)!.BattleRole].Count());
        }
    }

    static MaterialData Card(LootItemMaterialData entry) => MaterialsDataStorage.Instance.GetById(entry.m_MaterialId)!;
}
