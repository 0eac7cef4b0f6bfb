namespace Tyrmoria.Game;

/// <summary>
/// Downloads the balance if the local copy is missing or isn't the server's balance. From a server on this machine it is downloaded at once. For any other
/// server, the player is told the size and has to agree first.
/// </summary>
sealed class LoadDownloadBalance(LoadingInfo m_LoadingInfo, BalanceDownloadPanel? m_DownloadPanel) : LoadingStage
{
    readonly List<NetworkRequest> m_Requests = [];
    BalanceDownload? m_Download;
    double m_SizeMb;
    int m_Answers;
    bool m_IsSizeKnown;

    protected override void ResetBeforeRestart()
    {
        m_Requests.Clear();
        m_Download = null;
    }

    public override void Abandon() => m_Download?.Abort();

    protected override void OnStart()
    {
        if (m_LoadingInfo.Balance is { } copy && m_LoadingInfo.IsWanted(copy)) Finish();
        else FreeSpace.Ensure(FreeSpace.ForBalance, () =>
        {
            if (m_DownloadPanel is null || new Uri(m_LoadingInfo.StaticPath!).IsLoopback) Download();
            else AskForSizes();
        });
    }

    void Download()
    {
        m_Download = new BalanceDownload(m_LoadingInfo);
        m_Download.Begin();
    }

    void AskForSizes()
    {
        (m_SizeMb, m_Answers, m_IsSizeKnown) = (0, 0, true);
        m_Requests.AddRange(BalanceFiles.Addresses(m_LoadingInfo).Select(address => NetworkRequest.Head(address, TakeSize, HandleError)));
        foreach (NetworkRequest call in m_Requests) RequestsManager.Instance.SendWithoutOrder(call);
    }

    /// <param name="bytes">0 or less when the server doesn't tell the size</param>
    void TakeSize(long bytes)
    {
        m_IsSizeKnown &= bytes > 0;
        m_SizeMb += Helper.ConvertBytesToMb((ulong)Math.Max(0, bytes));
        if (++m_Answers == m_Requests.Count) m_Download = m_DownloadPanel!.DownloadBalance(m_IsSizeKnown ? m_SizeMb : null, m_LoadingInfo);
    }

    bool HandleError(Error error)
    {
        foreach (NetworkRequest call in m_Requests) RequestsManager.Instance.AbortRequest(call);
        error.SetErrorCodeExplanation("DOWNLOAD_DATA");
        Finish(error);
        return true;
    }

    protected override void Update()
    {
        if (m_Download is { IsDone: true }) Finish();
        else if (m_Download is { } download) SetLocalProgress((download.CurrentFile + download.Progress) / BalanceFiles.Count);
    }
}
