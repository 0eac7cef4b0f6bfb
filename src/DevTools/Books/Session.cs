using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.DevTools;

/// <summary>A client without a window: it finds its server, logs in, downloads the balance, and reads the player.</summary>
sealed class Session
{
    /// <summary>Frames run so much faster than real time, because nobody watches the pauses between two attempts.</summary>
    const double Speed = 20;
    static readonly TimeSpan s_Patience = TimeSpan.FromMinutes(1);

    string m_BalanceHash = "";
    Error? m_Refusal;

    public static Session Current { get; private set; } = null!;

    public Session()
    {
        Current = this;
        RequestsManager.OnErrorOccured += error => m_Refusal = error;
    }

    /// <summary>Enters the game, or enters it again as after the player has closed it.</summary>
    public void Begin(string address)
    {
        RequestsManager.Instance.StopAndReset();
        GenericGameManager.Instance.ResetAll();
        ServerTime.Reset();
        GameConfig.UseLocalServer(address);
        ChooseServer();
        LogIn();
        SetClock();
        if (m_BalanceHash.Length == 0) Download();
        JsonObject profile = Ask((done, failed) => ServerAPI.Profile(RequestsManager.Instance.Token, m_BalanceHash, done, failed));
        RequestsManager.Instance.ResetSeqCounter();
        PlayerProfile.Instance.Init(profile);
        foreach (Moves feature in Moves.All) feature.Load();
        Settle();
    }

    /// <summary>Waits until all ordered calls are answered.</summary>
    public void Settle()
    {
        // Changes that are collected at the end of a frame are sent in the next one.
        FrameLoop.Tick(0);
        Until(static () => !RequestsManager.Instance.HasAnyOrderedRequests());
    }

    public void SetClock()
    {
        bool isSet = false;
        RequestsManager.Instance.SendWithoutOrder(ServerAPI.Ping(null, (reply, seconds) =>
        {
            ServerTime.Update(Helper.ParseDateTime((string)reply["time"]!), seconds);
            isSet = true;
        }, null));
        Until(() => isSet);
    }

    public void Until(Func<bool> condition)
    {
        if (!FrameLoop.RunUntil(() => m_Refusal is not null || condition(), s_Patience, Speed)) throw new SessionFailure("The server takes too long");
        if (m_Refusal is not { } refusal) return;
        m_Refusal = null;
        throw new SessionFailure(refusal.DumpDebugInfo(onlyErrorDump: false));
    }

    /// <summary>Waits for a reply, as a locked screen does.</summary>
    public void Wait(Action<Action> ask)
    {
        bool isDone = false;
        ask(() => isDone = true);
        Until(() => isDone);
    }

    void ChooseServer()
    {
        JsonObject endpoints =
            Ask((done, failed) => NetworkRequest.Get(GameConfig.Instance.m_DefaultApiPath + "/static/endpoints/production.json", done, failed));
        LocalGameState.UpdateServerConfig(endpoints);
        LocalGameState.CurrentGameServerInfo = LocalGameState.ServerConfig!.GetDefaultServer();
        RequestsGlobalSettings.Update(endpoints.Get<JsonObject>("net"));
    }

    void LogIn()
    {
        bool isIn = false;
        Authenticator.Instance.Init();
        Authenticator.Instance.AuthenticateWithGuest(() => isIn = true, null);
        Until(() => isIn);
    }

    void Download()
    {
        JsonObject export = Ask((done, failed) => ServerAPI.BalanceExport(RequestsManager.Instance.Token, AppInfo.Version, null, null, done, failed));
        (string version, int revision, string folder) = ((string)export["version"]!, export.GetInt("revision"), (string)export["static"]!);
        (LocalGameState.m_BalanceVersion, LocalGameState.m_BalanceRevision) = (version, revision);

        string rules = DownloadText($"{folder}/{version}-{revision}.json.zip");
        m_BalanceHash = Helper.CalculateMD5(rules);
        using JsonDocument balance = JsonDocument.Parse(rules);
        DataStorageManager.Instance.ResetAll();
        BalanceLoader.Load(balance.RootElement);
        SafeFile.Write(Helper.GetLocalizationLocalFilePath(GameLanguage.English), DownloadText($"{folder}/texts_en-{version}-{revision}.json.zip"));
        Localization.Init();
    }

    string DownloadText(string address)
    {
        FileDownloader downloader = new();
        byte[]? packed = null;
        downloader.Download(address, null, (_, file) => packed = file);
        Until(() => !downloader.IsActive());
        using ZLibStream unpacked = new(new MemoryStream(packed ?? throw new SessionFailure($"{address} could not be downloaded")), CompressionMode.Decompress);
        return new StreamReader(unpacked, Encoding.UTF8).ReadToEnd();
    }

    JsonObject Ask(Func<NetworkRequest.CallbackResponseJson, NetworkRequest.ErrorHandler?, NetworkRequest> build)
    {
        JsonObject? reply = null;
        RequestsManager.Instance.SendInOrder(build(answer => reply = answer, null));
        Until(() => reply is not null);
        return reply!;
    }
}

sealed class SessionFailure(string message) : Exception(message);
