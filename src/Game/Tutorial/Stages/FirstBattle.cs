using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The game begins in the middle of a fight. Wil's ultimate ends it.</summary>
sealed class FirstBattle : Lesson
{
    public FirstBattle(TutorialGroupType group) : base(group)
    {
        if (!IsWon(1)) Add(new EnterScene(SceneNames.Battle).OnComplete(Begin));
    }

    public override bool ProtectsBattles => true;
    public override bool SkipsTactics => true;
    protected override bool Expects(string action, JsonObject? payload) => IsVictory(action, payload);

    void Begin() => Add(new WaitFor(TutorialStepType.StageStart, SceneNames.Battle), new ShowStoryDialogue(Lines.Home).OnComplete(Fight));

    void Fight()
    {
        TeachUltimate(Cast.Wil, Lines.Fingers);
        Add(new CloseDialogsOnTop(Victory), new ClickButton("victory.to_castle") { InLight = "victory.result" });
    }
}
