using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Saril remembers how to win: up to level 5, as long as gold and dust last.</summary>
sealed class HeroLevelUp : Lesson
{
    const int LastLevel = 4, MostPresses = 2 * LastLevel;

    int m_LevelUpCounter;

    public HeroLevelUp(TutorialGroupType group) : base(group) => Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
    {
        if (CanLevelUp()) OpenHero(Cast.Saril, () => Add(new ShowStoryDialogue(Lines.Remember, "hero.level_up").OnComplete(DoLevelUp)));
    }));

    static bool CanLevelUp() => Player.FindHeroByGameDataId(Cast.Saril) is { Level: <= LastLevel } saril && saril.CanLevelUp();

    void DoLevelUp()
    {
        // A button that does nothing would be asked for again and again.
        if (CanLevelUp() && m_LevelUpCounter++ < MostPresses) Add(new ClickButton("hero.level_up") { InLight = "hero.growth" }.OnComplete(DoLevelUp));
    }

    protected override bool Expects(string action, JsonObject? payload) => action == "UNIT.AWARD.LEVEL";
    protected override bool GathersActions => true;

    /// <summary>The server hears of all levels at once. Its answer to the last ones holds for all.</summary>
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
