using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A skill of a unit: when it fires, whom it reaches and what it does to them.</summary>
public sealed class AbilityData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public string? LevelDescription { get; private set; }
    public AbilityType AbilityType { get; private set; }
    public string? Icon { get; private set; }
    public string? FxId { get; private set; }
    public string? ProjectileId { get; private set; }
    public AbilityFloats Cooldown { get; private set; } = null!;
    public bool StartsOnCooldown { get; private set; }

    /// <summary>What the ability adds to the power number of its unit.</summary>
    public AbilityFloats MultPower { get; private set; } = null!;

    /// <summary>Null for an activation type that no longer exists: such an ability never fires.</summary>
    public IAbilityActivationData? Activation { get; private set; }

    /// <summary>Whether the ability fires when an enemy uses an ultimate.</summary>
    public bool AnswersUltimates => Activation is AbilityActivationChanceOnUnitCastData
    {
        m_AbilityTargetType: AbilityTargetType.CastUltimate, m_Affiliation: AbilityEffectSubjectAffiliationType.Enemy
    };

    /// <summary>Whether an enemy's ultimate makes the ability strike its own unit, which stops what that unit was about to do.</summary>
    public bool IsStoppedByUltimates => AnswersUltimates
        && Array.TrueForAll(Effects, static effect => effect.m_Target.m_Condition == AbilityEffectSubjectConditionType.Self);

    public AbilityEffectData[] Effects { get; private set; } = [];

    /// <summary>The abilities that this one gives to units for a time. A battle asks for them in each frame, so the result is cached.</summary>
    public AbilityData[] Lent => m_Lent ??= [.. Effects.SelectMany(static effect => effect.m_Impacts).OfType<AbilityImpactGiveAbilityData>()
        .Select(static given => AbilitiesDataStorage.Instance.GetById(given.m_AbilityId)).OfType<AbilityData>()];
    AbilityData[]? m_Lent;

    /// <summary>The clip that the unit plays when it casts.</summary>
    public string? Animation { get; private set; }

    public string? Sound { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        LevelDescription = json.TextOrNone("level_description");
        AbilityType = json.Number<AbilityType>("type");
        Icon = json.TextOrNone("icon");
        Cooldown = json.Floats("cooldown");
        StartsOnCooldown = json.GetBool("starts_on_cooldown", false);
        MultPower = json.Floats("mult_power");
        Activation = ParseActivation(json.Object("activation"));
        Effects = json.Objects("effects", static element => new AbilityEffectData(element));
        Sound = json.TextOrNone("sound_id");

        // A passive ability is never cast, so it has no effect, projectile or animation of a cast.
        if (Activation?.ActivationType() == AbilityActivationType.Passive) return true;
        FxId = json.TextOrNone("vfx");
        ProjectileId = json.TextOrNone("projectile_id");
        Animation = json.GetInt("animation", 0) switch
        {
            1 => "cast_0",
            2 => "cast_1",
            3 => "cast_2",
            4 => "cast_3",
            5 => "cast_4",
            6 => "cast_ultimate",
            _ => null
        };
        return true;
    }

    public bool HasUnitAnimation() => !string.IsNullOrEmpty(Animation);
    public bool HasAbilityFx() => !string.IsNullOrEmpty(FxId);
    public bool HasProjectile() => !string.IsNullOrEmpty(ProjectileId);
    public bool IsUltimate() => AbilityType == AbilityType.Ultimate;

    /// <summary>Null for an activation type that the battle doesn't know.</summary>
    static IAbilityActivationData? ParseActivation(JsonElement json) => json.Number<AbilityActivationType>("type") switch
    {
        AbilityActivationType.Passive => new AbilityActivationPassiveData(),
        AbilityActivationType.Interval => new AbilityActivationIntervalData(),
        AbilityActivationType.PercentHp => new AbilityActivationPercentHpData(json),
        AbilityActivationType.AttacksGiven => new AbilityActivationAttacksGivenData(json),
        AbilityActivationType.AttacksReceived => new AbilityActivationAttacksReceivedData(json),
        AbilityActivationType.ChanceOnAttack => new AbilityActivationChanceOnAttackData(json),
        AbilityActivationType.ChanceOnTakingDamage => new AbilityActivationChanceOnTakingDmgData(json),
        AbilityActivationType.ChanceOnReceivingAttack => new AbilityActivationChanceOnReceivingAttackData(json),
        AbilityActivationType.ChanceOnUnitCast => new AbilityActivationChanceOnUnitCastData(json),
        AbilityActivationType.ChanceOnUnitDeath => new AbilityActivationChanceOnUnitDeathData(json),
        AbilityActivationType.ChanceOnUnitBecomeCorpse => new AbilityActivationChanceOnUnitBecomeCorpseData(json),
        _ => null
    };
}

public sealed class AbilitiesDataStorage() : BaseDataStorage<AbilityData, AbilitiesDataStorage>("abilities");
