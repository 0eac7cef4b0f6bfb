using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Finds the newest Errand Board: the one that the game came with, the one of the last start, or one that was published since.</summary>
sealed class LoadAdOffers : LoadingStage
{
    const string Name = "ad_offers.json";

    protected override void OnStart()
    {
        JsonObject board = Newer(SourceFile.ParseWithIds(Name), ReadKept());
        if (GameConfig.Instance.m_AdOffersApiPath is not { Length: > 0 } folder)
        {
            Use(board);
            return;
        }
        string address = $"{folder.TrimEnd('/')}/{AppInfo.Version}/{LocalGameState.GetEnvironmentString().ToLowerInvariant()}/{Name}";
        try
        {
            NetworkRequest call = NetworkRequest.Get(address, published =>
            {
                JsonObject newest = Newer(board, published);
                if (newest == published) Keep(published);
                Use(newest);
            }, _ =>
            {
                Use(board);
                return true;
            });
            // The game has a board anyway: nobody waits long for a newer one.
            call.MaxCallbackRepeats = 1;
            RequestsManager.Instance.SendWithoutOrder(call);
        }
        catch (UriFormatException reason)
        {
            Log.Warning(reason.Message);
            Use(board);
        }
    }

    static JsonObject? ReadKept()
    {
        try { return File.Exists(Constants.AdOffersLocalFilePath) ? Helper.ParseJson(File.ReadAllText(Constants.AdOffersLocalFilePath)) : null; }
        catch (Exception reason) when (reason is JsonReadException or IOException or UnauthorizedAccessException) { return null; }
    }

    static void Keep(JsonObject board)
    {
        try { SafeFile.Write(Constants.AdOffersLocalFilePath, Helper.WriteJson(board)); }
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException) { Log.Warning($"The Errand Board could not be kept: {reason.Message}"); }
    }

    /// <summary>One without a date is no board.</summary>
    static JsonObject Newer(JsonObject board, JsonObject? other) =>
        Helper.TryParseDateTime(other?["created_at"]?.ToString(), out DateTime made) && made > board.GetTime("created_at") ? other! : board;

    void Use(JsonObject board)
    {
        AdOffersConfig.Instance.Init(board);
        Finish();
    }
}
