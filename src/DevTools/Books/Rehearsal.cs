using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>The average result of many simulated fights with an army.</summary>
/// <param name="Won">victories, in percent</param>
/// <param name="Health">the squad's health at its worst moment, in percent, the fallen included</param>
/// <param name="Fallen">the number of fallen heroes</param>
readonly record struct Rehearsal(double Won, double Health, double Fallen, double Seconds)
{
    public static Rehearsal Of(IMissionConfig mission, IReadOnlyList<ISquad> army,
        UltimateHabit ultimates, int times, ulong seed = 1, float frameSeconds = 1f / 60)
    {
        Rehearsal sum = default;
        for (int i = 0; i < times; i++)
        {
            using HeadlessBattle battle = new(mission, army, seed + (ulong)i, frameSeconds, ultimates: ultimates);
            double most = 0, worst = 1;
            while (!battle.IsOver)
            {
                battle.Step();
                double health = Heroes(battle).Sum(static hero => hero.health.Value);
                most = Math.Max(most, health);
                if (most > 0) worst = Math.Min(worst, health / most);
            }
            sum = new Rehearsal(sum.Won + (battle.IsVictory ? 100 : 0), sum.Health + 100 * worst,
                sum.Fallen + army.Count - Heroes(battle).Count(), sum.Seconds + battle.Seconds);
        }
        return new Rehearsal(sum.Won / times, sum.Health / times, sum.Fallen / times, sum.Seconds / times);
    }

    static IEnumerable<UnitEntity> Heroes(HeadlessBattle battle)
    {
        foreach (UnitEntity unit in battle.Contexts.meta.groups.value.PlayerLiveUnits)
            if (!unit.hasSummon) yield return unit;
    }
}
