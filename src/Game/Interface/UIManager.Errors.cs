using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Where failures go that nobody has handled.</summary>
public sealed partial class UIManager
{
    void OnRequestError(Error error) => TryShowErrorPanel(error);

    /// <param name="onReconnectCallback">tries again what has failed, if that isn't a call to the server</param>
    public void TryShowErrorPanel(Error error, Action? onReconnectCallback = null) => Log.Error($"{error}: {error.m_Exception}");
}
