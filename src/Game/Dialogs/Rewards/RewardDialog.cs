namespace Tyrmoria.Game;

/// <summary>
/// Presents every reward, ten cells at a time, and then what follows from it: new heroes, the next reward, a new
/// level. The reward was added to the player's profile before, so nothing is lost if this dialog closes early.
/// </summary>
public sealed partial class RewardDialog : BaseDialog
{
    sealed record QueuedReward(PaymentResult Reward, RewardSource Source, string? Subtitle);

    [FromLayout] Widget m_RewardGroup = null!;
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Subtitle = null!;
    [FromLayout] LootboxAnimator m_Lootbox = null!;

    readonly List<LootboxContentItemInfo> m_RewardsList = [];
    readonly List<UnitInfo> m_NewHeroes = [];
    readonly Queue<QueuedReward> m_QueuedRewards = [];
    bool m_IsSummoning;
    RankAhead? m_EchoRank;
    UnitData? m_Called;

    /// <summary>Begins when the last cell has appeared. Presses before that don't count.</summary>
    FirstLook m_Look = new();

    /// <param name="reward">added to the player's profile already</param>
    /// <param name="lootboxId">a chest that is opened first</param>
    /// <param name="subtitle">a text, not its key</param>
    /// <param name="newHeroes">heroes who aren't part of the reward itself</param>
    public void Show(PaymentResult reward, RewardSource source, string? lootboxId = null, string? subtitle = null, IEnumerable<UnitInfo>? newHeroes = null)
    {
        Show();
        m_Title.Text = Localization.Get(TitleOf(source));
        m_Subtitle.Text = subtitle ?? "";
        m_IsSummoning = source == RewardSource.SoulStone;
        Take(reward.GetAll(), reward.m_NewHeroes);
        if (newHeroes is not null) m_NewHeroes.AddRange(newHeroes);
        if (subtitle is null && !m_NewHeroes.TrueForAll(IsFirst))
        {
            m_EchoRank = EchoView.FindNext(m_NewHeroes);
            m_Subtitle.Text = IsOneRow || m_EchoRank is null ? Localization.Get("hero_echo_text") : EchoView.Describe(m_EchoRank);
        }
        LeaveOutMoney();
        if (LootboxesDataStorage.Instance.GetById(lootboxId) is { } lootbox) StartRoutine(Unbox(lootbox));
        else ShowReward();
    }

    /// <summary>Tickets that are used one by one have a cell each.</summary>
    public void ShowSingleMaterialReward(string materialId, int amount, IEnumerable<UnitInfo>? newHeroes = null, RewardSource source = RewardSource.Undefined)
    {
        bool isTicket = materialId == MaterialsDataStorage.Instance.EnergyConsumeTicket?.Id;
        ShowMultipleSideMaterials(isTicket ? [.. Enumerable.Range(0, amount).Select(_ => Material(1))] : [Material(amount)],
            isTicket ? null : newHeroes, source);

        LootboxContentItemInfo Material(int pieces) => new(LootboxContentItemInfo.Type.Material, pieces, materialId);
    }

    public void ShowMultipleSideMaterials(IEnumerable<LootboxContentItemInfo> items,
        IEnumerable<UnitInfo>? newHeroes = null, RewardSource source = RewardSource.Undefined)
    {
        Show();
        m_Title.Text = Localization.Get(TitleOf(source));
        Take(items, newHeroes ?? []);
        LeaveOutMoney();
        ShowReward();
    }

    /// <summary>Shown when the player has closed the present reward.</summary>
    public void AddRewardToQueue(PaymentResult reward, RewardSource source, string? subtitle = null) => m_QueuedRewards.Enqueue(new(reward, source, subtitle));

    void Take(IEnumerable<LootboxContentItemInfo> items, IEnumerable<UnitInfo> heroes)
    {
        m_RewardsList.AddRange(items);
        m_NewHeroes.AddRange(heroes);
    }

    static string TitleOf(RewardSource source) =>
        source is RewardSource.Purchase or RewardSource.Market or RewardSource.SoulStone or RewardSource.Alchemy or RewardSource.FieldOfDreams
            or RewardSource.HuaweiPromo or RewardSource.LoginQuest ? "you_received" : "rewards_text";

    /// <summary>Replaces the cells of an earlier reward. The player keeps that reward.</summary>
    protected override void OnShow()
    {
        base.OnShow();
        Forget();
        m_RewardGroup.SetActive(true);
    }

    void OnCloseButtonClick()
    {
        if (IsRevealing || !m_Look.IsOver) return;
        if (m_StartRewardIndex < m_RewardsList.Count) ShowRewardCells();
        else if (!IntroduceHeroes()) Hide();
    }

    protected internal override void OnClickAndroidBackButton() => OnCloseButtonClick();

    /// <summary>
    /// Presents new heroes of a high rarity, and out of a soul stone also those whom the player didn't have. Returns false if there are none.
    /// </summary>
    bool IntroduceHeroes(Action? seen = null)
    {
        UnitData[] great = [.. m_NewHeroes.Where(hero => hero.GetData()?.Rarity >= Rarity.Epic || m_IsSummoning && IsFirst(hero))
            .Select(static hero => hero.GetData()).OfType<UnitData>()];
        m_NewHeroes.Clear();
        if (great.Length == 0 || UIManager.Instance?.GetDialog<NewHeroDialog>() is not { } dialog) return false;
        dialog.Seen = seen;
        foreach (UnitData hero in great) dialog.Show(hero);
        return true;
    }

    bool IsFirst(UnitInfo hero) => m_NewHeroes.Find(other => other.GameDataId == hero.GameDataId) == hero
        && !PlayerProfile.Instance.PlayerHeroes.Values
            .Any(known => known.GameDataId == hero.GameDataId && !m_NewHeroes.Exists(other => other.m_DbId == known.m_DbId));

    protected override void OnHide()
    {
        base.OnHide();
        m_Called ??= SoulCall.FindCalled(m_RewardsList);
        Forget();
        if (m_QueuedRewards.TryDequeue(out QueuedReward? next))
        {
            Show(next.Reward, next.Source, subtitle: next.Subtitle);
            return;
        }
        (UnitData? called, m_Called) = (m_Called, null);
        SoulCall.OpenPageOf(called);
        GoOn();
    }

    /// <summary>Called after the last reward, and after a victory without one. Shows the player's new level, if there is one.</summary>
    public static void GoOn()
    {
        if (PlayerProfile.Instance.WasLevelUpped && Navigator.Current.CanOpen("LevelUp")) Navigator.Current.Open("LevelUp");
    }
}
