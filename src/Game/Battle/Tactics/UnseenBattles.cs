using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Simulates the same fight several times at once, each on a thread of its own, a little in each frame. One after the other they would take so long that the
/// first results would be shown, and the figure would change before the player's eyes. The frame waits for the threads, so that no hero changes during a step.
/// </summary>
sealed class UnseenBattles : IEnumerable<HeadlessBattle>, IDisposable
{
    /// <summary>Number of parallel fights. Half of the processors is left to the rest of the machine.</summary>
    static readonly int s_AtOnce = Math.Clamp(Environment.ProcessorCount / 2, 1, 4);

    readonly HeadlessBattle[] m_Battles;

    /// <param name="most">number of fights that are wanted; there may be fewer</param>
    /// <param name="seed">seed of the first fight; the others get the following numbers</param>
    public UnseenBattles(IMissionConfig mission, PlayerSquadInfo[] army, int most, ulong seed, float frameSeconds = HeadlessBattle.UsualStep) =>
        m_Battles = [.. Enumerable.Range(0, Math.Min(most, s_AtOnce)).Select(number => new HeadlessBattle(mission, army, seed + (ulong)number, frameSeconds))];

    /// <param name="steps">number of steps that each fight makes in the next frame</param>
    /// <returns>one iteration for each frame, until all fights are over</returns>
    public IEnumerable Fight(Func<int> steps)
    {
        while (Array.Exists(m_Battles, static battle => !battle.IsOver))
        {
            int share = steps();
            Parallel.ForEach(m_Battles, battle =>
            {
                for (int i = 0; i < share && !battle.IsOver; i++) battle.Step();
            });
            yield return null;
        }
    }

    public IEnumerator<HeadlessBattle> GetEnumerator() => m_Battles.AsEnumerable().GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => Array.ForEach(m_Battles, static battle => battle.Dispose());
}
