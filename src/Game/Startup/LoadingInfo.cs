using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>What the stages of one start tell each other.</summary>
sealed class LoadingInfo
{
    /// <summary>The balance that the server plays by; none until it has said so.</summary>
    public string? RemoteBalanceVersion { get; private set; }
    public int RemoteBalanceRevision { get; private set; }

    /// <summary>The address at which the server's static files lie.</summary>
    public string? StaticPath { get; private set; }

    /// <summary>First the copy of the last start, if there is one; in the end the one that the server plays by.</summary>
    public BalanceDocument? Balance { get; set; }

    /// <summary>The balance that the tables hold.</summary>
    public string? LoadedHash { get; set; }

    /// <summary>A dungeon battle that was broken off and can go on; none where there is no such battle.</summary>
    public InterruptedDungeon? InterruptedDungeon { get; set; }

    /// <summary>A fight for a place of the map that was broken off; none where there is none.</summary>
    public InterruptedSiege? InterruptedSiege { get; set; }

    public void SetBalanceInfo(string? version, int revision, string? staticFiles)
    {
        (RemoteBalanceVersion, RemoteBalanceRevision, StaticPath) = (version, revision, staticFiles);
        (LocalGameState.m_BalanceVersion, LocalGameState.m_BalanceRevision) = (version, revision);
        LocalGameState.m_BalanceVersionChanged = false;
    }

    public void ClearBalanceInfo() => SetBalanceInfo(null, 0, null);

    public bool IsWanted(BalanceDocument balance) => balance.Version == RemoteBalanceVersion && balance.Revision == RemoteBalanceRevision;
}

/// <param name="Token">the server's name for the battle</param>
/// <param name="Save">how it stood at the start of its last stage; none when this machine doesn't know it</param>
sealed record InterruptedDungeon(string Token, DungeonMissionData Level, JsonObject? Save)
{
    /// <param name="resolutions">what the profile tells of battles without an end</param>
    public static InterruptedDungeon? Read(JsonObject? resolutions)
    {
        if (resolutions?.Get<JsonObject>("dungeon") is not { } told || told.Get<string>("token") is not { Length: > 0 } token) return null;
        return DungeonMissionsDataStorage.Instance.GetById(told.Get<string>("missionId")) is { } level
            ? new(token, level, DungeonsManager.LoadDungeonMissionSave(token, level.Id)) : null;
    }

    /// <summary>The stage that it goes on with.</summary>
    public int Stage => Save?.GetInt("stage", 1) ?? 1;
}

/// <param name="Token">the server's name for the battle</param>
/// <param name="Step">how many places the guild attacked when it began</param>
sealed record InterruptedSiege(string Token, EpisodeData Episode, MissionData Mission, int Step)
{
    /// <summary>What the guild had done there before, as the server tells it when it is asked.</summary>
    public double TotalDamage { get; init; }

    /// <param name="resolutions">what the profile tells of battles without an end</param>
    public static InterruptedSiege? Read(JsonObject? resolutions)
    {
        if (resolutions?.Get<JsonObject>("siege") is not { } told || told.Get<string>("episodes_siege_token") is not { Length: > 0 } token) return null;
        return EpisodesDataStorage.Instance.GetById(told.Get<string>("episodes_siege_episode_id")) is { } episode
            && MissionsDataStorage.Instance.GetById(episode.SiegeMissionId) is { } mission
            ? new(token, episode, mission, told.GetInt("damage_multiplier_step", 0)) : null;
    }
}

/// <summary>A whole balance as it came from the server or from the disk.</summary>
sealed record BalanceDocument(JsonElement Root, string Version, int Revision, string Hash)
{
    /// <summary>Fails when the text is no balance.</summary>
    public static BalanceDocument Parse(string text)
    {
        // Its memory goes with the last stage that reads it.
        JsonElement root = JsonDocument.Parse(text).RootElement, meta = root.GetProperty("meta");
        return new BalanceDocument(root, meta.GetProperty("version").GetString()!, meta.GetProperty("revision").GetInt32(), Helper.CalculateMD5(text));
    }
}
