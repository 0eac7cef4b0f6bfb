using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>One of the hero's six places for items.</summary>
public sealed class EquipmentItemCell : Behaviour
{
    public static event Action<EquipmentItemCell>? OnClickEvent;

    [FromLayout] EquipmentType m_SlotType;
    [FromLayout] PlayerItemCell m_ItemCell = null!;
    [FromLayout] Icon m_CellIcon = null!;
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] RedPoint m_EquipNotification = null!;
    [FromLayout] Icon m_EnhanceIcon = null!;

    bool m_IsInteractable = true;

    public EquipmentType SlotType => m_SlotType;
    public ItemLook? Item { get; private set; }

    protected override void OnEnabled() => OnClickEvent += OnAnyClicked;
    protected override void OnDisabled() => OnClickEvent -= OnAnyClicked;

    public void UpdateInfo(HeroModel hero)
    {
        Item = hero.Equipment.GetValueOrDefault(m_SlotType);
        m_ItemCell.SetupEquipmentCell(Item, needShowHero: false);
        m_CellIcon.Drawing = ArtNames.Slot(m_SlotType);
        m_CellIcon.SetActive(Item is null);
        m_EnhanceIcon.SetActive(Item is { CanEnhance: true });
        if (hero.IsAvailable && hero.Candidates.GetValueOrDefault(m_SlotType)?.Any(static candidate => candidate.Item.IsNew) == true) m_EquipNotification.Show();
        else m_EquipNotification.Hide();
        Deselect();
    }

    public void SetInteractable(bool interactable) => m_IsInteractable = interactable;

    public void Deselect() => m_Glow.SetActive(false);

    public void OnClick()
    {
        if (m_IsInteractable) OnClickEvent?.Invoke(this);
    }

    void OnAnyClicked(EquipmentItemCell cell) => m_Glow.SetActive(cell == this);
}
