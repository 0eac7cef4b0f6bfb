namespace Tyrmoria.Game;

/// <summary>
/// A dialog that shows how a fight has ended. In its first seconds it ignores the back key:
/// a player who wanted to pause the fight in its last moment must not skip the result.
/// </summary>
abstract class ResultDialog : BaseDialog
{
    const double ReadSeconds = 3;

    double m_IsReadAt;

    /// <summary>The back key presses the first of these buttons that leads back.</summary>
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
