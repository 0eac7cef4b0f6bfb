using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>Asks before one of a fixed set of actions. It stays open until the callback closes it.</summary>
public sealed class ConfirmActionDialog : BaseDialog
{
    public enum RedirectMode
    {
        SoulStones = 0, AbilityScrolls = 1, AbilityGold = 2, ChangeServer = 3, ExitGame = 4, FuseUnit = 5, DecomposeUnit = 6, DecomposeHighRankUnit = 7,
        DecomposeUnits = 8, UseUpItem = 9, UseUpItems = 10, DecomposeLastUnits = 11, DearScroll = 12,
    }

    const int HeroesInRow = 4;

    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_BodyText = null!;
    [FromLayout] Label m_ButtonText = null!;
    [FromLayout] Button m_ButtonConfirm = null!;
    [FromLayout] Box m_HeroesPack = null!;
    [FromLayout] BaseUnitPortrait[] m_Heroes = null!;
    [FromLayout] Widget m_ItemsPack = null!;
    [FromLayout] PlayerItemCell[] m_Items = null!;
    [FromLayout] Widget m_Settings = null!;

    RedirectMode m_Mode;

    public override bool IsAboutGame => m_Mode == RedirectMode.ExitGame;

    /// <param name="heroes">the heroes to show in the question, if any</param>
    public void Show(RedirectMode mode, Action? callback, params ReadOnlySpan<UnitInfo> heroes)
    {
        (string title, string body, string button) = TextsOf(mode);
        // One of the texts contains the name of the server that the player leaves.
        Ask(mode, callback, title, Localization.Format(body, UIHelper.EscapeRichText(LocalGameState.CurrentGameServerInfo?.m_Name)), button, heroes);
    }

    void Ask(RedirectMode mode, Action? callback, string title, string body, string button, ReadOnlySpan<UnitInfo> heroes)
    {
        m_Mode = mode;
        Show();
        m_ItemsPack.SetActive(false);
        // Until the first lessons are over, this question is the only way to the settings.
        m_Settings.SetActive(IsAboutGame && UIManager.Instance?.IsDialogShown<GameSettingsDialog>() != true);
        m_HeroesPack.SetActive(heroes.Length > 0);
        m_HeroesPack.Columns = Math.Min(heroes.Length, HeroesInRow);
        for (int i = 0; i < m_Heroes.Length; i++)
        {
            m_Heroes[i].Object.SetActive(i < heroes.Length);
            if (i < heroes.Length) m_Heroes[i].Setup(heroes[i]);
        }
        m_ButtonConfirm.Click.RemoveAdded();
        // If the layout has a listener for the click, no other one is added.
        bool isFree = !m_ButtonConfirm.Click.HasListeners;
        if (isFree && callback is not null) m_ButtonConfirm.Click.Add(callback);
        m_Title.Text = Localization.Get(title);
        m_BodyText.Text = body;
        m_ButtonText.Text = Localization.Get(button);
        m_ButtonConfirm.Style = IsLoss(mode) ? ButtonStyle.Danger : ButtonStyle.Go;
        if (isFree && OwnActionOf(mode) is { } action) m_ButtonConfirm.Click.Add(action);
        m_ButtonConfirm.SetActive(PlaceOf(mode) is not { } place || IsOpen(place));
        if (IsAboutGame) LookForGuests();
    }

    /// <summary>The player's own server ends with the game, unless it was started by hand. Friends who are playing on it are named in the question.</summary>
    void LookForGuests()
    {
        if (OwnServer.Current is null || GameServer.IsOnItsOwn(OwnServer.Folder)) return;
        GuestList.Ask((friends, _) =>
        {
            if (IsShown() && IsAboutGame) ShowGuests(friends);
        }, static _ => true);
    }

    internal void ShowGuests(IEnumerable<InvitedFriend> friends)
    {
        string[] here = [.. friends.Where(static friend => friend.IsHere).Select(static friend => friend.Name ?? Localization.Get("friends_newcomer"))];
        if (here.Length > 0) m_BodyText.Text = Localization.Format("confirm_exit_game_friends", UIHelper.EscapeRichText(UIHelper.List(here)));
    }

    /// <summary>Adds a warning to the question.</summary>
    public void Warn(string what) => m_BodyText.Text += $"\n\n{what}";

    /// <summary>Names and shows the items that will be destroyed; if there are many, the most valuable ones.</summary>
    public void ShowLoss(IReadOnlyList<EquipmentPlayerItem> items, Action callback)
    {
        Show(items.Count == 1 ? RedirectMode.UseUpItem : RedirectMode.UseUpItems, callback);
        m_ItemsPack.SetActive(true);
        m_Items.Show([.. items.OrderByDescending(static item => (item.m_Data!.Quality, item.Level))],
            static (cell, item) => cell.SetupEquipmentCell(item, needShowHero: false));
        m_BodyText.Text = items.Count == 1 ? Localization.Format("confirm_use_up_item", Localization.Get(items[0].m_Data!.Name ?? ""))
            : Localization.Format("confirm_use_up_items", items.Count);
    }

