namespace Tyrmoria.Client;

/// <summary>What the game tells its lessons. A step waits for one of them.</summary>
public enum TutorialStepType
{
    StageStart, ShowStoryDialogue, UltimateButtonPress, ShowDialog, CloseDialog, ClickButton, EnterScene, ClickMapEpisode,
    ClickBaseBuilding, RepairBaseBuilding, DragHeroInArmySetup, ScrollRenderWait, UnitFullMana, TacticsEnter,
}
