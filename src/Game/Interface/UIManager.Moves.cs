using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

public sealed partial class UIManager
{
    public void LoadScene(string name)
    {
        SceneLoader.Open(name);
    }

    public void RestartGame()
    {
        LocalGameState.SessionCounter++;
        RequestsManager.Instance.StopAndReset();
        LoadScene(SceneNames.Loading);
    }

    public void TryShowErrorPanel(Error error, Action? onReconnectCallback) => Log.Error($"{error}: {error.m_Exception}");
}
