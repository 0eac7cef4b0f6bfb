using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Reads the balance of the last start while the game still logs in, and keeps it when the server plays by the same.</summary>
sealed class LoadLocalBalance(LoadingInfo m_LoadingInfo) : LoadingStage
{
    BalanceDocument? m_Copy;
    bool m_IsRead;

    protected override void ResetBeforeRestart() => m_LoadingInfo.Balance = m_Copy = null;

    protected override void OnStart()
    {
        Helper.DeleteFilesOfOlderVersion();
        Helper.ValidateLocalBalanceFiles();
        m_IsRead = !File.Exists(Constants.BalanceLocalFilePath);
        if (!m_IsRead) BackgroundWork.Start(static () => BalanceDocument.Parse(File.ReadAllText(Constants.BalanceLocalFilePath)), (copy, failure) =>
        {
            if (failure is not null)
            {
                Log.Warning($"The balance on the disk cannot be read: {failure.Message}");
                Helper.DeleteLocalBalanceFiles();
            }
            m_Copy = copy;
            m_IsRead = true;
        });
    }

    public override void Update()
    {
        if (!m_IsRead || m_LoadingInfo.RemoteBalanceVersion is null) return;
        m_LoadingInfo.Balance = m_Copy is not null && m_LoadingInfo.IsWanted(m_Copy) ? m_Copy : null;
        m_Copy = null;
        Finish();
    }
}
