namespace Tyrmoria.Game;

/// <summary>
/// Fills the balance's tables: with the copy of the last start while the server's balance is still awaited, and again only if the server's is another one.
/// </summary>
/// <param name="m_IsCopy">true for the copy; an error in it is no failure, because the server has a whole one</param>
sealed class LoadStorages(LoadingInfo m_LoadingInfo, bool m_IsCopy) : LoadingStage
{
    /// <summary>How long tables are read in one frame, so that the progress bar keeps moving.</summary>
    static readonly TimeSpan s_LongestFrame = TimeSpan.FromMilliseconds(40);

    int m_CurrentStorageIndex;

    static IReadOnlyList<IDataStorage> Tables => BalanceTables.InOrder;

    protected override void OnStart()
    {
        m_CurrentStorageIndex = 0;
        if (m_LoadingInfo.Balance is not { } balance || balance.Hash == m_LoadingInfo.LoadedHash)
        {
            Finish();
            return;
        }
        m_LoadingInfo.LoadedHash = null;
        DataStorageManager.Instance.ResetAll();
        Update();
    }

    protected override void Update()
    {
        BalanceDocument balance = m_LoadingInfo.Balance!;
        long start = ServerTime.Clock.GetTimestamp();
        try
        {
            for (; m_CurrentStorageIndex < Tables.Count; m_CurrentStorageIndex++)
            {
                if (ServerTime.Clock.GetElapsedTime(start) > s_LongestFrame) return;
                BalanceLoader.ReadTable(balance.Root, Tables[m_CurrentStorageIndex]);
                SetLocalProgress((float)m_CurrentStorageIndex / Tables.Count);
            }
            BalanceLoader.ReadConfiguration(balance.Root);
            Localization.Init();
            BalanceLoader.ReadRules(balance.Root);
        }
        catch (Exception reason) when (m_IsCopy)
        {
            Log.Warning($"The balance on the disk cannot be used: {reason.Message}");
            Helper.DeleteLocalBalanceFiles();
            m_LoadingInfo.Balance = null;
            Finish();
            return;
        }
        catch (Exception reason)
        {
            if (m_CurrentStorageIndex < Tables.Count)
                Fail(GameErrorCode.INIT_ERROR_01, reason, $"storage name: {Tables[m_CurrentStorageIndex].GetDeployName()}");
            else Fail(GameErrorCode.INIT_ERROR_02, reason);
            return;
        }
        m_LoadingInfo.LoadedHash = balance.Hash;
        Finish();
    }
}
