/*
 * Holds the set of repaired buildings, filled from JSON at construction and only added to
 * afterwards.
 */
namespace Tyrmoria.Client;

/// <summary>Which buildings of the castle are repaired.</summary>
public sealed class BaseInfo
{
    readonly HashSet<BaseBuildingType> m_Repaired = [];

    public BaseInfo(JsonObject json)
    {
        // The enum's names are the JSON keys, so renaming a member loses its flag.
        for (BaseBuildingType type = BaseBuildingType.castle; type <= BaseBuildingType.tent; type++)
            if (json.GetBool(type.ToString())) m_Repaired.Add(type);
    }

    /// <summary>Expeditions need no building.</summary>
    public bool IsBuildingRepaired(BaseBuildingType type) => type == BaseBuildingType.expedition || m_Repaired.Contains(type);

    public void SetBuildingRepaired(BaseBuildingType type)
    {
        // A type outside this range is ignored without an error.
        if (type is >= BaseBuildingType.castle and <= BaseBuildingType.barracks) m_Repaired.Add(type);
    }
}
