using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class ArmyActions
{
    /// <summary>Replaces whole armies. A hero stands once in an army, and one hero on a place.</summary>
    [Answers("ARMY.UPDATE")]
    public static JsonObject Update(ActionContext context)
    {
        List<SquadState>[] armies = context.Player.Armies.Armies;
        foreach (Payload army in context.Payload.Objects("armies"))
        {
            int id = army.Int("army_id", 0, armies.Length - 1);
            List<SquadState> squads = [.. army.Objects("army")
                .Select(squad => new SquadState(context.Hero(squad.Text("hero_id")).Id, squad.Int("squad_index", 0, Constants.CellsInArmy - 1)))];
            if (squads.DistinctBy(squad => squad.HeroId).Count() != squads.Count || squads.DistinctBy(squad => squad.Index).Count() != squads.Count)
                throw RefusedException.OutOfStep("two heroes share a place, or one stands on two");
            if (squads.Count > Constants.MaxSquadsInPlayerArmy) throw RefusedException.OutOfStep("the army is too large");
            // Whoever is given away leaves the defence too: that doesn't mean that its player has ever looked at it.
            if (id == ArmiesState.Defence && !squads.TrueForAll(armies[id].Contains)) context.Player.Arena.HasDefence = true;
            if (id == ArmiesState.Attack) MarketActions.LayOutSoulsOfSquad(context);
            armies[id] = squads;
        }
        // Until then the squad that he plays with defends him, and his game shows him the same one as his friends see.
        return new JsonObject { ["has_defence"] = context.Player.Arena.HasDefence };
    }
}
