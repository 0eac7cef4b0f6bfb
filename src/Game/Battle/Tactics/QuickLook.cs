using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How far a squad comes on the mean of a few fights, which is enough to compare it with others.</summary>
sealed class QuickLook(IMissionConfig mission, int stepsEachFrame)
{
    /// <summary>Whoever falls so far behind the best one so far isn't looked at again.</summary>
    const double Clearly = 0.12;

    /// <summary>Longer steps than real ones are enough to compare squads. Other fights than those that count: or the luckiest squad would be chosen.</summary>
    const float RoughStep = 1f / 20;
    const ulong RoughSeed = 1000;

    /// <summary>1: each fight was won.</summary>
    public double Far { get; private set; }

    /// <summary>One step for each frame.</summary>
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
