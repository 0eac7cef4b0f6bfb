namespace Tyrmoria.Game;

/// <summary>
/// Reads the balance of the last start, or the one that came with the program, on another thread. Only the server can tell whether it is still valid.
/// </summary>
sealed class LoadLocalBalance(LoadingInfo m_LoadingInfo) : LoadingStage
{
    protected override void OnStart()
    {
        Helper.DeleteFilesOfOlderVersion();
        Helper.ValidateLocalBalanceFiles();
        bool isFirst = !File.Exists(Constants.BalanceLocalFilePath);
        if (isFirst && !BalanceFiles.AreShipped) Finish();
        else BackgroundWork.Start(() =>
        {
            if (isFirst) BalanceFiles.TakeShipped();
            return BalanceDocument.Parse(File.ReadAllText(Constants.BalanceLocalFilePath));
        }, (copy, failure) =>
        {
            if (failure is not null)
            {
                Log.Warning($"The balance on the disk cannot be read: {failure.Message}");
                Helper.DeleteLocalBalanceFiles();
            }
            m_LoadingInfo.Balance = copy;
            Finish();
        });
    }
}
