using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// How a fight would end: it is fought some times where nobody sees it, a little in each frame. The sum of powers can't tell, because it knows
/// neither which heroes help each other, nor which race is strong against which, nor what the first stages cost.
/// </summary>
static class FightForecast
{
    const int Fights = 10;

    /// <summary>A step takes about 0.01 ms. The Arena's list looks ahead at five fights at once.</summary>
    const int StepsEachFrame = 200, StepsInLists = 60;
    const float StepSeconds = 1f / 30;

    public static IEnumerator Run(PvpOpponentInfo opponent, IEnumerable<PlayerSquadInfo> army, Action<double> tell) =>
        Run(new PvPMissionConfig(opponent, GameData.Instance.PvPData.PvpBattleTimeLimit, PvpBattleType.Default), army, tell, StepsInLists);

    /// <param name="tell">the share of fights that the player wins who presses ultimates at once</param>
    public static IEnumerator Run(IMissionConfig mission, IEnumerable<PlayerSquadInfo> army, Action<double> tell, int stepsEachFrame = StepsEachFrame)
    {
        PlayerSquadInfo[] squads = [.. army];
        int won = 0, steps = 0;
        for (ulong seed = 1; seed <= Fights; seed++)
        {
            using HeadlessBattle battle = new(mission, squads, seed, StepSeconds);
            while (!battle.IsOver)
            {
                battle.Step();
                if (++steps % stepsEachFrame == 0) yield return null;
            }
            if (battle.IsVictory) won++;
        }
        tell((double)won / Fights);
    }
}
