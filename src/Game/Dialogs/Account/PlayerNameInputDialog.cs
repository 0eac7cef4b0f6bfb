namespace Tyrmoria.Game;

/// <summary>Asks for a new name of the player. Each change has its price, and the server may refuse the name.</summary>
public sealed class PlayerNameInputDialog : BaseDialog
{
    [FromLayout] TextField m_InputField = null!;
    [FromLayout] PriceButton m_Price = null!;
    [FromLayout] Label m_FreeOnce = null!;

    static PlayerProfile Player => PlayerProfile.Instance;
    static int Price => PriceOf(Player.PlayerNameRenameStep);
    static int PriceOf(int step) => GameData.Instance.PlayerData.GetRenamePrice(step);

    protected override void InitDialog()
    {
        base.InitDialog();
        m_InputField.Limit = Constants.PlayerNameCharactersLimit;
        m_InputField.Accepts = ShownNames.IsForPlayer;
        m_InputField.Submitted.Add(OnClick);
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_InputField.Text = Player.PlayerName ?? "";
        m_InputField.Focus();
        m_InputField.SelectAll();
        m_Price.Show(Cost.Gems(Price));
        m_Price.Style = Price > 0 ? ButtonStyle.Pay : ButtonStyle.Go;
        int next = PriceOf(Player.PlayerNameRenameStep + 1);
        m_FreeOnce.SetActive(Price == 0 && next > 0);
        m_FreeOnce.Text = Localization.Format("name_free_once", next);
    }

    /// <summary>
    /// Asks a guest on a friend's server for a name, once, after the first lessons:
    /// other players talk to the guest there. Players aren't asked in their own game.
    /// </summary>
    public static void TryAskGuest(bool isGuest)
    {
        if (!isGuest || Player.PlayerNameRenameStep > 0 || LocalPlayerPrefs.GetBool(PlayerPrefKey.name_asked)
            || UIManager.Instance is not { } manager || manager.IsAnyDialogShown() || manager.GetDialog<PlayerNameInputDialog>() is not { } dialog) return;
        LocalPlayerPrefs.SetBool(PlayerPrefKey.name_asked, true);
        dialog.Show();
        dialog.m_FreeOnce.SetActive(true);
        dialog.m_FreeOnce.Text = Localization.Get("name_for_friends");
    }

    protected override void BeforeHide() => m_InputField.Leave();

    void OnClick()
    {
        string name = m_InputField.Text.Trim();
        if (name.Length == 0 || name == Player.PlayerName)
        {
            Hide();
            return;
        }
        int price = Price;
        if (!Player.EnoughGems(price, true)) return;
        Waiting.Hold();
        Player.AskForName(name, () =>
        {
            Waiting.End();
            Hide();
        }, error =>
        {
            Waiting.End();
            if (error.m_ServerErrorCode != ErrorCode.WrongName) return false;
            Navigator.Tell("text_input_incorrect_hint");
            return true;
        });
    }
}
