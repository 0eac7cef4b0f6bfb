namespace Tyrmoria.Game;

/// <summary>Asks for a short text, such as a guild's name.</summary>
public sealed class TextInputDialog : BaseDialog
{
    [FromLayout] TextField m_InputField = null!;
    [FromLayout] Label m_TitleText = null!;
    [FromLayout] Button m_ButtonConfirm = null!;

    Action<string>? m_Callback;

    protected override void InitDialog()
    {
        base.InitDialog();
        m_InputField.Changed.Add(AllowConfirm);
    }

    /// <param name="title">the key of a text</param>
    /// <param name="textToEdit">stands in the field, ready to be changed</param>
    /// <param name="restrictedContent">letters and digits only</param>
    public void Show(string? title, string? textToEdit, int spaceLimit, Action<string>? callback, bool restrictedContent = false)
    {
        Show();
        if (title is not null) m_TitleText.Text = Localization.Get(title);
        m_InputField.Limit = spaceLimit;
        m_InputField.Accepts = restrictedContent ? char.IsLetterOrDigit : null;
        m_InputField.Text = textToEdit ?? "";
        m_Callback = callback;
        AllowConfirm();
        m_InputField.Focus();
    }

    string Entered => m_InputField.Text.Trim();

    void AllowConfirm() => m_ButtonConfirm.Interactable = Entered.Length > 0;

    /// <summary>Hands the text over, unless the field is empty.</summary>
    public void OnClick()
    {
        if (Entered is not { Length: > 0 } text) return;
        m_Callback?.Invoke(text);
        Hide();
    }

    protected override void OnHide()
    {
        base.OnHide();
        m_InputField.Text = "";
        m_Callback = null;
    }
}
