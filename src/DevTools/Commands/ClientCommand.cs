using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>
/// A game's line to its server, without a game: logs in, downloads, wins the campaign's missions one after another, has the
/// server killed in the middle, and compares the books at the end. client [--missions 40] [--new]
/// </summary>
static class ClientCommand
{
    static readonly TimeSpan s_Patience = TimeSpan.FromMinutes(2);
    static string s_BalanceHash = "";

    public static int Run(string[] words)
    {
        int missions = Array.IndexOf(words, "--missions") is >= 0 and var at && at + 1 < words.Length ? int.Parse(words[at + 1], CultureInfo.InvariantCulture) : 40;
        Log.Least = LogLevel.Error;
        DataFolder.Root = Path.Combine(DataFolder.Root, "devtools");
        ServerProcess server = Wait(ServerProcess.Start(Path.GetDirectoryName(GameConfig.LocalServerFile)!));
        try
        {
            GameConfig.UseLocalServer(server.Address);
            ChooseServer();
            if (words.Contains("--new")) Authenticator.DeleteCurrentServerIdentityId();
            LogIn();
            AskTheTime();
            Download();
            return PlayCampaign(missions, ref server) ? 0 : 1;
        }
        catch (ClientFailure failure)
        {
            Console.WriteLine(failure.Message);
            return 1;
        }
        finally
        {
            server.Dispose();
        }
    }

    static void ChooseServer()
    {
        JsonObject endpoints = Ask((done, failed) => NetworkRequest.Get(LocalGameState.GetGameServerApiPath() + "/static/endpoints/production.json", done, failed));
        LocalGameState.UpdateServerConfig(endpoints);
        LocalGameState.CurrentGameServerInfo = LocalGameState.ServerConfig!.GetDefaultServer();
        RequestsGlobalSettings.Update(endpoints.Get<JsonObject>("net"));
        Say($"Server: {LocalGameState.CurrentGameServerInfo!.m_Name} at {LocalGameState.GetGameServerApiPath()}");
    }

    static void LogIn()
    {
        bool isKnown = Authenticator.GetCurrentServerIdentityId() is not null, isIn = false;
        Error? refusal = null;
        Authenticator.Instance.Init();
        Authenticator.Instance.AuthenticateWithGuest(() => isIn = true, error => { refusal = error; return true; });
        Until(() => isIn || refusal is not null);
        if (refusal is not null) throw new ClientFailure(refusal);
        Say(isKnown ? "Logged in as the guest of the last run" : "Logged in as a new guest");
    }

    static void AskTheTime()
    {
        RequestsManager.Instance.StartPingLoop();
        Until(() => ServerTime.IsUpdated);
        Say($"The server's clock: {ServerTime.UtcNow.ToString("u", CultureInfo.InvariantCulture)}");
    }

    static void Download()
    {
        JsonObject export = Ask((done, failed) => ServerAPI.BalanceExport(RequestsManager.Instance.Token, AppInfo.Version, null, null, done, failed));
        (string version, int revision, string folder) = ((string)export["version"]!, export.GetInt("revision"), (string)export["static"]!);
        (LocalGameState.m_BalanceVersion, LocalGameState.m_BalanceRevision) = (version, revision);

        string rules = DownloadText($"{folder}/{version}-{revision}.json.zip");
        s_BalanceHash = Helper.CalculateMD5(rules);
        using JsonDocument balance = JsonDocument.Parse(rules);
        BalanceLoader.Load(balance.RootElement);
        string texts = DownloadText($"{folder}/texts_en-{version}-{revision}.json.zip");
        SafeFile.Write(Helper.GetLocalizationLocalFilePath(GameLanguage.English), texts);
        Localization.Init();
        Say($"Balance {LocalGameState.GetBalanceDisplayVersion()} with {MissionsDataStorage.Instance.GetData().Count} missions, and {TextsFile.Parse(texts, "en").Count} texts");
    }

    static string DownloadText(string address)
    {
        FileDownloader downloader = new();
        byte[]? packed = null;
        downloader.Download(address, null, (_, file) => packed = file);
        Until(() => !downloader.IsActive());
        using ZLibStream unpacked = new(new MemoryStream(packed ?? throw new ClientFailure($"{address} could not be downloaded")), CompressionMode.Decompress);
        return new StreamReader(unpacked, Encoding.UTF8).ReadToEnd();
    }

    /// <summary>Every victory brings gold once. A victory that was lost or counted twice would show in the sum.</summary>
    static bool PlayCampaign(int count, ref ServerProcess server)
    {
        JsonObject before = Profile();
        HashSet<string> completed = [.. before.Get<JsonArray>("missions")!.Select(mission => (string)mission!["id"]!)];
        List<MissionData> open = [];
        for (MissionData? mission = MissionWays.FirstMission(); mission is not null && open.Count < count; mission = mission.GetNextMissionData())
            if (!completed.Contains(mission.Id)) open.Add(mission);
        if (open.Count == 0) throw new ClientFailure("This guest has won the whole campaign. Start again with --new");

        int won = 0, gold = before.GetInt("gold");
        Error? refusal = null;
        RequestsManager.OnErrorOccured += error => refusal = error;
        foreach (MissionData mission in open)
        {
            GameRequest.MissionStart(mission.Id, MissionDifficulty.Normal, null, _ => { });
            GameRequest.MissionWin(mission.Id, MissionDifficulty.Normal, 1, reply =>
            {
                gold += reply.Get<JsonObject>("reward")!.GetInt("gold");
                won++;
            });
        }
        Until(() => won >= open.Count / 2 || refusal is not null);
        server.Kill();
        server.Dispose();
        Say($"{won} missions won. The server was killed; {open.Count - won} victories are still to be told");
        FrameLoop.RunUntil(() => false, TimeSpan.FromSeconds(1));
        server = Wait(ServerProcess.Start(Path.GetDirectoryName(GameConfig.LocalServerFile)!, server.Address));
        Until(() => won == open.Count || refusal is not null);
        if (refusal is not null) throw new ClientFailure(refusal);

        int booked = Profile().GetInt("gold");
        Say($"{won} missions won after all. Gold by the rewards: {UIHelper.FormatLongNumber(gold)}, in the server's books: {UIHelper.FormatLongNumber(booked)}");
        Say(gold == booked ? "Nothing was lost and nothing counted twice" : "The books differ");
        return gold == booked;
    }

    static JsonObject Profile()
    {
        JsonObject profile = Ask((done, failed) => ServerAPI.Profile(RequestsManager.Instance.Token, s_BalanceHash, done, failed));
        RequestsManager.Instance.ResetSeqCounter();
        return profile;
    }

    static JsonObject Ask(Func<NetworkRequest.CallbackResponseJson, NetworkRequest.ErrorHandler, NetworkRequest> build)
    {
        JsonObject? reply = null;
        Error? refusal = null;
        RequestsManager.Instance.SendInOrder(build(answer => reply = answer, error => { refusal = error; return true; }));
        Until(() => reply is not null || refusal is not null);
        return reply ?? throw new ClientFailure(refusal!);
    }

    static void Until(Func<bool> condition)
    {
        if (!FrameLoop.RunUntil(condition, s_Patience)) throw new ClientFailure("The server takes too long");
    }

    static T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    static void Say(string text) => Console.WriteLine(text);

    sealed class ClientFailure(string message) : Exception(message)
    {
        public ClientFailure(Error error) : this(error.DumpDebugInfo(onlyErrorDump: false)) { }
    }
}
