namespace Tyrmoria.Game;

/// <summary>Her weapon gets sharper, until it is good enough or the dust is used up.</summary>
sealed class HeroEnhance : Lesson
{
    const int GoodEnough = 4, MostPresses = 12;

    int m_Presses;

    public HeroEnhance(TutorialGroupType group) : base(group) => AtHero(Cast.Saril, () =>
    {
        if (!CanOpen("EquipmentExplore") || !NeedsEnhancing()) GoHome();
        else Add(new ShowStoryDialogue(Lines.Soup, "hero.weapon"), new ClickButton("hero.weapon"), new ClickButton("item.enhance").OnComplete(Enhance));
    });

    static bool NeedsEnhancing() =>
        Player.FindHeroByGameDataId(Cast.Saril)?.GetEquippedItem(EquipmentType.Weapon) is { Level: < GoodEnough } weapon && weapon.CanEnhance() &&
        Player.Inventory.GetMaterialsSubset([MaterialType.Dust], null).Count > 0;

    /// <summary>One press chooses the dust, the next one uses it.</summary>
    void Enhance()
    {
        if (NeedsEnhancing() && m_Presses++ < MostPresses) Add(new ClickButton("enhance.action"), new HearReply(), ClickButton.IfThere("close:EquipmentExploreDialog").OnComplete(Enhance));
        else
        {
            Report();
            GoHome();
        }
    }

    /// <summary>By itself: four crosses in a row teach nothing.</summary>
    static void GoHome() => UIManager.Instance?.CloseAllDialogs();
}
