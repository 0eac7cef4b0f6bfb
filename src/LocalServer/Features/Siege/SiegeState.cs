using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

[StoredAs("siege")]
public sealed class SiegeState : PlayerPart
{
    public Uses Attempts { get; init; } = new();

    /// <summary>The fight that the player is in, or was in when the game ended.</summary>
    public SiegeFight? Fight { get; set; }

    internal override void Begin(PlayerState player, DateTime now) => Attempts.Last = player.CreatedAt;

    internal override void BeginAnew(ActionContext context) => SiegeActions.GiveBack(context);
    internal override void CatchUp(ActionContext context) => SiegeDays.Settle(context);

    /// <summary>Whether the player can go on with the fight: only while it still counts, and in the same guild.</summary>
    internal bool IsFighting(PlayerState player, DateTime now) => Fight?.GuildId == player.Membership.GuildId && Counts(now);

    internal bool Counts(DateTime now) => Fight is { } fight && SiegeRules.At(now) is var siege && siege.Id == fight.SiegeId && siege.IsRunning(now);

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["episode_siege_attempts"] = Attempts.Count;
        profile["episode_siege_attempts_reset"] = Wire.Time(Attempts.Last);
        if (IsFighting(player, now) && EpisodesDataStorage.Instance.GetById(Fight!.EpisodeId)?.SiegeMissionId is not null)
            profile["resolutions"]!["siege"] = new JsonObject
            {
                ["episodes_siege_episode_id"] = Fight.EpisodeId, ["episodes_siege_token"] = Fight.Token, ["damage_multiplier_step"] = Fight.Step,
            };
    }
}

/// <param name="Step">how many places the guild attacked when the fight began: its damage counts by that</param>
/// <param name="Price">in siege medals; 0 when it was given back</param>
public sealed record SiegeFight(string Token, string EpisodeId, string GuildId, string SiegeId, int Step, int Price = 0);

partial class PlayerState { public SiegeState Siege => Part<SiegeState>(); }
