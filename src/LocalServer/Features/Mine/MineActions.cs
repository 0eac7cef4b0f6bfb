using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class MineActions
{
    static MineData Rules => GameData.Instance.Mine;

    /// <summary>
    /// Collects the crystals. It also answers when there are none yet: the player's clock may be a moment ahead, and the reply corrects the game.
    /// </summary>
    [Answers("MINE.REWARD")]
    public static JsonObject Collect(ActionContext context)
    {
        MineState mine = context.Player.Mine;
        if (mine.Since is not { } since || Rules.GetMineLevelData(mine.Level) is not { } level) throw RefusedException.OutOfStep("the mine is closed");
        int crystals = FormulaHelper.CalculateMineOutput(level, context.Now - since);
        mine.Since = FormulaHelper.CalculateMineStart(level, crystals, since, context.Now);
        context.Player.Purse.AddCrystals(crystals);
        return new JsonObject { ["crystals"] = crystals, ["produce_ts"] = Wire.Time(mine.Since.Value) };
    }

    /// <summary>Raises the mine's level. The first level opens the mine.</summary>
    [Answers("MINE.UPGRADE")]
    public static JsonObject Upgrade(ActionContext context)
    {
        MineState mine = context.Player.Mine;
        if (!context.Player.Castle.Repaired.Contains(nameof(BaseBuildingType.mine))) throw RefusedException.OutOfStep("the mine lies in ruins");
        if (Rules.GetMineLevelData(mine.Level + 1) is not { } next) throw RefusedException.OutOfStep("the mine has its highest level");
        context.Player.Purse.SpendCrystals(next.UnlockCost);
        mine.Level++;
        mine.Since ??= context.Now;
        return new JsonObject { ["produce_ts"] = Wire.Time(mine.Since.Value) };
    }
}
