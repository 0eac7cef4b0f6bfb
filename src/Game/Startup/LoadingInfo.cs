using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The data that the stages of one start pass on to each other.</summary>
sealed class LoadingInfo
{
    /// <summary>The version of the server's balance; null until the server has told it.</summary>
    public string? RemoteBalanceVersion { get; private set; }
    public int RemoteBalanceRevision { get; private set; }

    /// <summary>The address at which the server's static files lie.</summary>
    public string? StaticPath { get; private set; }

    /// <summary>First the copy of the last start, if there is one; in the end the server's balance.</summary>
    public BalanceDocument? Balance { get; set; }

    /// <summary>The hash of the balance that the tables contain.</summary>
    public string? LoadedHash { get; set; }

    /// <summary>An interrupted dungeon battle that can go on; null if there is none.</summary>
    public InterruptedDungeon? InterruptedDungeon { get; set; }

    /// <summary>An interrupted fight for a place of the map; null if there is none.</summary>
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

/// <param name="Token">the server's id for the battle</param>
/// <param name="Save">the state at the start of the battle's last stage; null when this machine doesn't have it</param>
sealed record InterruptedDungeon(string Token, DungeonMissionData Level, JsonObject? Save)
{
    /// <param name="resolutions">what the profile tells about unfinished battles</param>
    public static InterruptedDungeon? Read(JsonObject? resolutions)
    {
        if (resolutions?.Get<JsonObject>("dungeon") is not { } told || told.Get<string>("token") is not { Length: > 0 } token) return null;
        return DungeonMissionsDataStorage.Instance.GetById(told.Get<string>("missionId")) is { } level
            ? new(token, level, DungeonsManager.LoadDungeonMissionSave(token, level.Id)) : null;
    }

    /// <summary>The stage with which the battle goes on.</summary>
    public int Stage => Save?.GetInt("stage", 1) ?? 1;
}

/// <param name="Token">the server's id for the battle</param>
/// <param name="Step">how many places the guild had attacked when the battle began</param>
sealed record InterruptedSiege(string Token, EpisodeData Episode, MissionData Mission, int Step)
{
    /// <summary>The damage that the guild has done at this place before. The server tells it in a request of its own.</summary>
    public double TotalDamage { get; init; }

    /// <param name="resolutions">what the profile tells about unfinished battles</param>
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
    /// <summary>Throws an exception when the text is no balance.</summary>
    public static BalanceDocument Parse(string text)
    {
        // Not disposed: its memory is freed when the last stage has read it.
        JsonElement root = JsonDocument.Parse(text).RootElement, meta = root.GetProperty("meta");
        return new BalanceDocument(root, meta.GetProperty("version").GetString()!, meta.GetProperty("revision").GetInt32(), Helper.CalculateMD5(text));
    }
}
