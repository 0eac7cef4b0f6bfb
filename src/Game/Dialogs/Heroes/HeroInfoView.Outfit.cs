namespace Tyrmoria.Game;

/// <summary>One press puts on the best that is free, at all places. The button is there while that would help.</summary>
public sealed partial class HeroInfoView
{
    [FromLayout] Widget m_OutfitButton = null!;
    [FromLayout] Label m_OutfitGain = null!;

    void ShowOutfit()
    {
        // A lesson shows the longer way, on which one reads what one puts on.
        (EquipmentPlayerItem[] items, float gain) = m_UnitInfo is { m_IsAvalable: true } hero && !TutorialManager.Instance.IsActive()
            ? HeroOutfit.FindOutfit(hero) : ([], 0);
        m_OutfitButton.SetActive(items.Length > 0);
        string[] givers = Givers(items);
        m_OutfitGain.Text = $"+{UIHelper.FormatLongNumber((long)MathF.Round(gain))}"
            + (givers.Length == 0 ? "" : $" ← {givers[0]}{(givers.Length > 1 ? $" +{givers.Length - 1}" : "")}");
    }

    /// <summary>Heroes at rest who wear some of it.</summary>
    static string[] Givers(EquipmentPlayerItem[] items) =>
        [.. items.Select(static item => PlayerProfile.Instance.GetHero(item.HeroOwner)).OfType<UnitInfo>().Select(static other => other.GetName()).Distinct()];

    void OnClickOutfit()
    {
        if (m_UnitInfo is not { m_IsAvalable: true } hero) return;
        RememberPower();
        // Sought anew: something may have been worn or spent since the button was shown.
        EquipmentPlayerItem[] items = HeroOutfit.FindOutfit(hero).Items;
        string[] givers = Givers(items);
        foreach (EquipmentPlayerItem item in items) HeroOutfit.Equip(hero, item);
        ShowItems();
        foreach (EquipmentPlayerItem item in items) GetItemSlot(item.m_Data!.Type)?.UpdateInfo(hero, animated: true);
        ShowChange();
        // Whoever had dressed somebody for later wants to know.
        if (givers.Length > 0) Navigator.Current.Toast(Localization.Format("hero_outfit_from", string.Join(" · ", givers)));
    }
}
