namespace Tyrmoria.Game;

/// <summary>How a fight has ended. Whoever wanted to stop it in its last moment doesn't pass over that with the same key.</summary>
abstract class ResultDialog : BaseDialog
{
    const double ReadSeconds = 3;

    double m_IsReadAt;

    /// <summary>The way that the back key takes is the first one here that leads back.</summary>
    protected abstract EndBattleDialogButton[] Buttons { get; }

    protected override void OnShow()
    {
        base.OnShow();
        m_IsReadAt = GameTime.RealtimeSinceStartup + ReadSeconds;
    }

    protected internal override void OnClickAndroidBackButton()
    {
        if (GameTime.RealtimeSinceStartup >= m_IsReadAt) Array.Find(Buttons, static button => button.IsBack)?.Press();
    }
}
