using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>One of a hero's abilities, or the base attack, gains a level. Chance decides which.</summary>
static class AbilityActions
{
    static GlobalData Rules => GameData.Instance.Global;

    [Answers("ABILITY.LEVELUP")]
    public static JsonObject LearnFromScroll(ActionContext context)
    {
        HeroState hero = context.Hero(context.Payload.Text("unit_id"));
        string id = context.Payload.Text("material_id");
        if (Rules.UpgradeWith(id) is not { } rule || MaterialsDataStorage.Instance.GetById(id) is not { } scroll)
            throw RefusedException.NotUnderstood("the material is no scroll");
        int ability = Draw(hero, rule.Serves, context.Dice)
            ?? throw new RefusedException(ErrorCode.ScrollTeachesNothing, "the scroll teaches the hero nothing new");
        context.Player.Purse.SpendGold(rule.m_Price);
        context.Player.Purse.SpendMaterial(scroll, rule.m_MaterialRequiredAmount);
        return Raise(context.Player, hero, ability);
    }

    [Answers("UNIT.ABILITY.FUSE")]
    public static JsonObject LearnFromHero(ActionContext context)
    {
        HeroState hero = context.Hero(context.Payload.Text("target_unit_id")), teacher = context.GivenHero("feed_unit_id");
        if (teacher == hero || teacher.UnitId != hero.UnitId) throw RefusedException.OutOfStep("only another hero of the same kind can teach");
        int ability = Draw(hero, static _ => true, context.Dice)
            ?? throw new RefusedException(ErrorCode.HeroTeachesNothing, "the hero has nothing to learn at this rank");
        context.Player.Purse.SpendGold(Rules.AbilityUpgradePriceWithHero);
        context.Player.Dismiss(teacher);
        return Raise(context.Player, hero, ability);
    }

    /// <summary>Draws one of the abilities that are below the hero's maximum level and can be improved in this way; null if there is none.</summary>
    static int? Draw(HeroState hero, Func<int, bool> serves, Random dice)
    {
        UnitData unit = hero.Data;
        int end = Rules.GetUnitAbilityMaxLevel(hero.Rank, unit.Rarity);
        int[] open = [.. unit.Abilities.Select(static id => AbilitiesDataStorage.Instance.GetById(id)).OfType<AbilityData>()
            .Select(static ability => (int)ability.AbilityType)
            .Append(Constants.BaseAttackType).Distinct().Where(type => LevelOf(hero, type) is var level && level < end && serves(level))];
        return open.Length == 0 ? null : open[dice.Next(open.Length)];
    }

    static int LevelOf(HeroState hero, int ability) =>
        ability == Constants.BaseAttackType ? hero.AttackLevel : hero.AbilityLevels.GetValueOrDefault(ability, 1);

    static JsonObject Raise(PlayerState player, HeroState hero, int ability)
    {
        int level = LevelOf(hero, ability) + 1;
        if (ability == Constants.BaseAttackType) hero.AttackLevel = level;
        else hero.AbilityLevels[ability] = level;
        player.Count(Deed.AbilityUpgraded(level));
        return new JsonObject { ["type"] = ability, ["level"] = level };
    }
}
