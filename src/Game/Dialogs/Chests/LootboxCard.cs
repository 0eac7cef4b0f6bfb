using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>A card that flies out of a chest face down, and turns over. The light around it hints at its quality.</summary>
public sealed class LootboxCard : BehaviourOn<Widget>, IPointerEnterHandler, IPointerExitHandler
{
    const float FlySeconds = 0.3f, TurnSeconds = 0.1f, FromBelow = 150;

    /// <summary>
    /// Seconds until a card turns over. Most cards turn as soon as they have arrived, so that
    /// the player needs only one press for each. Only epic and legendary ones take longer.
    /// </summary>
    const float TurnsAfter = FlySeconds + TurnSeconds, GreatTurnsAfter = 1.3f;

    /// <summary>The sound of a legendary card begins this long before it turns over.</summary>
    const float BreathSeconds = 0.46f;

    [FromLayout] LootboxCardFx m_Fx = null!;
    [FromLayout] Widget m_Cards = null!;
    [FromLayout] Widget m_Back = null!;
    [FromLayout] LootboxCardView m_View = null!;

    ItemQuality m_Quality;
    EquipmentPlayerItem? m_Item;
    Tween? m_Way;

    /// <summary>Whether the card is visible but still face down.</summary>
    public bool IsComing { get; private set; }

    public void Set(LootboxContentItemInfo item)
    {
        m_Item = item.m_UserData as EquipmentPlayerItem;
        switch (item.m_Type)
        {
            case LootboxContentItemInfo.Type.Gold: SetGold(item.Value); break;
            case LootboxContentItemInfo.Type.Crystals: SetCrystals(item.Value); break;
            case LootboxContentItemInfo.Type.Equipment: SetEquipment(item.m_Id, item.m_IsRare); break;
            default: SetMaterial(item.m_Id, item.Value, item.m_IsRare); break;
        }
    }

    void SetGold(int amount)
    {
        m_Quality = ItemQuality.Common;
        m_View.SetGold(amount);
    }

    void SetCrystals(int amount)
    {
        m_Quality = ItemQuality.Uncommon;
        m_View.SetCrystals(amount);
    }

    void SetEquipment(string? equipmentId, bool isRare)
    {
        if (EquipmentDataStorage.Instance.GetById(equipmentId) is not { } equipment) return;
        m_Quality = isRare ? ItemQuality.Legendary : equipment.Quality;
        m_View.SetEquipment(equipment);
    }

    void SetMaterial(string? materialId, int amount, bool isRare)
    {
        if (MaterialsDataStorage.Instance.GetById(materialId) is not { } material) return;
        m_Quality = isRare ? ItemQuality.Legendary : material.Quality;
        m_View.SetMaterial(material, amount);
    }

    public void PlayAnimation()
    {
        m_Fx.Play(m_Quality);
        IsComing = true;
        ShowSide(isFace: false);
        SoundController.Instance?.PlaySound("Sounds/UI/Lootbox/lootbox_cardspit");
        m_Way?.Kill();
        float turnsAfter = m_Quality >= ItemQuality.Epic ? GreatTurnsAfter : TurnsAfter;
        m_Cards.Scale = new Vector2(0.1f);
        m_Cards.Offset = new Vector2(0, FromBelow);
        m_Way = new Sequence()
            .Append(m_Cards.ScaleTo(1, FlySeconds).WithEase(Ease.OutBack))
            .Insert(0, Tweens.To(FlySeconds, () => m_Cards.Offset, value => m_Cards.Offset = value, Vector2.Zero).WithEase(Ease.OutQuad))
            .Insert(turnsAfter - TurnSeconds, m_Cards.ScaleTo(new Vector2(0, 1), TurnSeconds))
            .InsertCallback(Math.Max(0, turnsAfter - BreathSeconds), DrawBreath)
            .InsertCallback(turnsAfter, ShowFace)
            .Append(m_Cards.ScaleTo(1, TurnSeconds))
            .InRealTime().OwnedBy(Object);
    }

    void DrawBreath()
    {
        if (m_Quality == ItemQuality.Legendary) SoundController.Instance?.PlaySound("Sounds/UI/Lootbox/lootbox_legendary");
    }

    void ShowFace()
    {
        IsComing = false;
        ShowSide(isFace: true);
        SoundController.Instance?.PlaySound(m_Quality is ItemQuality.Rare or ItemQuality.Epic
            ? "Sounds/UI/Lootbox/lootbox_rare" : "Sounds/UI/Lootbox/lootbox_card3");
    }

    public void SetAnimationCompleted()
    {
        m_Way?.Kill();
        m_Way = null;
        m_Cards.Scale = new Vector2(1);
        m_Cards.Offset = default;
        m_Fx.SetAnimationCompleted();
        if (IsComing) ShowFace();
    }

    void ShowSide(bool isFace)
    {
        m_Back.SetActive(!isFace);
        m_View.Object.SetActive(isFace);
    }

    protected override void OnDisabled()
    {
        m_Way?.Kill();
        m_Way = null;
        IsComing = false;
    }

    /// <summary>An item tells its attributes while the pointer rests on it.</summary>
    public void OnPointerEnter(PointerEvent pointer)
    {
        if (m_Item is { } item && !IsComing) UIManager.Instance?.ItemPopup?.ShowEquipmentInfo(item, Home);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (m_Item is not null) UIManager.Instance?.ItemPopup?.Hide();
    }
}
