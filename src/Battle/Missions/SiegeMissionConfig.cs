namespace Tyrmoria.Battle;

/// <summary>A guild's attack on a besieged episode: one stage against enemies that cannot be hurt, for as much damage as possible.</summary>
public sealed class SiegeMissionConfig(string siegeEpisodeId, MissionData data, bool isFreeAttempt) : NormalMissionConfig(data)
{
    public string SiegeEpisodeId => siegeEpisodeId;
    public MissionData Data { get; } = data;
    public bool IsFreeAttempt => isFreeAttempt;

    /// <summary>Whether the battle continues after an interruption, which skips the tactics phase.</summary>
    public bool IsRestored { get; set; }

    public override BattleMode Mode() => BattleMode.Siege;
    public override int MaxStages() => 1;
}
