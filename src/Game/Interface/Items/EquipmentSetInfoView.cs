using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>What a hero gains by wearing a whole set.</summary>
public sealed class EquipmentSetInfoView : Behaviour
{
    [FromLayout] Icon m_SetIcon = null!;
    [FromLayout] Label m_SetBonusesText = null!;
    [FromLayout] AttributeLine[] m_SetAttributesBonus = null!;
    [FromLayout] Label m_BonusAbilityDescription = null!;

    public void SetBonusInfo(EquipmentSetData setData)
    {
        ShowHeader(setData, setData.RequiredItems.ToString(CultureInfo.InvariantCulture), isWhole: false, isAgain: false);
        UpdateView(setData);
    }

    /// <summary>Also shows how many items of the set the item's hero wears.</summary>
    /// <param name="dressed">the hero who would wear the item instead, or null</param>
    public void SetBonusInfoWithProgress(EquipmentPlayerItem playerItem, UnitInfo? dressed = null)
    {
        if (EquipmentSetsDataStorage.Instance.GetById(playerItem.m_EquipmentSet) is not { } set) return;
        int progress = dressed?.SetProgressWith(playerItem) ?? playerItem.EquipmentSetProgress;
        UnitInfo? wearer = dressed ?? PlayerProfile.Instance.GetHero(playerItem.HeroOwner);
        bool isWhole = progress == set.RequiredItems;
        ShowHeader(set, $"{progress}/{set.RequiredItems}", isWhole, isAgain: !isWhole && wearer?.m_EquippedSets.Contains(set) == true);
        UpdateView(set);
    }

    /// <summary>The picture is the same as on the items of the set.</summary>
    /// <param name="isAgain">
    /// Whether the hero has this bonus already and is collecting for the next one. Otherwise it would look as if the item didn't count.
    /// </param>
    void ShowHeader(EquipmentSetData set, string progress, bool isWhole, bool isAgain)
    {
        m_SetIcon.Drawing = ResourcesHelper.GetSprite(set.GetIconPath());
        m_SetBonusesText.Text = Localization.Format(isAgain ? "set_bonuses_again" : "set_bonuses_of", Localization.Get(set.Name ?? ""), progress);
        m_SetBonusesText.Tone = isWhole ? "uncommon" : "legendary";
    }

    public void UpdateView(EquipmentSetData setData)
    {
        for (int i = 0; i < m_SetAttributesBonus.Length; i++)
        {
            bool isShown = i < setData.Attributes.Count;
            m_SetAttributesBonus[i].Object.SetActive(isShown);
            if (!isShown) continue;
            (AttributeType type, float share) = setData.Attributes.GetAt(i);
            m_SetAttributesBonus[i].Show(type, "+" + share.ToString("0.##%", Localization.Habits));
        }
        string bonus = setData.BonusAbility is { } ability ? AbilityTextParser.ParseDescription(ability, null, false) : "";
        m_BonusAbilityDescription.Text = bonus;
        m_BonusAbilityDescription.SetActive(setData.BonusAbility is not null);
    }
}
