using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class HeroActions
{
    const int MostLevelsAtOnce = 1000;

    /// <summary>Each level at its own price. The answer tells what is left, so that the client can correct itself.</summary>
    [Answers("UNIT.AWARD.LEVEL")]
    public static JsonObject LevelUp(ActionContext context)
    {
        HeroState hero = context.Hero(context.Payload.Text("unitUUID"));
        PurseState purse = context.Player.Purse;
        MaterialData dust = MaterialsDataStorage.Instance.UnitLevelingDust ?? throw new InvalidOperationException("The balance has no levelling dust");
        for (int levels = context.Payload.Int("howMuch", 1, MostLevelsAtOnce); levels > 0; levels--)
        {
            if (hero.Level >= GameData.Instance.Global.GetUnitMaxLevel(hero.Rank)) throw RefusedException.OutOfStep("the hero's rank allows no higher level");
            int gold = FormulaHelper.CalculateGoldForUnitLevelUp(hero.Level, hero.Rank);
            purse.SpendGold(gold);
            purse.SpendMaterial(dust, FormulaHelper.CalculateUnitLevelingDustAmount(gold));
            hero.Level++;
            context.Player.Count(Deed.HeroLevelUp(hero.Level, hero.Rank));
        }
        return new JsonObject { ["gold_sync"] = purse.Gold, ["dust_sync"] = purse.Amount(dust) };
    }
}
