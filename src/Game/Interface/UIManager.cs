namespace Tyrmoria.Game;

/// <summary>
/// The root of a scene's interface. It creates the dialogs on first use, stacks those that are shown, and places the shadow behind them, the loading indicator
/// and the input lock.
/// </summary>
public sealed partial class UIManager : Behaviour
{
    const int DialogsOrderDelta = 10;
    const int DialogBackDiff = 2;

    readonly Dictionary<Type, BaseDialog> m_Dialogs = [];
    readonly Node m_DialogsTransform;
    readonly DialogBackShadow m_DialogBackShadow, m_DialogBackTransparent;
    readonly ResourcesHUD? m_ResourcesHud;
    readonly NotifyPopup? m_NotifyPopup;
    int m_LastSortingOrder;

    /// <summary>The player's gold and crystals stay visible when no dialog asks for them.</summary>
    public bool ResourcesHudShowAlways
    {
        get;
        set
        {
            field = value;
            PlaceHud(null);
        }
    }

    public ResourcesHUD? ResourcesHud => m_ResourcesHud;

    /// <summary>The pop-up that describes an item. It is created on first use.</summary>
    public LootboxItemDescPopup? ItemPopup => field ??= Layouts.Create<LootboxItemDescPopup>((Node)Object);

    /// <summary>The battle of this scene, or null.</summary>
    public Tyrmoria.Battle.Contexts? BattleContexts { get; set; }

    /// <summary>The manager of the current scene.</summary>
    public static UIManager? Instance { get; private set; }

    public UIManager(Node root)
    {
        m_DialogsTransform = new Node("dialogs", root);
        m_DialogBackShadow = new DialogBackShadow(root, isDark: true);
        m_DialogBackTransparent = new DialogBackShadow(root, isDark: false);
        m_LockPanel = new Canvas("lock", root) { Hit = true, SortingOrder = LockPanelSortingOrder };
        m_LockPanel.SetActive(false);
        m_LoadingIndicator = new LoadingIndicator(root);
        m_PlaceIndicator = PlaceLoadingIndicator;
        m_BecomeFree = BecomeFree;
        m_RenewDue = RenewDue;
        m_ResourcesHud = Layouts.Create<ResourcesHUD>(root);
        m_NotifyPopup = Layouts.Create<NotifyPopup>(root);
        _ = new TipView(root);
        KeyFocus.Create(root);
    }

    protected override void OnCreated()
    {
        Instance = this;
        Navigator.Current = GameNavigator.Instance;
        PlaceHud(null);
    }

