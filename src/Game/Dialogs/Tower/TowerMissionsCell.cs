namespace Tyrmoria.Game;

/// <summary>A floor with its doors. On the highest floor that the player has reached stands the first hero of the squad.</summary>
public sealed class TowerMissionsCell : ListCell
{
    [FromLayout] TowerMissionObject[] m_MissionObjects = null!;
    [FromLayout] FigureView m_Climber = null!;

    IReadOnlyList<TowerStageData> m_Stages = [];
    Func<TowerStageData, bool> m_IsChosen = static _ => false;

    public void InitCell(int floor, IReadOnlyList<TowerStageData> stages, Func<TowerStageData, bool> isChosen)
    {
        (m_Stages, m_IsChosen) = (stages, isChosen);
        int top = TowerStagesDataStorage.Instance.MaxStageOrder;
        ((Storey)Object).Show(floor, top + 1, TowerMissionObject.DoorKind(floor));
        bool isReached = floor == Math.Min(PlayerProfile.Instance.Tower.MaximumCompletedTowerOrder + 1, top);
        m_Climber.Shown = isReached ? PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).FirstOrDefault()?.GetData()?.TemplateName : null;
        RefreshCellView();
    }

    public override void RefreshCellView()
    {
        foreach (TowerMissionObject door in m_MissionObjects) door.Object.SetActive(false);
        foreach (TowerStageData stage in m_Stages)
        {
            if (stage.Variant < 0 || stage.Variant >= m_MissionObjects.Length) continue;
            m_MissionObjects[stage.Variant].Object.SetActive(true);
            m_MissionObjects[stage.Variant].SetupObject(stage, m_IsChosen(stage));
        }
    }
}