    /// <summary>Shows the scroll that is about to be spent, and names the cheaper one that would do.</summary>
    public void ShowDearScroll(MaterialPlayerItem scroll, AbilityUpgradeConditions plainer, Action callback)
    {
        string body = Localization.Format("academy_dear_scroll", UIHelper.FormatLongNumber(AbilityTraining.PriceOf(scroll)),
            Localization.Get(MaterialsDataStorage.Instance.GetById(plainer.m_MaterialId)?.Name ?? ""), UIHelper.FormatLongNumber(plainer.m_Price));
        Ask(RedirectMode.DearScroll, callback, scroll.m_Data.Name ?? "", body, "btn_train", []);
        m_ItemsPack.SetActive(true);
        m_Items.Show([scroll], static (cell, item) => cell.SetupMaterialCell(item));
    }

    /// <summary>Names the heroes of whom the player has no other one.</summary>
    public void ShowFarewell(IEnumerable<string> last, Action callback, params ReadOnlySpan<UnitInfo> heroes)
    {
        Show(RedirectMode.DecomposeLastUnits, callback, heroes);
        m_BodyText.Text = Localization.Format("confirm_last_units_decompose", UIHelper.EscapeRichText(UIHelper.List(last)));
    }

    /// <summary>The screen where the player gets what is missing; null if the question isn't about that.</summary>
    static string? PlaceOf(RedirectMode mode) => mode switch
    {
        RedirectMode.AbilityGold => GameNavigator.Shop,
        RedirectMode.SoulStones or RedirectMode.AbilityScrolls => GameNavigator.Market,
        _ => null,
    };

    static bool IsOpen(string screen) => Navigator.Current.CanOpen(screen)
        && (screen != GameNavigator.Market || (PlayerProfile.Instance.IsInited && PlayerProfile.Instance.Base.IsBuildingRepaired(BaseBuildingType.market)));

    /// <summary>What the dialog does by itself, after the caller's own action.</summary>
    Action? OwnActionOf(RedirectMode mode) => mode == RedirectMode.ExitGame ? FrameLoop.Quit : PlaceOf(mode) is { } place ? () => GoTo(place) : null;

    void OnClickSettings() => GoTo("GameSettings");

    void GoTo(string screen)
    {
        Hide();
        Navigator.Current.Open(screen);
    }

    static bool IsLoss(RedirectMode mode) => mode is RedirectMode.ExitGame or RedirectMode.FuseUnit
        or RedirectMode.DecomposeUnit or RedirectMode.DecomposeHighRankUnit or RedirectMode.DecomposeUnits
        or RedirectMode.UseUpItem or RedirectMode.UseUpItems or RedirectMode.DecomposeLastUnits;

    static (string Title, string Body, string Button) TextsOf(RedirectMode mode) => mode switch
    {
        RedirectMode.SoulStones => ("mage_tower_buy_souls_title", "mage_tower_buy_souls_hint", "building_market"),
        RedirectMode.AbilityScrolls => ("not_enough_scrolls", "not_enough_scrolls_hint", "building_market"),
        RedirectMode.AbilityGold => ("alert_need_gold", "not_enough_gold_hint", "shop_title"),
        RedirectMode.ChangeServer => ("confirm_change_server_title", "confirm_change_server_body", "btn_confirm"),
        RedirectMode.ExitGame => ("confirm_exit_game_title", "confirm_exit_game_body", "btn_exit"),
        RedirectMode.FuseUnit => ("confirm_unit_fuse_title", "confirm_unit_fuse", "btn_give_up"),
        RedirectMode.DecomposeUnit => ("confirm_unit_decompose_title", "confirm_unit_decompose", "btn_release"),
        RedirectMode.DecomposeHighRankUnit => ("confirm_units_decompose_title", "confirm_high_rank_unit_decompose", "btn_release"),
        RedirectMode.DecomposeLastUnits => ("confirm_units_decompose_title", "confirm_last_units_decompose", "btn_release"),
        RedirectMode.UseUpItem => ("confirm_use_up_item_title", "confirm_use_up_item", "btn_use_up"),
        RedirectMode.UseUpItems => ("confirm_use_up_items_title", "confirm_use_up_items", "btn_use_up"),
        _ => ("confirm_units_decompose_title", "confirm_units_decompose", "btn_release"),
    };
}