    void PlaceHud(BaseDialog? dialog)
    {
        if (m_ResourcesHud is null) return;
        m_ResourcesHud.Object.SetActive(dialog is not null || ResourcesHudShowAlways);
        m_ResourcesHud.SetOrderForDialog(dialog);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>The scene's dialog of this type, created on first use. Null if it has no layout file.</summary>
    public BaseDialog? GetDialog(Type type)
    {
        if (m_Dialogs.TryGetValue(type, out BaseDialog? dialog)) return dialog;
        if (Layouts.CreateScreen(type, m_DialogsTransform) is not BaseDialog made) return null;
        made.Init();
        return m_Dialogs[type] = made;
    }

    public T? GetDialog<T>() where T : BaseDialog => (T?)GetDialog(typeof(T));

    public void ShowDialog(Type type) => GetDialog(type)?.Show();

    public void HideDialog(Type type) => m_Dialogs.GetValueOrDefault(type)?.Hide();

    public bool IsDialogShown<T>() where T : BaseDialog => m_Dialogs.GetValueOrDefault(typeof(T)) is { } dialog && dialog.IsShown();

    /// <param name="type">the name of its class</param>
    public BaseDialog? FindShown(string type) => m_Dialogs.Values.FirstOrDefault(dialog => dialog.IsShown() && dialog.GetType().Name == type);

    public bool IsAnyDialogShown() => m_Dialogs.Values.Any(static dialog => dialog.IsShown());

    public BaseDialog? GetTopDialog() => m_Dialogs.Values.FirstOrDefault(dialog => dialog.IsShown() && dialog.SortingOrder == m_LastSortingOrder);

    public void CloseAllDialogs()
    {
        foreach (BaseDialog dialog in m_Dialogs.Values.ToArray()) dialog.Hide();
    }

    [Listens(typeof(TextField), nameof(TextField.TooLong))]
    void TellTooLong(int most) => ShowNotifyPopup(Localization.Format("text_too_long", most));

    /// <summary>Notices that were requested between two scenes, where the player couldn't have read them. The next scene shows them.</summary>
    static readonly List<(string Text, Action? Hidden)> s_SaidOnTheWay = [];

    /// <summary>The callback runs when the notice is gone.</summary>
    public void ShowNotifyPopup(string text, Action? hideCallback = null)
    {
        if (Scenes.ActiveName == SceneNames.SceneLoader) s_SaidOnTheWay.Add((text, hideCallback));
        else if (m_NotifyPopup is { } toast) toast.Show(text, hideCallback);
        else hideCallback?.Invoke();
    }

    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogShow))]
    void OnDialogWasShown(BaseDialog dialog)
    {
        m_LastSortingOrder += DialogsOrderDelta;
        if (dialog.UseBackShadow) m_DialogBackShadow.Show(m_LastSortingOrder - DialogBackDiff, dialog.HasLightShadow);
        else if (dialog.UseBackTransparent) m_DialogBackTransparent.Show(m_LastSortingOrder - DialogBackDiff);
        dialog.SortingOrder = m_LastSortingOrder;
        if (dialog.ResourcesHud != BaseDialog.ResourcesHudDisplayMode.None) PlaceHud(dialog);
        m_NotifyPopup?.LookAgain();
        FirstHelp.ShowFor(dialog);
    }

    /// <summary>Calculates the stack anew from the dialogs that are shown, so they may be hidden in any order.</summary>
    [Listens(typeof(BaseDialog), nameof(BaseDialog.OnDialogHide))]
    void OnDialogWasHidden(BaseDialog hidden)
    {
        m_LastSortingOrder = 0;
        BaseDialog? dark = null, transparent = null, rich = null;
        foreach (BaseDialog dialog in m_Dialogs.Values)
        {
            if (!dialog.IsShown()) continue;
            m_LastSortingOrder = Math.Max(m_LastSortingOrder, dialog.SortingOrder);
            if (dialog.UseBackShadow) dark = Higher(dark, dialog);
            else if (dialog.UseBackTransparent) transparent = Higher(transparent, dialog);
            if (dialog.ResourcesHud != BaseDialog.ResourcesHudDisplayMode.None) rich = Higher(rich, dialog);
        }
        Place(m_DialogBackShadow, dark);
        Place(m_DialogBackTransparent, transparent);
        PlaceHud(rich);
        m_NotifyPopup?.LookAgain();
        if (hidden.SortingOrder > m_LastSortingOrder) ComeBackTo(GetTopDialog());
        if (!IsAnyDialogShown()) FrameLoop.OncePerFrame(m_BecomeFree);
    }

    static BaseDialog Higher(BaseDialog? kept, BaseDialog dialog) => kept is null || dialog.SortingOrder > kept.SortingOrder ? dialog : kept;

    static void Place(DialogBackShadow back, BaseDialog? under)
    {
        if (under is null) back.Hide();
        else back.Show(under.SortingOrder - DialogBackDiff, under.HasLightShadow);
    }

    [Listens(typeof(DialogBackShadow), nameof(DialogBackShadow.CloseTopDialog))]
    void CloseTopDialogOnShadowClick()
    {
        if (GetTopDialog() is { CanCloseOnShadowClick: true } top) top.Hide();
    }
}
