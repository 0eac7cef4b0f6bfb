using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Tolk shows what he can do. The lesson usually begins when the battle has been opened already.</summary>
sealed class Mission2 : Lesson
{
    public Mission2(TutorialGroupType group) : base(group)
    {
        if (IsWon(2)) return;
        if (Scenes.ActiveName == SceneNames.Battle) Fight();
        else Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
        {
            GoToCampaign();
            Add(new ClickButton("campaign.next_mission"), TacticsEnter.OnComplete(() => Add(new ClickButton("tactics.to_battle").OnComplete(Fight))));
        }));
    }

    public override bool ProtectsBattles => true;
    protected override bool Expects(string action, JsonObject? payload) => IsVictory(action, payload);

    void Fight()
    {
        TeachUltimate(Cast.Tolk, Lines.Loaded);
        Add(new CloseDialogsOnTop(Victory), new ClickButton("victory.next") { InLight = "victory.result" });
    }
}

/// <summary>Explains that each race deals more damage to another one.</summary>
sealed class Mission3 : Lesson
{
    public Mission3(TutorialGroupType group) : base(group)
    {
        if (IsWon(3)) return;
        if (Scenes.ActiveName == SceneNames.Battle) Add(TacticsEnter.OnComplete(Explain));
        else Add(new EnterScene(SceneNames.Castle), new NextFight(TutorialStepType.TacticsEnter).OnComplete(Explain));
    }

    public override bool ProtectsBattles => true;
    protected override bool Expects(string action, JsonObject? payload) => IsVictory(action, payload);

    void Explain() => Offer(Lines.Races, "tactics.races", () => Add(new ClickButton("close:RaceWeaknessHintDialog").OnComplete(Fight)), Fight);

    void Fight() =>
        Add(new NextFight(TutorialStepType.StageStart), new CloseDialogsOnTop(Victory), new ClickButton("victory.to_castle") { InLight = "victory.result" });
}

/// <summary>Saril gets her place in the army. From now on the player decides when to fight, and can lose this battle.</summary>
sealed class Mission4 : Lesson
{
    const int Sector = 2;

    public Mission4(TutorialGroupType group) : base(group) =>
        Add(new EnterScene(SceneNames.Castle), new NextFight(TutorialStepType.TacticsEnter).OnComplete(Place));

    public override int? SectorOfPickedHero => Sector;
    public override int? SectorOfCarriedHero => Sector;
    protected override bool Expects(string action, JsonObject? payload) => action == "ARMY.UPDATE";

    void Place()
    {
        string next = "tactics.to_battle";
        // The player has already learned with Tolk how heroes are moved.
        if (CanPlace(Cast.Saril, Sector))
            Add(new ShowStoryDialogue(Lines.Front, $"tactics.hero:{Cast.Saril}"),
                new ClickButton($"tactics.hero:{Cast.Saril}").OnComplete(static () => Player.GetArmy(PlayerArmyType.Default)?.Save()));
        // Another hero stands in Saril's place, so the dialogue points at her instead of the battle button. Without her this would be the player's first
        // defeat.
        else if (Player.FindHeroByGameDataId(Cast.Saril)?.m_DbId is { } saril && !Player.IsHeroInArmy(PlayerArmyType.Default, saril))
            next = $"tactics.hero:{Cast.Saril}";
        // The offers wait for a while, so that the first thing that the player sees after the lessons isn't something for sale.
        Add(new ShowStoryDialogue(Lines.Supper, next).OnComplete(PromoOffersManager.Instance.Rest));
    }
}
