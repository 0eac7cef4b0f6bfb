using System.Text.Json;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Fills the balance's tables, on another thread: nobody asks them before the player's profile is there.</summary>
sealed class LoadStorages(LoadingInfo m_LoadingInfo) : LoadingStage
{
    static volatile bool s_IsReading;

    volatile int m_CurrentStorageIndex;

    /// <summary>Until then the tables belong to the other thread, and nobody may empty them.</summary>
    public static bool IsReading => s_IsReading;

    protected override void ResetBeforeRestart() => m_CurrentStorageIndex = 0;

    protected override void OnStart()
    {
        JsonElement balance = m_LoadingInfo.Balance!.Root;
        s_IsReading = true;
        BackgroundWork.Start(() =>
        {
            try { Read(balance); }
            finally { s_IsReading = false; }
            return true;
        }, (_, failure) =>
        {
            if (failure is null) Localization.Init();
            // What is read is read: the document goes, and its hash stays.
            if (failure is null) m_LoadingInfo.Balance = m_LoadingInfo.Balance! with { Root = default };
            if (failure is null) Finish();
            else if (m_CurrentStorageIndex < BalanceTables.InOrder.Count)
                Fail(GameErrorCode.INIT_ERROR_01, failure, $"storage name: {BalanceTables.InOrder[m_CurrentStorageIndex].GetDeployName()}");
            else Fail(GameErrorCode.INIT_ERROR_02, failure);
        });
    }

    void Read(JsonElement balance)
    {
        DataStorageManager.Instance.ResetAll();
        for (; m_CurrentStorageIndex < BalanceTables.InOrder.Count; m_CurrentStorageIndex++) BalanceLoader.ReadTable(balance, BalanceTables.InOrder[m_CurrentStorageIndex]);
        BalanceLoader.ReadConfiguration(balance);
        BalanceLoader.ReadRules(balance);
    }

    public override void Update() => SetLocalProgress((float)m_CurrentStorageIndex / BalanceTables.InOrder.Count);
}
