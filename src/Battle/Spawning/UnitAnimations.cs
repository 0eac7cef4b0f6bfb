using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>The clips of one kind of unit, read once for all units of that kind.</summary>
public sealed class UnitAnimations
{
    public Dictionary<string, AnimationClipData> Clips { get; } = [];

    /// <summary>The speed at which the walking clip fits the ground.</summary>
    public float StepSpeed { get; private set; }

    /// <summary>Null if the data lacks something that a unit needs.</summary>
    public static UnitAnimations? Read(JsonObject? json)
    {
        if (json?["animations"] is not JsonArray array || json["step_speed"].AsDouble() is not double stepSpeed) return null;
        UnitAnimations animations = new() { StepSpeed = (float)stepSpeed };
        foreach (JsonNode? entry in array)
        {
            if (entry is not JsonObject || entry["name"].AsText() is not { } name || entry["time"].AsDouble() is not double time) return null;
            animations.Clips[name] = new AnimationClipData((float)time, entry["hit"].AsFloat(-1));
        }
        return animations;
    }
}

/// <summary>Reads the clips of each kind of unit once. Those of units that may be summoned are read before the fight.</summary>
public sealed class UnitAnimationsTable
{
    readonly Dictionary<UnitData, UnitAnimations?> m_Known = [];

    /// <summary>Null when the unit can't be shown, and so can't fight.</summary>
    public UnitAnimations? Get(IGameService game, UnitData data)
    {
        if (m_Known.TryGetValue(data, out UnitAnimations? known)) return known;
        UnitAnimations? animations = UnitAnimations.Read(game.LoadUnitAnimationsData(data));
        if (animations is null) Log.Warning($"The unit '{data.Id}' has no complete animations and stays out of the battle");
        return m_Known[data] = animations;
    }
}
