/*
 * Queues its steps as the player gets there: entering the castle adds the way to the campaign and
 * a press on its next mission, and once the line-up is reached, Place adds the rest.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The new hero joins the army and finds its place in it.</summary>
sealed class TacticsStage : Lesson
{
    const int FromSector = 6, ToSector = 7;

    public TacticsStage(TutorialGroupType group) : base(group) => Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
    {
        GoToCampaign();
        Add(new ClickButton("campaign.next_mission"), TacticsEnter.OnComplete(Place));
    }));

    public override bool ProtectsBattles => true;
    public override int? SectorOfPickedHero => FromSector;
    public override int? SectorOfCarriedHero => ToSector;
    protected override bool Expects(string action, JsonObject? payload) => action == "ARMY.UPDATE";

    void Place()
    {
        // If the hero can't be moved between these sectors, the dialogue and the drag are left out
        // and only the battle button remains.
        if (CanPlace(Cast.Tolk, FromSector, ToSector))
            Add(new ShowStoryDialogue(Lines.Five, $"tactics.hero:{Cast.Tolk}"),
                new ClickButton($"tactics.hero:{Cast.Tolk}"), new DragHeroInArmySetup(FromSector, ToSector));
        Add(new ClickButton("tactics.to_battle"));
    }
}
