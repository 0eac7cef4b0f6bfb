namespace Tyrmoria.Game;

/// <summary>Downloads the balance's files one after another. A file that fails is requested again, and those before it stay.</summary>
sealed class BalanceDownload(LoadingInfo m_LoadingInfo)
{
    readonly FileDownloader m_FileDownloader = new();
    bool m_IsAborted;

    public int CurrentFile { get; private set; }

    /// <summary>The bytes of the current file that have arrived, and its whole size if the server tells it.</summary>
    public long Received { get; private set; }
    public long? Size { get; private set; }

    /// <summary>The share of the current file that has arrived.</summary>
    public float Progress => IsUnpacking ? 1 : Size > 0 ? Math.Min(1, (float)Received / Size.Value) : 0;
    public bool IsUnpacking { get; private set; }
    public bool IsDone { get; private set; }

    /// <summary>Called when one of the values above has changed.</summary>
    public Action? Changed { get; init; }

    public void Begin()
    {
        Helper.DeleteLocalBalanceFiles();
        m_LoadingInfo.Balance = null;
        (CurrentFile, IsDone) = (0, false);
        Fetch();
    }

    /// <summary>A file that is being unpacked is still saved, but no other one is downloaded.</summary>
    public void Abort()
    {
        m_IsAborted = true;
        m_FileDownloader.Abort();
    }

    void Fetch()
    {
        (Received, Size, IsUnpacking) = (0, null, false);
        Changed?.Invoke();
        m_FileDownloader.Download(BalanceFiles.Address(m_LoadingInfo, CurrentFile), (received, all) =>
        {
            (Received, Size) = (received, all);
            Changed?.Invoke();
        }, Unpack);
    }

    void Unpack(HttpTransfer transfer, byte[]? packed)
    {
        if (packed is null)
        {
            Fail(GameErrorCode.DOWNLOAD_DATA, transfer, null);
            return;
        }
        IsUnpacking = true;
        Changed?.Invoke();
        int file = CurrentFile;
        BackgroundWork.Start(() => BalanceFiles.Take(m_LoadingInfo, file, packed), (balance, failure) =>
        {
            if (m_IsAborted) return;
            if (failure is not null)
            {
                Fail(FreeSpace.IsEnough(FreeSpace.ForBalance) ? GameErrorCode.DOWNLOAD_DATA : GameErrorCode.NOT_ENOUGH_DISK_SPACE, transfer, failure);
                return;
            }
            m_LoadingInfo.Balance ??= balance;
            IsDone = ++CurrentFile == BalanceFiles.Count;
            if (IsDone) Changed?.Invoke();
            else Fetch();
        });
    }

    void Fail(GameErrorCode code, HttpTransfer transfer, Exception? reason)
    {
        GameError error = new(code);
        error.SetErrorCodeExplanation($"FILE_{CurrentFile}");
        error.SetHTTPRequest(transfer);
        if (reason is not null) error.SetException(reason);
        UIManager.Instance?.TryShowErrorPanel(error, code == GameErrorCode.DOWNLOAD_DATA ? Fetch : null);
    }
}
