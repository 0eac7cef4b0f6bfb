using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The player repairs the first building.</summary>
sealed class BaseBuildingRepair : Lesson
{
    readonly BaseBuildingType m_BuildingType;

    public BaseBuildingRepair(TutorialGroupType group, BaseBuildingType building) : base(group)
    {
        m_BuildingType = building;
        if (!IsRepaired()) Add(new EnterScene(SceneNames.Castle).OnComplete(Repair));
    }

    protected override bool Expects(string action, JsonObject? payload) => action == "BASE.REPAIR";

    bool IsRepaired() => Player.Base.IsBuildingRepaired(m_BuildingType);

    void Repair() => Add(new ClickBaseBuilding(m_BuildingType), new RepairBaseBuilding(IsRepaired));
}
