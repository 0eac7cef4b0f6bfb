using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What flies from an archer or a caster to its target.</summary>
public sealed class ProjectileData : IDataStorageObject
{
    string? m_TemplatePath;

    public string Id { get; private set; } = null!;
    public string? m_TemplateName { get; private set; }
    public float Speed { get; private set; }

    /// <summary>Whether it hits <see cref="HitTime"/> seconds after launch instead of flying.</summary>
    public bool IsInstant { get; private set; }

    public string? TargetBoneName { get; private set; }
    public float HitTime { get; private set; }

    /// <summary>Seconds that it stays after its hit.</summary>
    public float DestroyDelay { get; private set; }

    /// <summary>Drawn mirrored when it flies from right to left.</summary>
    public bool ApplyFlip { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        m_TemplateName = json.TextOrNone("prefab");
        Speed = json.GetFloat("speed");
        IsInstant = json.GetBool("instant", false);
        TargetBoneName = json.TextOrNone("bone");
        HitTime = json.GetFloat("hit", 0);
        DestroyDelay = json.GetFloat("destroy_delay", 0);
        ApplyFlip = json.GetBool("flip", false);
        return true;
    }

    /// <summary>Needed for every projectile that appears, so the string is built only once.</summary>
    public string GetTemplatePath() => m_TemplatePath ??= "Prefabs/Projectiles/" + m_TemplateName;
}

public sealed class ProjectilesDataStorage() : BaseDataStorage<ProjectileData, ProjectilesDataStorage>("projectiles");
