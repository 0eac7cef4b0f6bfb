using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// How a fight against another player would end: it is fought some times where nobody sees it, a little in each frame. The sum of powers can't tell,
/// because it knows neither which heroes help each other nor which race is strong against which.
/// </summary>
static class FightForecast
{
    /// <summary>Five opponents are foreseen at once; a step takes about 0.01 ms.</summary>
    const int Fights = 10, StepsEachFrame = 60;
    const float StepSeconds = 1f / 30;

    /// <param name="tell">the share of fights that the player wins</param>
    public static IEnumerator Run(PvpOpponentInfo opponent, IEnumerable<PlayerSquadInfo> army, Action<double> tell)
    {
        PlayerSquadInfo[] squads = [.. army];
        PvPMissionConfig mission = new(opponent, GameData.Instance.PvPData.PvpBattleTimeLimit, PvpBattleType.Default);
        int won = 0, steps = 0;
        for (ulong seed = 1; seed <= Fights; seed++)
        {
            using HeadlessBattle battle = new(mission, squads, seed, StepSeconds);
            while (!battle.IsOver)
            {
                battle.Step();
                if (++steps % StepsEachFrame == 0) yield return null;
            }
            if (battle.IsVictory) won++;
        }
        tell((double)won / Fights);
    }
}
