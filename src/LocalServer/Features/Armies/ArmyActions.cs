using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class ArmyActions
{
    /// <summary>Replaces whole armies. A hero may be in an army only once, and each place holds only one hero.</summary>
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
            // Heroes who are given away leave the defence too. An army that only lacks some heroes doesn't mean that the player has arranged the defence.
            if (id == ArmiesState.Defence && !squads.TrueForAll(armies[id].Contains)) context.Player.Arena.HasDefence = true;
            if (id == ArmiesState.Attack) MarketActions.LayOutSoulsOfSquad(context);
            armies[id] = squads;
        }
        // Until the player arranges the defence, the attacking squad defends. The client needs to know, so that it shows the squad that friends see.
        return new JsonObject { ["has_defence"] = context.Player.Arena.HasDefence };
    }
}
