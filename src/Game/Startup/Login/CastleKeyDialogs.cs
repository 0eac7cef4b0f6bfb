namespace Tyrmoria.Game;

/// <summary>Shows the castle's new key. It can't be shown a second time, because the server keeps only its hash.</summary>
sealed class CastleKeyDialog : BaseDialog
{
    [FromLayout] Label[] m_Lines = null!;

    CastleKey? m_Key;

    public void Show(CastleKey key)
    {
        m_Key = key;
        string[] groups = key.ToString().Split(' ');
        int each = groups.Length / m_Lines.Length;
        for (int i = 0; i < m_Lines.Length; i++) m_Lines[i].Text = string.Join("   ", groups.Skip(i * each).Take(each));
        Show();
    }

    protected override void OnHide()
    {
        base.OnHide();
        m_Key = null;
        foreach (Label line in m_Lines) line.Text = "";
    }

    void OnClickCopy()
    {
        PlatformPlugins.SetTextToClipboard(m_Key!.ToString());
        Navigator.Tell("account_copied");
    }
}

/// <summary>Lets the player enter a key that was written down. The text stays in the field for another try, because it is long.</summary>
sealed class CastleKeyInputDialog : BaseDialog
{
    [FromLayout] TextField m_Key = null!;

    Action? m_Entered;

    /// <param name="entered">called when the player has entered a whole key, with which the sign-in can begin</param>
    public void Show(Action entered)
    {
        m_Entered = entered;
        Show();
        m_Key.Focus();
    }

    protected override void BeforeHide() => m_Key.Leave();

    void OnClickOpen()
    {
        if (CastleKey.Read(m_Key.Text) is not { } key)
        {
            m_Key.IsWrong = true;
            Navigator.Tell("castle_key_incomplete");
            return;
        }
        m_Key.IsWrong = false;
        CastleKeys.Instance.Use(key);
        Hide();
        m_Entered?.Invoke();
    }
}
