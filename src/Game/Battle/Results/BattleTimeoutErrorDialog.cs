namespace Tyrmoria.Game;

/// <summary>The server has not waited for this battle.</summary>
sealed class BattleTimeoutErrorDialog : BaseDialog
{
    public void OnClickOk() => ResultButton.ToCastle();

    protected internal override void OnClickAndroidBackButton() => OnClickOk();
}
