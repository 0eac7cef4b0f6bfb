using System.Text.Json;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>What the stages of one start tell each other.</summary>
sealed class LoadingInfo
{
    /// <summary>The balance that the server plays by; none until it has said so.</summary>
    public string? RemoteBalanceVersion { get; private set; }
    public int RemoteBalanceRevision { get; private set; }

    /// <summary>Where its files lie.</summary>
    public string? StaticPath { get; private set; }

    /// <summary>First the copy of the last start, if there is one; in the end the one that the server plays by.</summary>
    public BalanceDocument? Balance { get; set; }

    /// <summary>The balance that the tables hold.</summary>
    public string? LoadedHash { get; set; }

    public void SetBalanceInfo(string? version, int revision, string? staticFiles)
    {
        (RemoteBalanceVersion, RemoteBalanceRevision, StaticPath) = (version, revision, staticFiles);
        (LocalGameState.m_BalanceVersion, LocalGameState.m_BalanceRevision) = (version, revision);
        LocalGameState.m_BalanceVersionChanged = false;
    }

    public void ClearBalanceInfo() => SetBalanceInfo(null, 0, null);

    public bool IsWanted(BalanceDocument balance) => balance.Version == RemoteBalanceVersion && balance.Revision == RemoteBalanceRevision;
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
