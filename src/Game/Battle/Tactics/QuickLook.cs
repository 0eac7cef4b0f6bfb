using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Estimates how far a squad gets, as the mean of a few simulated fights. That is enough to compare squads.</summary>
sealed class QuickLook(IMissionConfig mission, int stepsEachFrame)
{
    /// <summary>A squad that is so far behind the best one gets no further fights.</summary>
    const double Clearly = 0.12;

    /// <summary>
    /// Longer steps than in a real fight are enough to compare squads. The seeds differ
    /// from those of the fights that count, otherwise the luckiest squad would be chosen.
    /// </summary>
    const float RoughStep = 1f / 20;
    const ulong RoughSeed = 1000;

    /// <summary>How far the squad got; 1 if it has won each fight.</summary>
    public double Far { get; private set; }

    /// <summary>Simulates up to so many fights, one iteration per frame.</summary>
    public IEnumerable At(PlayerSquadInfo[] army, double best, int looks)
    {
        double sum = 0;
        for (int looked = 0; looked < looks;)
        {
            using UnseenBattles battles = new(mission, army, looks - looked, RoughSeed + (ulong)looked + 1, RoughStep);
            foreach (object? frame in battles.Fight(() => stepsEachFrame)) yield return frame;
            foreach (HeadlessBattle battle in battles)
            {
                sum += Reserve.Far(battle, mission);
                Far = sum / ++looked;
                if (Far < best - Clearly) yield break;
            }
        }
    }
}
