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
        UnitInfo[] givers = Givers(items);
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

    /// <summary>Heroes at rest who wear some of it.</summary>
    static UnitInfo[] Givers(EquipmentPlayerItem[] items) =>
        [.. items.Select(static item => PlayerProfile.Instance.GetHero(item.HeroOwner)).OfType<UnitInfo>().Distinct()];

    void OnClickOutfit()
    {
        if (m_UnitInfo is not { m_IsAvalable: true } hero) return;
        RememberPower();
        // Sought anew: something may have been worn or spent since the button was shown.
        EquipmentPlayerItem[] items = HeroOutfit.FindOutfit(hero).Items;
        string[] givers = [.. Givers(items).Select(static other => other.GetName()).Distinct()];
        foreach (EquipmentPlayerItem item in items) HeroOutfit.Equip(hero, item);
        ShowItems();
        foreach (EquipmentPlayerItem item in items) GetItemSlot(item.m_Data!.Type)?.UpdateInfo(hero, animated: true);
        ShowChange();
        // Whoever had dressed somebody for later wants to know.
        if (givers.Length > 0) Navigator.Current.Toast(Localization.Format("hero_outfit_from", string.Join(" · ", givers)));
    }
}
