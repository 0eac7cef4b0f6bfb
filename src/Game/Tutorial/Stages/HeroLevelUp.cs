using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The player raises Saril by one level. That is enough to learn how it works, and the player decides how to spend the rest of the gold.</summary>
sealed class HeroLevelUp : Lesson
{
    public HeroLevelUp(TutorialGroupType group) : base(group) => Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
    {
        if (CanLevelUp()) OpenHero(Cast.Saril,
            () => Add(new ShowStoryDialogue(Lines.Remember, "hero.level_up"), new ClickButton("hero.level_up") { InLight = "hero.growth" }));
    }));

    static bool CanLevelUp() => Player.FindHeroByGameDataId(Cast.Saril) is { Level: 1 } saril && saril.CanLevelUp();

    protected override bool Expects(string action, JsonObject? payload) => action == "UNIT.AWARD.LEVEL";
    protected override bool GathersActions => true;

    /// <summary>Combines all level-ups of the hero into one action for the server. Its reply to the last one is valid for all.</summary>
    protected override void Gather(List<CarriedAction> carried, CarriedAction action)
    {
        if (carried is [{ Payload: { } before }] && action.Payload is { } now && $"{before["unitUUID"]}" == $"{now["unitUUID"]}")
        {
            JsonObject both = now.DeepClone().AsObject();
            both["howMuch"] = before.GetInt("howMuch") + now.GetInt("howMuch");
            carried[0] = action with { Payload = both };
        }
        else carried.Add(action);
    }
}
