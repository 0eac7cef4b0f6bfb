namespace Tyrmoria.Game;

/// <summary>Asks before a large download and shows how it gets on.</summary>
sealed class BalanceDownloadPanel : BaseDialog
{
    [FromLayout] Label m_Text = null!;
    [FromLayout] Button m_ButtonOk = null!;
    [FromLayout] Widget m_ProgressView = null!;
    [FromLayout] Bar m_Progress = null!;
    [FromLayout] Label m_FilesCounterText = null!;

    BalanceDownload? m_Download;

    /// <param name="sizeMb">null when the server doesn't tell the size</param>
    public BalanceDownload DownloadBalance(double? sizeMb, LoadingInfo loadingInfo)
    {
        m_Download = new BalanceDownload(loadingInfo) { Changed = Refresh };
        Ask(sizeMb);
        return m_Download;
    }

    internal void Ask(double? sizeMb)
    {
        m_ButtonOk.SetActive(true);
        m_ProgressView.SetActive(false);
        m_Text.Text = sizeMb is { } size ? Localization.Format("warn_download_text", size.ToString("0.0", Localization.Habits))
            : Localization.Get("warn_download_text_unknown");
        Show();
    }

    void OnClickConfirmDownloading()
    {
        m_ButtonOk.SetActive(false);
        m_ProgressView.SetActive(true);
        m_Download?.Begin();
    }

    void Refresh()
    {
        if (m_Download is not { } download) return;
        if (download.IsDone) Hide();
        else ShowProgress(download.CurrentFile, download.Progress, download.IsUnpacking ? Localization.Get("unpacking_files_balance_download")
            : download.Size is { } size ? $"{Megabytes(download.Received)} / {Megabytes(size)}" : Megabytes(download.Received));
    }

    static string Megabytes(long bytes) => Helper.ConvertBytesToMb((ulong)bytes).ToString("0.0", Localization.Habits) + " MB";

    internal void ShowProgress(int file, float progress, string text)
    {
        m_ButtonOk.SetActive(false);
        m_ProgressView.SetActive(true);
        m_Progress.Value = progress;
        m_Progress.Text = text;
        m_FilesCounterText.Text = $"{file + 1} / {BalanceFiles.Count}";
    }

    /// <summary>The back key does nothing, because there is no other screen to go back to.</summary>
    protected internal override void RequestHideWithAndroidBackButton() { }
}
