using System.Collections;

namespace Tyrmoria.Game;

abstract partial class BaseBuilding
{
    const float HammeringSeconds = 1.6f, CheeringSeconds = 1.7f, AdmiringSeconds = 15;

    /// <summary>How long a repair takes. Until then the building can't be entered.</summary>
    public const float RepairSeconds = HammeringSeconds + CheeringSeconds;

    const string RepairSound = "Sounds/UI/base_construction";

    /// <summary>Also called when the view has reached the building after a battle.</summary>
    public void RepairBuilding()
    {
        if (IsRepaired() || !m_IsInteractable) return;
        if (!Player.TryRepairBuilding(GetBuildingType()))
        {
            TellWhen();
            return;
        }
        World.LookAtBuilding(RepairSeconds + AdmiringSeconds);
        View.RemoveHammer();
        SoundController.Instance?.PlaySound(RepairSound);
        OnRepairBegun();
        StartRoutine(Repair());
        OnBuildingRepaired.RaiseSafely();
    }

    void TellWhen()
    {
        if (MissionsDataStorage.Instance.GetById(GameData.Instance.GetBaseBuildingUnlockingMissionId(GetBuildingType())) is { } mission) TellMission(mission);
        else Greet();
    }

    protected static void TellMission(MissionData mission) => Navigator.Current.Toast(Localization.Format("repair_after_mission", mission.GetMissionNumber()));

    IEnumerator Repair()
    {
        yield return Rebuild();
        OnRepair();
        TutorialManager.Instance.UpdateStep(TutorialStepType.RepairBaseBuilding);
    }

    /// <summary>Shows how the building rises under the blows of a hammer. It can't be tapped meanwhile.</summary>
    protected IEnumerator Rebuild()
    {
        m_IsInteractable = false;
        View.BeginRepair(Stage, HammeringSeconds);
        yield return Wait.Seconds(HammeringSeconds);
        View.Rise(Stage);
        View.Highlight(true);
        yield return Wait.Seconds(CheeringSeconds);
        m_IsInteractable = true;
        RefreshHighlight();
    }

    /// <summary>Shows a hammer over a building that can be repaired now. During a lesson only the building of that lesson has one.</summary>
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnAccountLevelUp))]
    [Listens(typeof(TutorialManager), nameof(TutorialManager.OnTutorialStarted))]
    [Listens(typeof(TutorialManager), nameof(TutorialManager.OnTutorialEnded))]
    void PlaceRepairHammer()
    {
        if (IsRepaired()) return;
        bool isOthersLesson = TutorialManager.Instance.IsActive() && TutorialManager.Instance.GetActiveTutorialGroup() != TutorialGroupToRepairBuilding;
        if (isOthersLesson || !Helper.IsBuildingUnlocked(GetBuildingType())) View.HideHammer();
        else View.ShowHammer();
    }
}
