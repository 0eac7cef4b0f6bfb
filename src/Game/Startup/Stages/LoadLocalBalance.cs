namespace Tyrmoria.Game;

/// <summary>Reads the balance of the last start, on another thread. Whether it still counts the server will say.</summary>
sealed class LoadLocalBalance(LoadingInfo m_LoadingInfo) : LoadingStage
{
    protected override void OnStart()
    {
        Helper.DeleteFilesOfOlderVersion();
        Helper.ValidateLocalBalanceFiles();
        if (!File.Exists(Constants.BalanceLocalFilePath)) Finish();
        else BackgroundWork.Start(static () => BalanceDocument.Parse(File.ReadAllText(Constants.BalanceLocalFilePath)), (copy, failure) =>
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
