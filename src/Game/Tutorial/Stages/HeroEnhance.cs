namespace Tyrmoria.Game;

/// <summary>Offers to show once how Saril's weapon is enhanced. Afterwards the player is free on her page, because there are more items to equip.</summary>
sealed class HeroEnhance : Lesson
{
    const int MostPresses = 4;

    int m_Presses, m_Level;

    public HeroEnhance(TutorialGroupType group) : base(group) => AtHero(Cast.Saril, () =>
    {
        m_Level = Weapon?.Level ?? 0;
        if (CanOpen("EquipmentExplore") && NeedsEnhancing())
            Offer(Lines.Soup, "hero.weapon", () => Add(new ClickButton("item.enhance").OnComplete(Enhance)), static () => { });
    });

    static EquipmentPlayerItem? Weapon => Player.FindHeroByGameDataId(Cast.Saril)?.GetEquippedItem(EquipmentType.Weapon);

    bool NeedsEnhancing() =>
        Weapon is { } weapon && weapon.Level == m_Level && weapon.CanEnhance() && Player.Inventory.GetMaterialsSubset([MaterialType.Dust], null).Count > 0;

    /// <summary>The first press chooses the dust, the next one uses it. Only after that is there a dialog to close.</summary>
    void Enhance()
    {
        if (NeedsEnhancing() && m_Presses++ < MostPresses) Add(new ClickButton("enhance.action"), new HearReply().OnComplete(Enhance));
        else Add(ClickButton.IfThere("close:EquipmentExploreDialog").OnComplete(Report));
    }
}
