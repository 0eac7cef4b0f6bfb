using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Brings a new player to any lesson of the first hour.</summary>
sealed class TutorialTest : BaseDialog
{
    [FromLayout] TutorialGroupStartView m_Groups = null!;
    [FromLayout] Label m_StatusText = null!;
    [FromLayout] Label m_Player = null!;

    readonly int[] m_TutorialProgress = new int[(int)TutorialGroupType.Count];
    StageDriver? m_Driver;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_Groups.Object.SetActive(false);
    }

    public int GetGroupProgress(TutorialGroupType group) => m_TutorialProgress[(int)group];
    public void IncrementTutorialProgress(TutorialGroupType group) => m_TutorialProgress[(int)group]++;
    public bool IsTutorialCompleted(TutorialGroupType group) => GetGroupProgress(group) >= TutorialGroup.GetMaxStages(group);

    public void LogStageStatus(string text)
    {
        Log.Info(text);
        m_StatusText.Text = text;
    }

    void OnClickNewProfile()
    {
        LogStageStatus("Create new profile...");
        Waiting.Hold();
        m_Groups.Object.SetActive(false);
        m_Player.Text = "";
        Array.Clear(m_TutorialProgress);
        Forget();
        LoadingInfo info = new();
        m_Driver = new(Rows(info), static row => row.Make(null!))
        {
            Failed = static (error, tryAgain) => UIManager.Instance?.TryShowErrorPanel(error, tryAgain),
            Finished = stage => LogStageStatus($"{stage.GetType().Name} --> FINISHED"),
        };
    }

    /// <summary>Forgets everything that belongs to the previous player.</summary>
    static void Forget()
    {
        ServerTime.Reset();
        RequestsGlobalSettings.ResetToDefault();
        RequestsManager.Instance.StopAndReset();
        Authenticator.Instance.Init();
        GenericGameManager.Instance.ResetAll();
        DataStorageManager.Instance.ResetAll();
        LocalGameState.Reset();
    }

    /// <summary>The same loading stages as at the game's start, but without entering the game.</summary>
    static StageRow[] Rows(LoadingInfo info)
    {
        StageRow ownServer = new(static _ => new LoadOwnServer()),
            endpoints = new(static _ => new LoadEndpoints(), ownServer), server = new(static _ => new LoadServer(), endpoints),
            centralTest = new(static _ => new LoadTestDirect(DirectTestMode.Central), server),
            gameTest = new(static _ => new LoadTestDirect(DirectTestMode.Game), server),
            login = new(static _ => new LoadLoginTutorialTest(), centralTest, gameTest), balanceInfo = new(_ => new LoadBalanceInfo(info), login),
            localBalance = new(_ => new LoadLocalBalance(info)), download = new(_ => new LoadDownloadBalance(info, null), balanceInfo, localBalance),
            storages = new(_ => new LoadStorages(info, false), download), time = new(static _ => new LoadServerTime(), gameTest),
            profile = new(_ => new LoadProfile(info), storages, time), quests = new(static _ => new LoadQuests(), profile);
        return [ownServer, endpoints, server, centralTest, gameTest, login, balanceInfo, localBalance, download, storages, time, profile, quests];
    }

    protected override void LateUpdate()
    {
        if (m_Driver is not { } driver) return;
        driver.Advance();
        if (!driver.IsDone) return;
        m_Driver = null;
        m_Player.Text = $"Player {PlayerProfile.Instance.PlayerId}";
        m_Groups.Object.SetActive(true);
        m_Groups.Init(this);
        Waiting.End();
        LogStageStatus("Init completed.");
    }

    /// <summary>Begins the game from the player's present state.</summary>
    public static void Play()
    {
        DevScene.OpenGame();
    }
}
