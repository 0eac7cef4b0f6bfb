namespace Tyrmoria.Game;

/// <summary>Asks once more before something that can't be taken back. Closing it in any other way does nothing.</summary>
public sealed class ActionConfirmDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Text1 = null!;
    [FromLayout] Label m_Text2 = null!;
    [FromLayout] Label m_Deed = null!;

    Action? m_Callback;

    /// <param name="text1">the text itself, not its key; the same goes for the other texts</param>
    /// <param name="deed">text of the red button</param>
    public void Show(string title, string text1, string text2, string deed, Action? callback)
    {
        (m_Title.Text, m_Text1.Text, m_Text2.Text, m_Deed.Text) = (title, text1, text2, deed);
        m_Text2.SetActive(text2.Length > 0);
        m_Callback = callback;
        Show();
    }

    void OnConfirm()
    {
        Hide();
        m_Callback?.Invoke();
    }
}
