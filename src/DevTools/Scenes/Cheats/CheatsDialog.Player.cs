using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>The player's ids, and things that testers like to see happen.</summary>
sealed partial class CheatsDialog
{
    void OnClickCopySupportId() => Copy(Player.PlayerId);
    void OnClickCopyUserId() => Copy(Player.ProfileId);

    void Copy(string? text)
    {
        PlatformPlugins.SetTextToClipboard(text ?? "");
        ShowNotification("Copied");
    }

    /// <summary>The tools have a folder of their own, so the tester's own game isn't touched.</summary>
    void OnClickNewProfile()
    {
        Authenticator.DeleteCurrentServerIdentityId();
        UIManager.Instance?.RestartGame();
    }

    void OnClickReloadGame() => UIManager.Instance?.RestartGame();
    void OnClickTestException() => throw new InvalidOperationException("Hello! This is a Test Exception!");
    void OnClickUpdatePanel() => UIManager.Instance?.ShowUpdatePanel(GameUpdatePanel.Mode.Update);
}
