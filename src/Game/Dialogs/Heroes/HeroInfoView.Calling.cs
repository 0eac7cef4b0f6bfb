namespace Tyrmoria.Game;

/// <summary>For a hero whom the player doesn't have: what is needed to call him, in the place of the next level.</summary>
public sealed partial class HeroInfoView
{
    [FromLayout] Widget m_Unavailable = null!;
    [FromLayout] Label m_UnavailableHeroText = null!;
    [FromLayout] Widget m_SourcesButton = null!;
    [FromLayout] Widget m_CallButton = null!;

    static MaterialPlayerItem? SoulsOf(UnitInfo hero) => PlayerProfile.Instance.Inventory.GetMaterial(hero.GetData()?.SoulData?.Id);

    void UpdateCalling(UnitInfo hero)
    {
        MaterialPlayerItem? souls = SoulsOf(hero);
        bool canCall = !hero.m_IsAvalable && souls is not null && Souls.AreEnough(souls);
        m_LevelUpGroup.SetActive(hero.m_IsAvalable);
        m_CallButton.SetActive(canCall);
        m_Unavailable.SetActive(!hero.m_IsAvalable && !canCall);
        int needed = hero.GetData()?.SoulData is { } soul ? Souls.Needed(soul) : 0;
        string state = PlayerProfile.Instance.FindHeroByGameDataId(hero.GameDataId) is null
            ? Localization.Get("hero_not_owned") : Localization.Format("hero_another", hero.GetName());
        m_UnavailableHeroText.Text = state + (needed > 0 ? "\n" + Localization.Format("hero_souls_so_far", souls?.Amount ?? 0, needed) : "");
    }

    void OnClickSources()
    {
        if (m_UnitInfo?.GetData() is { } kind) HeroSources.Show(kind, m_SourcesButton);
    }

    void OnClickCall()
    {
        if (m_UnitInfo is { m_IsAvalable: false } hero && SoulsOf(hero) is { } souls) SoulCall.Call(souls, m_Dialog, called => m_Dialog.Open(called));
    }
}
