namespace Tyrmoria.Game;

/// <summary>Says that the battle ended too late for the server, and doesn't count.</summary>
sealed class BattleTimeoutErrorDialog : BaseDialog
{
    public void OnClickOk() => ResultButton.ToCastle();

    protected internal override void OnClickAndroidBackButton() => OnClickOk();
}
