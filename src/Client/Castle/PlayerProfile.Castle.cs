namespace Tyrmoria.Client;

/// <summary>The repair of the castle, building by building.</summary>
public sealed partial class PlayerProfile
{
    /// <summary>The mission that leads to it is won. One without a mission can't be repaired yet.</summary>
    public bool IsBuildingUnlocked(BaseBuildingType type) =>
        GameData.Instance.GetBaseBuildingUnlockingMissionId(type) is { Length: > 0 } mission && IsMissionCompleted(mission, MissionDifficulty.Normal);

    /// <summary>It stands at once; the server hears of it.</summary>
    public bool TryRepairBuilding(BaseBuildingType type)
    {
        if (Base.IsBuildingRepaired(type) || !IsBuildingUnlocked(type)) return false;
        Base.SetBuildingRepaired(type);
        GameRequest.RepairBaseBuilding(type);
        return true;
    }
}
