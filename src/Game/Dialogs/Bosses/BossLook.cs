namespace Tyrmoria.Game;

/// <summary>How the great bosses look wherever they are shown.</summary>
static class BossLook
{
    const float Least = 0.1f;

    /// <summary>Each kind once, the boss before its helpers.</summary>
    public static SquadData[] Enemies(WorldBossMissionData boss) => Enemies(boss.Squads.SelectMany(static stage => stage ?? []));

    public static SquadData[] Enemies(IEnumerable<SquadData> squads) => [.. squads.Where(static squad => Unit(squad) is not null)
        .DistinctBy(static squad => squad.HeroId).OrderByDescending(static squad => Unit(squad)!.IsEnemyBossByDefault())];

    public static string? FigureOf(WorldBossMissionData boss) => Enemies(boss) is [var first, ..] ? Unit(first)?.TemplateName : null;

    static UnitData? Unit(SquadData squad) => UnitsDataStorage.Instance.GetById(squad.HeroId);

    /// <summary>Nobody has touched it, or somebody has, however little.</summary>
    /// <param name="progress">what was taken from it, in percent</param>
    public static string HealthLeft(float progress) => progress == 0 ? 1.ToString("0%", Localization.Habits) : Percent(100 - progress);

    /// <summary>The smallest scratch is one.</summary>
    public static string Damage(float percent) => percent is > 0 and < Least ? $"< {Percent(Least)}" : Percent(Math.Max(0, percent));

    /// <summary>The same where the sign stands beside it.</summary>
    public static string Share(float percent) =>
        percent is > 0 and < Least ? $"< {Least.ToString("0.0", Localization.Habits)}" : percent.ToString("0.0", Localization.Habits);

    static string Percent(float value) => (value / 100).ToString("0.0%", Localization.Habits);
}
