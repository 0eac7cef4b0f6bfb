using Tyrmoria.Battle;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// Fights that the simulated player imagines before deciding. There are many of them, so several run in parallel, in longer frames than real ones.
/// </summary>
static class LookAhead
{
    const int Processors = 3;
    const float FrameSeconds = 1f / 20;

    /// <summary>A share of the enemies: a squad that is so far behind the best one isn't tried again.</summary>
    const double Clearly = 0.12;

    /// <summary>How far each of these squads comes on average.</summary>
    /// <param name="best">how far the best squad has come so far</param>
    public static double[] Far(IMissionConfig mission, IEnumerable<(UnitInfo Hero, int Cell)[]> squads, int looks, Random dice, double best = 0) =>
    [
        .. squads.Select(squad => (Squad: squad, Seed: dice.Next())).ToArray().AsParallel().AsOrdered().WithDegreeOfParallelism(Processors).Select(one =>
        {
            PlayerSquadInfo[] army = [.. one.Squad.Select(static place => new PlayerSquadInfo(place.Hero, place.Cell))];
            double sum = 0;
            for (int look = 1; look <= looks; look++)
            {
                using HeadlessBattle battle = new(mission, army, (ulong)(one.Seed + look), FrameSeconds);
                battle.Run();
                sum += Reserve.Far(battle, mission);
                if (sum / look < best - Clearly) return sum / look;
            }
            return sum / looks;
        })
    ];
}
