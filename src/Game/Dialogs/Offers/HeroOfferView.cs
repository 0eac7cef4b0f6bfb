namespace Tyrmoria.Game;

/// <summary>The hero whom an offer brings, with stars and abilities, or only a portrait.</summary>
public sealed class HeroOfferView : Behaviour
{
    const string HeroBackRare = "Art/OfferHeroBack/substrate_blue", HeroBackEpic = "Art/OfferHeroBack/substrate_purple";

    [FromLayout] Icon m_ArtBackground = null!;
    [FromLayout] Icon m_Portrait = null!;
    [FromLayout] HeroDialogAnimation m_HeroDialogAnimation = null!;
    [FromLayout] Label m_HeroName = null!;
    [FromLayout] StarsRow m_Stars = null!;
    [FromLayout] BaseItemCell[] m_Abilities = null!;
    [FromLayout] AbilityInfoPopup m_SkillInfoPopup = null!;

    readonly AbilityData?[] m_AbilityData = new AbilityData?[3];
    UnitData? m_UnitData;

    /// <param name="unit">null for an offer that has only a portrait</param>
    public void Show(PromoOfferInfo offer, UnitData? unit)
    {
        Object.SetActive(true);
        m_UnitData = offer.HasArtPortrait() ? null : unit;
        m_Portrait.Drawing = ResourcesHelper.GetSprite(offer.ArtPortraitTemplate);
        m_ArtBackground.Drawing = ResourcesHelper.GetSprite(m_UnitData is null or { Rarity: Rarity.Rare } ? HeroBackRare : HeroBackEpic);
        m_HeroDialogAnimation.Hide();
        m_HeroDialogAnimation.Show(m_UnitData);
        m_HeroName.Text = Localization.Get(m_UnitData?.Name ?? "");
        m_Stars.UpdateStars(m_UnitData is null ? 0 : offer.Stars);
        ShowAbilities();
    }

    void ShowAbilities()
    {
        Array.Clear(m_AbilityData);
        foreach (string id in m_UnitData?.Abilities ?? [])
            if (AbilitiesDataStorage.Instance.GetById(id) is { } ability && (int)ability.AbilityType is var place && place >= 0 && place < m_AbilityData.Length)
                m_AbilityData[place] = ability;
        for (int i = 0; i < m_Abilities.Length; i++)
        {
            m_Abilities[i].Object.SetActive(m_AbilityData[i] is not null);
            if (m_AbilityData[i] is { } ability) m_Abilities[i].SetupPicture(ResourcesHelper.GetSprite(ability.Icon), AbilityLook.FrameOf(ability.AbilityType));
        }
    }

    /// <summary>Shows an ability at its highest level. If the player has a hero of this kind already, the text uses that hero's values.</summary>
    void OnClickAbilityInfo(int index)
    {
        if (m_UnitData is not { } unit) return;
        UnitInfo hero = PlayerProfile.Instance.PlayerHeroes.Values.FirstOrDefault(known => known.GameDataId == unit.Id) ?? new UnitInfo(unit);
        // Beside the last one, so that the others can be pressed meanwhile.
        m_SkillInfoPopup.ShowLastLevelDescription(m_AbilityData[index], hero,
            (Widget)Array.FindLast(m_Abilities, static ability => ability.Object.ActiveSelf)!.Object);
    }
}
