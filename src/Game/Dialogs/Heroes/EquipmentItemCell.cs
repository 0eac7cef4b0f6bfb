namespace Tyrmoria.Game;

/// <summary>One of the hero's six places for items.</summary>
public sealed partial class EquipmentItemCell : Behaviour
{
    const float Larger = 1.1f, GrowSeconds = 0.083f, ShrinkSeconds = 0.167f;

    public static DialogEvent<EquipmentItemCell> OnClickEvent { get; } = new();

    [FromLayout] EquipmentType m_SlotType;
    [FromLayout] bool m_ReadOnly;
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Icon m_CellIcon = null!;
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] RedPoint m_EquipNotification = null!;
    [FromLayout] Icon? m_EnhanceIcon;
    [FromLayout] EffectView? m_ChangeFx;

    UnitInfo? m_CurrentUnit;
    bool m_IsInteractable = true;
    Tween? m_Change;

    public EquipmentType SlotType => m_SlotType;
    public EquipmentPlayerItem? Item { get; private set; }

    /// <summary>Whether the hero is the player's and his items can be changed here: otherwise the slot has no marks.</summary>
    bool IsPlayers => !m_ReadOnly && PlayerProfile.Instance.GetHero(m_CurrentUnit?.m_DbId) is not null;

    protected override void OnDisabled() => m_Change?.Complete();

    public void UpdateInfo(UnitInfo hero, bool animated)
    {
        m_CurrentUnit = hero;
        Item = hero.GetEquippedItem(m_SlotType);
        // A hero whom the player doesn't have yet is shown with his first weapon.
        EquipmentPlayerItem? shown = hero.m_IsAvalable || m_SlotType != EquipmentType.Weapon
            || EquipmentDataStorage.Instance.GetById(hero.GetData()?.StartingWeaponId) is not { } weapon
            ? Item : new(null, weapon, 0);
        m_ItemCell.SetupEquipmentCell(shown, needShowHero: false);
        m_CellIcon.Drawing = ArtNames.Slot(m_SlotType);
        m_CellIcon.SetActive(shown is null);
        m_EnhanceIcon?.SetActive(Item is not null && IsPlayers && Item.CanEnhanceNow());
        UpdateEquipNotification();
        Deselect();
        if (animated) ShowChange();
    }

    /// <summary>A new item alone is no reason for a mark: something must fit an empty slot, or be better than the worn item.</summary>
    [Listens(typeof(UINotificationsEquipment), nameof(UINotificationsEquipment.OnEquipmentNotificationUpdated))]
    void UpdateEquipNotification()
    {
        m_EquipNotification.Object.SetActive(IsPlayers
            && (SquadNeeds.HasItemFor(m_CurrentUnit!, m_SlotType) || SquadNeeds.HasNewItemFor(m_CurrentUnit!, m_SlotType)));
    }

    void ShowChange()
    {
        m_Change?.Complete();
        Widget cell = (Widget)m_ItemCell.Object;
        m_ChangeFx?.Play();
        m_Change = new Sequence()
            .Append(cell.ScaleTo(Larger, GrowSeconds).WithEase(Ease.OutCubic))
            .Append(cell.ScaleTo(1, ShrinkSeconds).WithEase(Ease.InSine)).OwnedBy(cell);
    }

    public void SetInteractable(bool interactable) => m_IsInteractable = interactable;

    public void Select() => m_Glow.SetActive(true);
    public void Deselect() => m_Glow.SetActive(false);

    public void OnClick()
    {
        if (!m_IsInteractable) return;
        if (Item?.m_Id is { } id) UINotificationsManager.Instance.RemoveNewEquipmentNotification(id);
        OnClickEvent.Raise(this, this);
    }

    [Listens(typeof(EquipmentItemCell), nameof(EquipmentItemCell.OnClickEvent))]
    void OnAnyClicked(EquipmentItemCell cell) => m_Glow.SetActive(cell == this);
}
