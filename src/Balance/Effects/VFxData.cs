using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A visual effect on a unit or on the ground.</summary>
public sealed class VFxData : IDataStorageObject
{
    string? m_TemplatePath;

    public string Id { get; private set; } = null!;
    public string? TemplateName { get; private set; }

    /// <summary>The bone that the effect is attached to; if empty, the unit itself.</summary>
    public string? BoneName { get; private set; }

    public VFxType VFxType { get; private set; }
    public VFxKind FxKind { get; private set; }
    public VFxLayer Layer { get; private set; }
    public string? AnimationName { get; private set; }
    public string? Sound { get; private set; }
    public float Duration { get; private set; }
    public float Hit { get; private set; }

    /// <summary>A simple effect without a duration would never end, so it is left out.</summary>
    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        TemplateName = json.TextOrNone("prefab");
        BoneName = json.TextOrNone("socket");
        VFxType = json.Number<VFxType>("effect_type");
        FxKind = json.Number<VFxKind>("effect_kind");
        Layer = json.Number<VFxLayer>("layer");
        AnimationName = json.TextOrNone("animation");
        Sound = json.TextOrNone("sound");
        Duration = json.GetFloat("duration", 0);
        Hit = json.GetFloat("hit", 0);
        return FxKind != VFxKind.Simple || Duration != 0;
    }

    /// <summary>Needed for every effect that appears, so the string is built only once.</summary>
    public string GetTemplatePath() => m_TemplatePath ??= "Prefabs/Fx/" + TemplateName;
}

public sealed class VFxDataStorage() : BaseDataStorage<VFxData, VFxDataStorage>("visual_effects");
