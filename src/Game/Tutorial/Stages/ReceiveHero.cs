using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A hero is woken in the mage tower, and introduces itself once it has been seen.</summary>
sealed class ReceiveHero : Lesson
{
    const string Tower = "MageTowerDialog", Reward = "RewardDialog";

    readonly string m_Stone, m_Line;

    /// <param name="call">the dialogue that says why the player should go to the tower, or null</param>
    public ReceiveHero(TutorialGroupType group, string stone, string line, string? call = null) : base(group)
    {
        (m_Stone, m_Line) = (stone, line);
        Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
        {
            if (!CanOpen("MageTower") || Player.Inventory.GetMaterialsAmount(m_Stone) == 0) return;
            if (call is not null) Add(new ShowStoryDialogue(call, $"castle.building:{BaseBuildingType.mage_tower}"));
            Add(new ClickBaseBuilding(BaseBuildingType.mage_tower), new ShowDialog(Tower).OnComplete(Summon));
        }));
    }

    protected override bool Expects(string action, JsonObject? payload) => action == "MATERIALS.USE";

    void Summon() =>
        Add(new ClickButton($"summon.single:{m_Stone}"), new ShowDialog(Reward),
            new CloseDialogsOnTop(Tower), new ShowStoryDialogue(m_Line).OnComplete(GoHome));
}
