namespace Tyrmoria.Client;

/// <summary>The repair of the castle, building by building.</summary>
public sealed partial class PlayerProfile
{
    public static event Action<BaseBuildingType>? OnBuildingRepaired;

    /// <summary>The building is repaired at once, and the server is told.</summary>
    public bool TryRepairBuilding(BaseBuildingType type)
    {
        if (Base.IsBuildingRepaired(type) || !Helper.IsBuildingUnlocked(type)) return false;
        Base.SetBuildingRepaired(type);
        GameRequest.RepairBaseBuilding(type);
        OnBuildingRepaired.RaiseSafely(type);
        return true;
    }
}
