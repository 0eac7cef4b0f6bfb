namespace Tyrmoria.Game;

/// <summary>Shows errors that no other code has handled, and tells the player when the game is too old.</summary>
public sealed partial class UIManager
{
    /// <summary>Above all locks and the loading indicator, so that the player can always press the panel's buttons.</summary>
    const int PanelOrder = 31200;

    CriticalErrorPanel? m_ErrorPanel;
    GameUpdatePanel? m_UpdatePanel;

    public bool IsErrorPanelShown => m_ErrorPanel is { IsShown: true };
    public bool IsUpdatePanelShown => m_UpdatePanel is { IsShown: true };

    [Listens(typeof(RequestsManager), nameof(RequestsManager.OnErrorOccured))]
    void OnRequestError(Error error) => TryShowErrorPanel(error);

    /// <param name="onReconnectCallback">retries what has failed, if that isn't a request to the server</param>
    public void TryShowErrorPanel(Error error, Action? onReconnectCallback = null)
    {
        Log.Info($"The player is told of {error}: {error.m_Exception}");
        if (error.m_ServerErrorCode is ServerErrorCode.NeedUpdate or ServerErrorCode.VersionDowngrade) ShowUpdatePanel(GameUpdatePanel.Mode.Update);
        else (m_ErrorPanel ??= MakePanel<CriticalErrorPanel>())?.Show(error, onReconnectCallback);
    }

    public void ShowUpdatePanel(GameUpdatePanel.Mode mode) => (m_UpdatePanel ??= MakePanel<GameUpdatePanel>())?.Show(mode);

    /// <summary>
    /// Asks the player to restart the game if the server has a new balance. This waits until the last dialog that it could disturb is closed.
    /// </summary>
    public bool TryShowUpdatePanel()
    {
        if (!LocalGameState.m_BalanceVersionChanged || !IsCastleOrMap() || TutorialManager.Instance.IsActive() || IsAnyDialogShown()) return false;
        ShowUpdatePanel(GameUpdatePanel.Mode.Restart);
        return true;
    }

    T? MakePanel<T>() where T : Behaviour
    {
        if (Layouts.Create<T>((Node)Object) is not { Object: Canvas panel } made) return null;
        panel.SortingOrder = PanelOrder;
        new DialogBackShadow(panel, isDark: true, closes: false).Show(PanelOrder - 1);
        return made;
    }
}
