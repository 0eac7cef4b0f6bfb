namespace Tyrmoria.Game;
public sealed class AlertDialog : BaseDialog
{
    public void Show(string text, string buttonText, System.Action onHide) { Tyrmoria.Core.PlatformPlugins.ShowAlert("", text, buttonText); onHide(); }
}
