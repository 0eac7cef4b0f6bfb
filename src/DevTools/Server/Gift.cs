using System.Globalization;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>
/// A gift in the words of the balance's sources ("gold x500", "item Rare", "iron_dust x20"). Besides, "saril x2 rank 5 level 20" gives heroes, "heroes" and
/// "items" give one of each, "experience x500" is for the account, and a negative amount ("gold x-500", "tickets x-5") is taken away, as far as the player has
/// it.
/// </summary>
static class Gift
{
    public static void Give(string words, ActionContext context)
    {
        string[] parts = words.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        int amount = 1;
        int at = Array.FindIndex(parts, static part => part.Length > 1 && part[0] == 'x' && int.TryParse(part.AsSpan(1), CultureInfo.InvariantCulture, out _));
        if (at > 0) amount = int.Parse(parts[at].AsSpan(1), CultureInfo.InvariantCulture);
        string what = FixedIds.Of(parts[0]);

        if (amount < 0) Take(what, -(long)amount, context);
        else if (what == "experience") context.Player.AddExperience(amount);
        else if (what == "heroes") foreach (UnitData hero in UnitsDataStorage.Instance.GetAllHeroes()) Hire(hero, parts, context.Player);
        else if (what == "items") foreach (EquipmentData item in EquipmentDataStorage.Instance.Records)
            context.Player.Items.Add(NewItem.Make(item, context.Dice));
        else if (UnitsDataStorage.Instance.GetById(what) is { } unit)
        {
            if (!unit.IsHeroByDefault()) throw RefusedException.NotUnderstood($"'{what}' is nobody's hero");
            for (int i = 0; i < amount; i++) Hire(unit, parts, context.Player);
        }
        else if (MaterialsDataStorage.Instance.GetById(what) is { } material) new Reward().With(material, amount).Give(context.Player);
        else if (what is "item" or "weapon" || EquipmentDataStorage.Instance.GetById(what) is not null)
        {
            // Each item is drawn by itself, because loot tables know no amounts of items.
            string one = string.Join(' ', parts.Where((_, i) => i != at));
            for (int i = 0; i < amount; i++) Roll(one, context);
        }
        else Roll(words, context);
    }

    static Reward With(this Reward reward, MaterialData material, int amount)
    {
        reward.Add(material, amount);
        return reward;
    }

    static void Roll(string words, ActionContext context)
    {
        Reward reward = new();
        try { reward.Add(words, context.Dice); }
        catch (BalanceSourceException unknown) { throw RefusedException.NotUnderstood(unknown.Message); }
        reward.Give(context.Player);
    }

    static void Hire(UnitData unit, string[] parts, PlayerState player)
    {
        if (player.Hire(unit) is not { } hero) return;
        GlobalData global = GameData.Instance.Global;
        hero.Rank = Math.Clamp(Number(parts, "rank") ?? hero.Rank, hero.Rank, global.MaxUnitRank);
        hero.Level = Math.Clamp(Number(parts, "level") ?? 1, 1, global.GetUnitMaxLevel(hero.Rank));
    }

    static int? Number(string[] parts, string name) =>
        Array.IndexOf(parts, name) is >= 0 and var at && at + 1 < parts.Length
            && int.TryParse(parts[at + 1], CultureInfo.InvariantCulture, out int number) ? number : null;

    static void Take(string what, long amount, ActionContext context)
    {
        (PurseState purse, ArenaState arena) = (context.Player.Purse, context.Player.Arena);
        if (what == "gold") purse.SpendGold((int)Math.Min(amount, purse.Gold));
        else if (what == "crystals") purse.SpendCrystals((int)Math.Min(amount, purse.Crystals));
        else if (what == "tickets")
        {
            arena.CountTickets(context.Now);
            arena.Tickets -= (int)Math.Min(amount, arena.Tickets);
        }
        else if (MaterialsDataStorage.Instance.GetById(what) is { } material) purse.SpendMaterial(material, (int)Math.Min(amount, purse.Amount(material)));
        else throw RefusedException.NotUnderstood($"'{what}' can't be taken away");
    }
}
