namespace Tyrmoria.Game;

/// <summary>One press puts on the best that is free, at all places. The button is there while that would help.</summary>
public sealed partial class HeroInfoView
{
    [FromLayout] Widget m_OutfitButton = null!;
    [FromLayout] Label m_OutfitGain = null!;

    /// <summary>Faces, as on the items in the lists: a long name beside a large figure was wider than the room between the items.</summary>
    [FromLayout] Portrait[] m_Givers = null!;

    [FromLayout] Label m_MoreGivers = null!;

    void ShowOutfit()
    {
        // A lesson shows the longer way, on which one reads what one puts on.
        (EquipmentPlayerItem[] items, float gain) = m_UnitInfo is { m_IsAvalable: true } hero && !TutorialManager.Instance.IsActive()
            ? HeroOutfit.FindOutfit(hero) : ([], 0);
        m_OutfitButton.SetActive(items.Length > 0);
        UnitInfo[] givers = HeroOutfit.GiversOf(items);
        // An empty place takes anything, also what leaves the power as it is.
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

    /// <summary>By so much his power will have grown as people read it: "+9" on the button and "+10" beside the only item looked like a fault.</summary>
    internal static long ShownGain(UnitInfo? hero, float gain) =>
        hero?.GetPower() is { } power ? (long)(MathF.Round(power + gain) - MathF.Round(power)) : 0;

    void OnClickOutfit()
    {
        if (m_UnitInfo is not { m_IsAvalable: true } hero) return;
        RememberPower();
        // Sought anew: something may have been worn or spent since the button was shown.
        EquipmentPlayerItem[] items = Dress(hero);
        ShowItems();
        foreach (EquipmentPlayerItem item in items) GetItemSlot(item.m_Data!.Type)?.UpdateInfo(hero, animated: true);
        ShowChange();
    }

    /// <summary>Whoever had dressed somebody for later wants to know that he has given it away.</summary>
    internal static EquipmentPlayerItem[] Dress(UnitInfo hero)
    {
        EquipmentPlayerItem[] items = HeroOutfit.WearBest(hero, out UnitInfo[] givers);
        if (givers.Length > 0)
            Navigator.Current.Toast(Localization.Format("hero_outfit_from", string.Join(" · ", givers.Select(static other => other.GetName()).Distinct())));
        return items;
    }
}
