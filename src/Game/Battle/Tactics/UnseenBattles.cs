using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// The same fight some times, where nobody sees it and a little in each frame. All of them are fought at once, each on a thread of its own: one after the other
/// they took so long that the first ones were told, and the figure changed before the player's eyes. The frame waits for its share, so that no hero changes.
/// </summary>
sealed class UnseenBattles : IEnumerable<HeadlessBattle>, IDisposable
{
    /// <summary>The other half of the processors belongs to the rest of the machine.</summary>
    static readonly int s_AtOnce = Math.Clamp(Environment.ProcessorCount / 2, 1, 4);

    readonly HeadlessBattle[] m_Battles;

    /// <param name="most">that are wanted; there may be fewer</param>
    /// <param name="seed">of the first one; the next ones follow it</param>
    public UnseenBattles(IMissionConfig mission, PlayerSquadInfo[] army, int most, ulong seed, float frameSeconds = HeadlessBattle.UsualStep) =>
        m_Battles = [.. Enumerable.Range(0, Math.Min(most, s_AtOnce)).Select(number => new HeadlessBattle(mission, army, seed + (ulong)number, frameSeconds))];

    /// <param name="steps">of each battle in the next frame</param>
    /// <returns>a step for each frame, until all of them are over</returns>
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
