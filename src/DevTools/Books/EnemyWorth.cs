using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>
/// Measures what enemies are really worth. Each mission is fought with enemies of other levels until Auto wins half of the fights: then both sides are equally
/// strong. If their powers differ, the difference is ascribed to the enemies who stand in such fights more often.
/// </summary>
sealed class EnemyWorth
{
    /// <summary>
    /// Levels by which a mission's enemies may differ from the usual ones. Further off, enemies have other ranks, and no player meets them there.
    /// </summary>
    const int Far = 10;

    const int Processors = 3, Rounds = 500;
    const float FrameSeconds = 1f / 30;

    /// <summary>Smooths the result, as if each enemy had stood in so many more fights in which his power was true.</summary>
    const double Doubt = 2;

    readonly List<(double Own, (string Unit, double Power)[] Enemies)> m_Even = [];

    /// <returns>the number of even fights; the mean and the spread of the enemies' power in them, as shares of the squad's power</returns>
    public (int Fights, double Shown, double Spread) Fight(string kept, int repeat)
    {
        using KeptPlayer folder = new(kept);
        PlayerSquadInfo[] squad = [.. PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)!.m_Squads];
        double own = squad.Sum(static one => one.GetPower());
        CampaignMissionConfig[] missions =
        [
            .. from difficulty in Enumerable.Range(0, (int)MissionDifficulty.Count).Select(static number => (MissionDifficulty)number)
               from mission in MissionsDataStorage.Instance.Records
               where mission.GetMissionNumber() > 0 && mission.GetStagesAmount(difficulty) > 0
               select new CampaignMissionConfig(mission, difficulty)
        ];
        (string, double Power)[][] even = [.. missions.AsParallel().AsOrdered().WithDegreeOfParallelism(Processors)
            .Select(mission => FindEven(mission, squad, repeat)).OfType<(string, double)[]>()];
        m_Even.AddRange(even.Select(enemies => (own, enemies)));
        double[] shown = [.. even.Select(enemies => Math.Log(enemies.Sum(static one => one.Power) / own))];
        double mean = shown.DefaultIfEmpty().Average();
        return (shown.Length, Math.Exp(mean), Math.Sqrt(shown.Select(one => (one - mean) * (one - mean)).DefaultIfEmpty().Average()));
    }

    /// <summary>The enemies of the last stage, at the level where Auto wins half of the fights; null where it always wins, or never.</summary>
    static (string Unit, double Power)[]? FindEven(CampaignMissionConfig mission, PlayerSquadInfo[] squad, int repeat)
    {
        int hard = -Far, easy = Far;
        if (IsWon(hard) || !IsWon(easy)) return null;
        while (easy - hard > 1)
        {
            int lower = (easy + hard) / 2;
            if (IsWon(lower)) easy = lower;
            else hard = lower;
        }
        CampaignMissionConfig even = At(easy);
        return [.. even.GetEnemies(even.MaxStages())!.OfType<SquadData>()
            .Select(static one => (UnitsDataStorage.Instance.GetById(one.HeroId)!.TemplateName!, (double)one.GetSquadPower()))];

        CampaignMissionConfig At(int lower) => new(mission.Data, mission.Difficulty, lower);
        bool IsWon(int lower) => Rehearsal.Of(At(lower), squad, UltimateHabit.AtOnce, repeat, frameSeconds: FrameSeconds).Won >= 50;
    }

    /// <summary>The factor by which each enemy's power would have to be multiplied to be true, and the number of fights in which he stood.</summary>
    public IEnumerable<(string Unit, double Factor, int Fights)> Judge()
    {
        Dictionary<string, double> factors = m_Even.SelectMany(static fight => fight.Enemies).Select(static one => one.Unit).Distinct()
            .ToDictionary(static unit => unit, static _ => 0.0);
        for (int round = 0; round < Rounds; round++)
        {
            Dictionary<string, (double Missing, double Weight)> sums = factors.ToDictionary(static one => one.Key, static one => (-Doubt * one.Value, Doubt));
            foreach ((double own, (string Unit, double Power)[] enemies) in m_Even)
            {
                double all = enemies.Sum(one => Math.Exp(factors[one.Unit]) * one.Power), missing = Math.Log(own / all);
                foreach ((string unit, double power) in enemies)
                {
                    double share = Math.Exp(factors[unit]) * power / all;
                    sums[unit] = (sums[unit].Missing + share * missing, sums[unit].Weight + share);
                }
            }
            foreach ((string unit, (double missing, double weight)) in sums) factors[unit] += missing / weight / 2;
        }
        return factors.OrderBy(static one => one.Value)
            .Select(one => (one.Key, Math.Exp(one.Value), m_Even.Count(fight => Array.Exists(fight.Enemies, enemy => enemy.Unit == one.Key))));
    }
}
