using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Raises a hero's rank in exchange for other heroes, and releases heroes for materials.</summary>
static class RankActions
{
    [Answers("UNIT.FUSE")]
    public static JsonObject RaiseRank(ActionContext context)
    {
        HeroState hero = context.Hero(context.Payload.Text("target_id"));
        if (!GameData.Instance.Global.CanRankUp(hero.Level, hero.Rank)) throw RefusedException.OutOfStep("the hero can't rise");
        HeroState[] given = context.GivenHeroes("feed_ids");
        if (given.Contains(hero) || !FuseUnitsRulesConfig.Instance.IsEnough(hero.Data, hero.Rank + 1, [.. given.Select(static one => (one.Data, one.Rank))]))
            throw RefusedException.OutOfStep("the rank needs other heroes");

        foreach (HeroState one in given) context.Player.Dismiss(one);
        context.Player.RaiseRank(hero);
        return [];
    }

    [Answers("UNIT.DECOMPOSE")]
    public static JsonObject Release(ActionContext context)
    {
        Reward reward = new();
        foreach (HeroState hero in context.GivenHeroes("target_ids"))
        {
            foreach (LootData loot in UnitsDecomposeConfig.Instance.GetDecompositionLoots(hero.Data.Race, hero.Rank) ?? [])
                LootRoll.Add(loot, reward, isRare: false, context.Dice);
            context.Player.Dismiss(hero);
        }
        return new JsonObject { ["reward"] = reward.Give(context.Player) };
    }
}

partial class ActionContext
{
    /// <summary>Heroes whom the player gives away.</summary>
    public HeroState[] GivenHeroes(string key)
    {
        HeroState[] heroes = [.. Payload.Texts(key).Select(Given)];
        return heroes.Length > 0 && heroes.Distinct().Count() == heroes.Length ? heroes
            : throw RefusedException.OutOfStep("nobody is given, or somebody twice");
    }

    public HeroState GivenHero(string key) => Given(Payload.Text(key));

    HeroState Given(string id)
    {
        HeroState hero = Hero(id);
        bool isInArmy = Player.Armies.Armies.Any(army => army.Exists(squad => squad.HeroId == id));
        return isInArmy ? throw RefusedException.OutOfStep("a hero of an army can't be given away") : hero;
    }
}

partial class PlayerState
{
    public void RaiseRank(HeroState hero)
    {
        hero.Rank++;
        hero.CountedSets.Clear();
        Count(Deed.HeroRankUp(hero.Level, hero.Rank));
        CountFullSet(hero);
    }

    /// <summary>Removes a hero for good. The items that he wore stay.</summary>
    public void Dismiss(HeroState hero)
    {
        foreach (ItemState item in Items.Equipment.Values)
            if (item.HeroId == hero.Id) item.HeroId = null;
        Heroes.Owned.Remove(hero.Id);
    }
}
