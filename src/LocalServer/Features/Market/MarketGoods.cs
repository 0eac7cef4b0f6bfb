using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Draws the goods that the markets lay out.</summary>
sealed class MarketGoods(PlayerState player, DateTime now, Random dice)
{
    /// <summary>The number of heroes whose souls are sold at a time, each for two kinds of money.</summary>
    const int HeroesAtOnce = 5;

    static readonly Lazy<JsonObject> s_Source = new(static () => ServerSource.Read("markets"));
    static readonly DateTime s_FirstMonday = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    readonly HashSet<JsonObject> m_Taken = [];
    readonly int m_Level = GameData.Instance.Global.GetPlayerMarketlevel(player.Campaign.LastMissionNumber);

    static JsonObject Pools => s_Source.Value.Part("market").Part("pools");

    public static DateTime NextRenewal(bool isSouls, DateTime since) =>
        Helper.GetNextOccurrence(s_Source.Value.Part(isSouls ? "soul_market" : "market").Text("renew"), since);

    public List<MarketLot> LayOut(bool isSouls, bool isPaid)
    {
        List<MarketLot> lots = [];
        UnitData[] heroes = !isSouls ? [] : isPaid ? OtherHeroes() : SquadHeroes();
        foreach ((int slot, string pool) in s_Source.Value.Part(isSouls ? "soul_market" : "market").Texts("slots").Index())
        {
            MarketLot lot = isSouls ? HeroSoul(heroes[slot % heroes.Length], pool) : pool == "guests" ? Guest() : Draw(pool);
            lot.Slot = slot;
            lot.Id ??= Guid.NewGuid().ToString();
            lots.Add(lot);
        }
        return lots;
    }

    MarketLot Draw(string name)
    {
        JsonObject pool = Pools.Part(name);
        if (pool.Has("free"))
        {
            if (!Timers.HasPassed(GameData.Instance.Global.QuestsDailyResetTimerId, player.Markets.GiftLaidOut, now))
                return player.Markets.Goods.Lots.Find(static lot => lot is { PriceMaterial: null, IsSold: false }) ?? Draw(pool.Text("then"));
            player.Markets.GiftLaidOut = now;
        }
        JsonObject[] all = [.. pool.List("lots").Select(static lot => lot!.AsObject())
            .Where(lot => (!lot.Has("guild") || player.Membership.GuildId.Length > 0) && IsOfLevel(lot))];
        JsonObject[] other = [.. all.Where(lot => !m_Taken.Contains(lot))];
        JsonObject drawn = Weighted.Pick(other.Length > 0 ? other : all, static lot => (float)lot.Number("weight"), dice)!;
        m_Taken.Add(drawn);

        LootItemMaterialData? price = drawn.Has("price") ? RewardWords.Loot(drawn.Text("price")).m_Materials[0] : null;
        string thing = drawn.Text("lot");
        bool isChest = LootboxesDataStorage.Instance.HasData(thing);
        LootData? loot = isChest ? null : RewardWords.Loot(thing);
        LootItemMaterialData? material = loot?.m_Materials.FirstOrDefault();
        return new MarketLot
        {
            Lootbox = isChest ? thing : null,
            Equipment = loot is { m_Equipment.Length: > 0 } ? loot.m_Equipment[dice.Next(loot.m_Equipment.Length)].m_EquipmentId : null,
            Material = material?.m_MaterialId, Amount = material?.m_Quantity ?? 0,
            PriceMaterial = price?.m_MaterialId, Price = price?.m_Quantity ?? 0, IsSale = pool.Has("sale") || drawn.Has("sale"), IsGift = pool.Has("free"),
        };
    }

    bool IsOfLevel(JsonObject lot) => !lot.Has("levels") || lot.List("levels") is var levels && m_Level >= (int)levels[0]! && m_Level <= (int)levels[1]!;

    /// <summary>The guests of a week: one hero of each race, who changes each week.</summary>
    UnitData[] Guests(int weeksAhead = 0)
    {
        int week = (int)((now - s_FirstMonday).TotalDays / 7) + weeksAhead;
        return [.. Pools.Part("guests").Part("weeks")
            .Select(race => UnitsDataStorage.Instance.GetById((string)race.Value!.AsArray()[week % race.Value.AsArray().Count]!)!)];
    }

    MarketLot Guest()
    {
        JsonObject rules = Pools.Part("guests");
        JsonObject prices = rules.Part("prices");
        UnitData[] guests = Guests();
        JsonObject drawn = Weighted.Pick([.. prices.Select(static price => price.Value!.AsObject())], static price => (float)price.Number("weight"), dice)!;
        return Soul(guests[dice.Next(guests.Length)], rules.Part("amount"), prices.First(price => price.Value == drawn).Key, drawn.Part("each"));
    }

    /// <summary>The heroes of the player's squad. Guests of the week take the free places.</summary>
    UnitData[] SquadHeroes() =>
        [.. player.Armies.Armies[0].OrderBy(static squad => squad.Index)
            .Select(squad => KindOf(player.Heroes.Owned.GetValueOrDefault(squad.HeroId))).OfType<UnitData>()
            .Concat(Guests()).Distinct().Take(HeroesAtOnce)];

    /// <summary>
    /// Heroes whose souls aren't on sale already: first the player's own heroes and this week's guests in random order, then the guests of the next two weeks.
    /// </summary>
    UnitData[] OtherHeroes()
    {
        HashSet<string?> before = [.. player.Markets.Souls.Lots.Select(static lot => lot.Material)];
        UnitData[] near = [.. player.Heroes.Owned.Values.Select(KindOf).OfType<UnitData>().Concat(Guests()).Distinct()];
        dice.Shuffle(near);
        return [.. near.Concat(Guests(1)).Concat(Guests(2)).Distinct().Where(unit => !before.Contains(unit.SoulData!.Id)).Take(HeroesAtOnce)];
    }

    static UnitData? KindOf(HeroState? hero) => UnitsDataStorage.Instance.GetById(hero?.UnitId);

    MarketLot HeroSoul(UnitData unit, string money)
    {
        JsonObject rules = s_Source.Value.Part("soul_market");
        return Soul(unit, rules.Part("amount"), money, rules.Part("each").Part(money));
    }

    static MarketLot Soul(UnitData unit, JsonObject amounts, string money, JsonObject each)
    {
        int amount = (int)amounts.Number(unit.Rarity.ToString());
        return new MarketLot
        {
            Material = unit.SoulData!.Id, Amount = amount, PriceMaterial = money, Price = amount * (int)each.Number(unit.Rarity.ToString())
        };
    }
}
