namespace Tyrmoria.Game;

/// <summary>One hero of the collection.</summary>
public sealed partial class UnitCollectionScrollItem : Behaviour
{
    public static DialogEvent<UnitInfo> OnUnitCollectionItemClicked { get; } = new();

    [FromLayout] BaseUnitPortrait m_UnitPortrait = null!;
    [FromLayout] Widget m_NewHeroImage = null!;
    [FromLayout] Widget m_Echo = null!;
    [FromLayout] Widget m_Need = null!;
    [FromLayout] Widget m_Souls = null!;
    [FromLayout] Label m_SoulsText = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] bool m_OnDark;

    public UnitInfo? UnitInfo { get; private set; }

    /// <summary>Cards on a dark ground belong to the squad. They have no names, and a press on a free place tells what it is for.</summary>
    protected override void OnCreated()
    {
        m_UnitPortrait.IsOnDark = m_OnDark;
        m_NameText.SetActive(!m_OnDark);
    }

    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnLevelChanged))]
    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnRankChanged))]
    void OnChanged(UnitInfo hero)
    {
        if (hero.m_DbId is not null && hero.m_DbId == UnitInfo?.m_DbId) UpdateInfo(hero);
    }

    /// <param name="hero">null for an empty place</param>
    public void UpdateInfo(UnitInfo? hero)
    {
        UnitInfo = hero;
        m_UnitPortrait.Setup(hero);
        m_UnitPortrait.IsGrey = hero is { m_IsAvalable: false };
        m_NameText.Text = hero?.GetName() ?? "";
        m_Souls.SetActive(false);
        UpdateMarks();
    }

    public void SetHero(UnitData? kind)
    {
        UnitInfo = kind is null ? null : new UnitInfo(kind);
        m_UnitPortrait.Setup(kind, 0, kind?.DefaultRank ?? 0);
        m_UnitPortrait.IsGrey = kind is not null && !PlayerProfile.Instance.UnitsEverOpened.Contains(kind.Id);
        m_NameText.Text = Localization.Get(kind?.Name ?? "");
        ShowSouls(kind);
        UpdateMarks();
    }

    /// <summary>For a hero whom the player doesn't have, or has no more: how many of his souls are there, and how many are needed.</summary>
    void ShowSouls(UnitData? kind)
    {
        MaterialData? soul = kind is null || PlayerProfile.Instance.FindHeroByGameDataId(kind.Id) is not null ? null : kind.SoulData;
        m_Souls.SetActive(soul is not null);
        if (soul is not null) m_SoulsText.Text = $"{PlayerProfile.Instance.Inventory.GetMaterialsAmount(soul.Id)}/{Client.Souls.Needed(soul)}";
    }

    [Listens(typeof(UINotificationsHeroes), nameof(UINotificationsHeroes.OnHeroesNotificationUpdated))]
    [Listens(typeof(GameUpdater), nameof(GameUpdater.OnUnitsRedPointUpdate))]
    [Listens(typeof(UINotificationsEquipment), nameof(UINotificationsEquipment.OnEquipmentNotificationUpdated))]
    void UpdateMarks()
    {
        bool isNew = UnitInfo?.m_DbId is { } id && UINotificationsManager.Instance.IsNewHero(id);
        m_NewHeroImage.SetActive(isNew);
        m_Echo.SetActive(!isNew && UnitInfo is { } other && PlayerProfile.Instance.IsEcho(other));
        // During a lesson the mark would distract from what the lesson points at.
        m_Need.SetActive(!TutorialManager.Instance.IsActive() && UnitInfo is { } hero
            && (SquadNeeds.Has(hero) || !hero.m_IsAvalable && Souls.CanCallAnew(hero.GetData())));
    }

    void OnClick()
    {
        if (UnitInfo is not null) OnUnitCollectionItemClicked.Raise(this, UnitInfo);
        else if (m_OnDark) Navigator.Tell("squad_free_place");
    }
}
