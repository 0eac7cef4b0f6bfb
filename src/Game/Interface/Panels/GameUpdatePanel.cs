namespace Tyrmoria.Game;

/// <summary>The game is older than its server, and can't go on until it is restarted or replaced by a new version.</summary>
public sealed class GameUpdatePanel : BehaviourOn<Canvas>
{
    public enum Mode { Restart = 0, Update = 1 }

    [FromLayout] Label m_HintText = null!;
    [FromLayout] Label m_ButtonText = null!;

    Mode m_Mode;

    public bool IsShown => Object.ActiveInTree;

    public void Show(Mode mode)
    {
        m_Mode = mode;
        Object.SetActive(true);
        m_HintText.Text = Localization.Get(mode == Mode.Restart ? "restart_text" : "update_text");
        // There is no shop to lead to: the player knows where the game came from, and finds the new version there.
        m_ButtonText.Text = Localization.Get(mode == Mode.Restart ? "btn_restart" : "btn_exit");
    }

    public void OnClick()
    {
        if (m_Mode == Mode.Restart) UIManager.Instance?.RestartGame();
        else FrameLoop.Quit();
    }
}
