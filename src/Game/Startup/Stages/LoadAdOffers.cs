using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// Finds the newest Errand Board: the one that the game came with, the one of the last start, or one that was published since. A board that can't be read is
/// skipped.
/// </summary>
sealed class LoadAdOffers : LoadingStage
{
    const string Name = "ad_offers.json";

    JsonObject m_Board = [];

    protected override void OnStart()
    {
        m_Board = SourceFile.ParseWithIds(Name);
        AdOffersConfig.Instance.Init(m_Board);
        TryUse(ReadKept());
        if (GameConfig.Instance.m_AdOffersApiPath is not { Length: > 0 } folder)
        {
            Finish();
            return;
        }
        NetworkRequest call = NetworkRequest.Get($"{folder}/{AppInfo.Version}/{LocalGameState.GetEnvironmentString().ToLowerInvariant()}/{Name}", published =>
        {
            if (TryUse(published)) Keep(published);
            Finish();
        }, _ =>
        {
            Finish();
            return true;
        });
        // The game has a board anyway, so it doesn't wait long for a newer one.
        call.MaxCallbackRepeats = 1;
        RequestsManager.Instance.SendWithoutOrder(call);
    }

    static JsonObject? ReadKept()
    {
        try { return File.Exists(Constants.AdOffersLocalFilePath) ? Helper.ParseJson(File.ReadAllText(Constants.AdOffersLocalFilePath)) : null; }
        catch (Exception reason) when (reason is JsonReadException or IOException or UnauthorizedAccessException) { return null; }
    }

    static void Keep(JsonObject board)
    {
        try { SafeFile.Write(Constants.AdOffersLocalFilePath, Helper.WriteJson(board)); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The Errand Board could not be kept: {reason.Message}");
        }
    }

    /// <summary>Uses the other board only if it is newer. A document without a date is no board.</summary>
    bool TryUse(JsonObject? other)
    {
        if (!Helper.TryParseDateTime(other?["created_at"]?.ToString(), out DateTime made) || made <= m_Board.GetTime("created_at")) return false;
        try { AdOffersConfig.Instance.Init(other!); }
        catch (JsonReadException reason)
        {
            Log.Warning($"A newer Errand Board can't be read: {reason.Message}");
            return false;
        }
        m_Board = other!;
        return true;
    }
}
