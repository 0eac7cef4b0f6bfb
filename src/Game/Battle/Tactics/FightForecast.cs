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

    /// <summary>A step takes about 0.01 ms. Pages have enough to do while they open, and the Arena's list looks ahead at five fights at once.</summary>
    internal const int StepsEachFrame = 200, StepsOnPages = 60;
    const float StepSeconds = 1f / 30;

    /// <summary>Lessons have no Auto. Who still learns to press portraits loses heroes whom it would have kept, and "losing 0" would look like a lie.</summary>
    public static bool IsAutoKnown => !TutorialManager.Instance.IsActive();

    public static IEnumerator Run(PvpOpponentInfo opponent, IEnumerable<PlayerSquadInfo> army, Action<Outlook> tell) =>
        Run(new PvPMissionConfig(opponent, GameData.Instance.PvPData.PvpBattleTimeLimit, PvpBattleType.Default),
            army, outlook => tell(outlook with { IsArena = true }), StepsOnPages);

    /// <param name="tell">what becomes of the player</param>
    public static IEnumerator Run(IMissionConfig mission, IEnumerable<PlayerSquadInfo> army, Action<Outlook> tell, int stepsEachFrame = StepsEachFrame)
    {
        // Whoever was chosen first would act first: the same squad in the same places has one chance, however it came about.
        PlayerSquadInfo[] squads = [.. army.OrderBy(static squad => squad.m_SquadIndex)];
        int won = 0, steps = 0;
        double fallen = 0;
        for (ulong seed = 1; seed <= Fights; seed++)
        {
            // On Auto, and the words say so: nobody can tell what a hand will do.
            using HeadlessBattle battle = new(mission, squads, seed, StepSeconds);
            while (!battle.IsOver)
            {
                battle.Step();
                if (++steps % stepsEachFrame == 0) yield return null;
            }
            if (!battle.IsVictory) continue;
            won++;
            fallen += squads.Length - CountStanding(battle.Contexts);
        }
        tell(new(won, Fights, fallen / Math.Max(1, won)));
    }

    static int CountStanding(Contexts battle)
    {
        int standing = 0;
        foreach (UnitEntity hero in battle.meta.groups.value.PlayerLiveUnits)
            if (hero.hasPlayerDataId && hero.IsAlive()) standing++;
        return standing;
    }
}

/// <summary>What has come of the fights that nobody saw.</summary>
/// <param name="Fallen">how many heroes don't see the end, in the mean of those that were won</param>
/// <param name="IsArena">There everybody fights on Auto, and nothing needs to be said of it or of who falls.</param>
readonly record struct Outlook(int Won, int Fights, double Fallen, bool IsArena = false)
{
    public double Chance => (double)Won / Fights;

    /// <summary>Always its figures: a word like "ready" would be taken for a promise.</summary>
    public string Words => Won > 0 && !IsArena
        ? Localization.Format("outlook_auto_costly", Won, Fights, string.Create(Localization.Habits, $"{Fallen:0.#}"))
        : Localization.Format(IsArena ? "outlook_tries" : "outlook_auto_tries", Won, Fights);
}
