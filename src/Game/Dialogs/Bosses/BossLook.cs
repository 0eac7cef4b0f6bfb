namespace Tyrmoria.Game;

/// <summary>How world bosses are presented: their enemies, figure, health and damage.</summary>
static class BossLook
{
    const float Least = 0.1f;

    /// <summary>Each kind once, the boss before its helpers.</summary>
    public static SquadData[] Enemies(WorldBossMissionData boss) => Enemies(boss.Squads.SelectMany(static stage => stage ?? []));

    public static SquadData[] Enemies(IEnumerable<SquadData> squads) => [.. squads.Where(static squad => Unit(squad) is not null)
        .DistinctBy(static squad => squad.HeroId).OrderByDescending(static squad => Unit(squad)!.IsEnemyBossByDefault())];

    public static string? FigureOf(WorldBossMissionData boss) => Enemies(boss) is [var first, ..] ? Unit(first)?.TemplateName : null;

    static UnitData? Unit(SquadData squad) => UnitsDataStorage.Instance.GetById(squad.HeroId);

    /// <summary>The health that is left, as text. Only an untouched boss has "100%" without decimals, so that even the smallest damage shows.</summary>
    /// <param name="progress">damage that the boss has taken, in percent</param>
    public static string HealthLeft(float progress) => progress == 0 ? 1.ToString("0%", Localization.Habits) : Percent(100 - progress);

    /// <summary>Damage as text. Any damage above zero is shown as more than 0%.</summary>
    public static string Damage(float percent) => percent is > 0 and < Least ? $"< {Percent(Least)}" : Percent(Math.Max(0, percent));

    /// <summary>The same without the percent sign, for rows where the sign is beside the number.</summary>
    public static string Share(float percent) =>
        percent is > 0 and < Least ? $"< {Least.ToString("0.0", Localization.Habits)}" : percent.ToString("0.0", Localization.Habits);

    static string Percent(float value) => (value / 100).ToString("0.0%", Localization.Habits);
}
