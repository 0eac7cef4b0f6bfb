namespace Tyrmoria.Battle;

/// <summary>Who dealt, took and healed how much, for each of the last stages.</summary>
public sealed class BattleStatistics;
