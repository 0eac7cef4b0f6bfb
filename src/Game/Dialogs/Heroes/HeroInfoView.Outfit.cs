namespace Tyrmoria.Game;

/// <summary>A button that puts the best free items on the hero, in all slots. It is shown while that would help.</summary>
public sealed partial class HeroInfoView
{
    [FromLayout] Widget m_OutfitButton = null!;
    [FromLayout] Label m_OutfitGain = null!;

    /// <summary>Portraits of the heroes who would lose items. Names would be too wide for the room between the items.</summary>
    [FromLayout] Portrait[] m_Givers = null!;

    [FromLayout] Label m_MoreGivers = null!;

    void ShowOutfit()
    {
        // A lesson shows the longer way, on which the player reads about an item before putting it on.
        (EquipmentPlayerItem[] items, float gain) = m_UnitInfo is { m_IsAvalable: true } hero && !TutorialManager.Instance.IsActive()
            ? HeroOutfit.FindOutfit(hero) : ([], 0);
        m_OutfitButton.SetActive(items.Length > 0);
        UnitInfo[] givers = HeroOutfit.GiversOf(items);
        // For an empty slot any item is taken, even one that doesn't raise the power: then there is no gain to show.
        long shown = ShownGain(m_UnitInfo, gain);
        m_OutfitGain.Text = $"{(shown > 0 ? $"+{UIHelper.FormatLongNumber(shown)}" : "")}{(givers.Length > 0 ? " ←" : "")}";
        m_MoreGivers.SetActive(givers.Length > m_Givers.Length);
        m_MoreGivers.Text = $"+{givers.Length - m_Givers.Length}";
        foreach ((int place, Portrait face) in m_Givers.Index())
        {
            face.SetActive(place < givers.Length);
            if (place < givers.Length && givers[place].GetData() is { } giver)
                (face.Figure, face.Rarity) = (giver.TemplateName, ResourcesHelper.GetUnitFrame(giver.Rarity));
        }
    }

    /// <summary>The gain in rounded power, as the player reads it. Otherwise the button could say "+9", and the item itself "+10".</summary>
    internal static long ShownGain(UnitInfo? hero, float gain) =>
        hero?.GetPower() is { } power ? (long)(MathF.Round(power + gain) - MathF.Round(power)) : 0;

    void OnClickOutfit()
    {
        if (m_UnitInfo is not { m_IsAvalable: true } hero) return;
        RememberPower();
        // Searched for again: something may have been worn or spent since the button was shown.
        EquipmentPlayerItem[] items = Dress(hero);
        ShowItems();
        foreach (EquipmentPlayerItem item in items) GetItemSlot(item.m_Data!.Type)?.UpdateInfo(hero, animated: true);
        ShowChange();
    }

    /// <summary>Equips the hero with the best items and names the heroes who lose some: the player may have equipped them for later.</summary>
    internal static EquipmentPlayerItem[] Dress(UnitInfo hero)
    {
        EquipmentPlayerItem[] items = HeroOutfit.WearBest(hero, out UnitInfo[] givers);
        if (givers.Length > 0)
            Navigator.Current.Toast(Localization.Format("hero_outfit_from", string.Join(" · ", givers.Select(static other => other.GetName()).Distinct())));
        return items;
    }
}
