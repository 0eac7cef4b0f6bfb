namespace Tyrmoria.Game;

/// <summary>The castle's new key. Nobody can show it a second time.</summary>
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

/// <summary>Takes a key that the player has written down. What he has entered stays there until it has opened something: it is long.</summary>
sealed class CastleKeyInputDialog : BaseDialog
{
    [FromLayout] TextField m_Key = null!;

    Action? m_Entered;

    /// <param name="entered">the sign-in goes by this key now</param>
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
