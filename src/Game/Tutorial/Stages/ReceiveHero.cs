using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>A hero is woken in the mage tower, and introduces itself once it has been seen.</summary>
sealed class ReceiveHero : Lesson
{
    const string Tower = "MageTowerDialog", Reward = "RewardDialog";

    readonly string m_Stone, m_Line;

    /// <param name="isWayKnown">the player has been in the tower before, so it opens by itself</param>
    public ReceiveHero(TutorialGroupType group, string stone, string line, bool isWayKnown = false) : base(group)
    {
        (m_Stone, m_Line) = (stone, line);
        Add(new EnterScene(SceneNames.Castle).OnComplete(() =>
        {
            if (!CanOpen("MageTower")) return;
            if (isWayKnown) Navigator.Current.Open("MageTower");
            else Add(new ClickBaseBuilding(BaseBuildingType.mage_tower));
            Add(new ShowDialog(Tower).OnComplete(Summon));
        }));
    }

    protected override bool Expects(string action, JsonObject? payload) => action == "MATERIALS.USE";

    void Summon()
    {
        if (Player.Inventory.GetMaterialsAmount(m_Stone) > 0)
            Add(new ClickButton($"summon.single:{m_Stone}"), new ShowDialog(Reward), new CloseDialogsOnTop(Tower), new ShowStoryDialogue(m_Line).OnComplete(GoHome));
        else GoHome();
    }
}
