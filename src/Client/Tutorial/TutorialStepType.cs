namespace Tyrmoria.Client;

/// <summary>The events that the game reports to its lessons. A step waits for one of them.</summary>
public enum TutorialStepType
{
    StageStart, ShowStoryDialogue, UltimateButtonPress, ShowDialog, CloseDialog, ClickButton, EnterScene, ClickMapEpisode,
    ClickBaseBuilding, RepairBaseBuilding, DragHeroInArmySetup, ScrollRenderWait, UnitFullMana, TacticsEnter,
}
