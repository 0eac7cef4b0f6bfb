/*
 * Holds what one unit record says, as typed properties that only this class sets, apart from
 * SoulData. Init fills them from a JSON object through the Reading helpers: a missing text becomes
 * null, a missing optional enumeration becomes 0, and the other numbers and the lists must be
 * there. The remaining methods compute from the stored values, so Init has to run first.
 * UnitsDataStorage then uses DefaultUnitKind, Race and DefaultRank to pick out, group and order
 * the heroes.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What a fighter is before level, rank and equipment: a hero of the player, a soldier, an enemy or a boss.</summary>
public sealed class UnitData : IDataStorageObject
{
    /// <summary>
    /// Cache of GetTemplateAssetPath, null until the first call. Init doesn't clear it, so the path
    /// must not be asked for before TemplateName is read, or it would stay without the name.
    /// </summary>
    string? m_TemplateAssetPath;

    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? History { get; private set; }
    public string? Description { get; private set; }
    public string? TemplateName { get; private set; }
    public UnitRace Race { get; private set; }
    public Rarity Rarity { get; private set; }

    /// <summary>The unit's kind unless a squad gives it another.</summary>
    public UnitKind DefaultUnitKind { get; private set; }

    public BattleRole BattleRole { get; private set; }
    public string? m_IconName { get; private set; }
    public string? m_Portrait { get; private set; }
    /// <summary>
    /// UnitsDataStorage sorts the heroes of a race by this, highest first.
    /// </summary>
    public int DefaultRank { get; private set; }
    public UnitAttackType m_UnitAttackType { get; private set; }
    public UnitRadius DefaultRadius { get; private set; }
    public float HeightFactor { get; private set; }
    public float MoveSpeed { get; private set; }
    public string? ProjectileId { get; private set; }

    public float Hp { get; private set; }
    public float m_BaseAtk { get; private set; }

    /// <summary>The factor of each attack level, level 1 first.</summary>
    public float[] BaseAaDmg { get; private set; } = [];

    public float Def { get; private set; }
    public float Fort { get; private set; }

    /// <summary>Seconds that one attack takes: the larger, the slower.</summary>
    public float AttackSpeed { get; private set; }

    public float Acc { get; private set; }
    public float Crit { get; private set; }
    public float CritMult { get; private set; }

    /// <summary>
    /// After Init neither of the two hit effects is null or empty, because HitFx puts the default
    /// in place of a missing id.
    /// </summary>
    public string MeleeHitFxId { get; private set; } = Constants.FxHitId;
    public string RangeHitFxId { get; private set; } = Constants.FxHitId;
    public string? AttackMeleeSound { get; private set; }
    public string? AttackRangeSound { get; private set; }
    public string? DeathSound { get; private set; }
    public string? VictorySound { get; private set; }

    /// <summary>
    /// Keeps the length and order of the record's list; an entry without an id becomes an empty
    /// text and is not dropped.
    /// </summary>
    public string[] Abilities { get; private set; } = [];
    public string? StartingWeaponId { get; private set; }
    public string? AttackModifierId { get; private set; }

    /// <summary>The material that holds this unit's souls; set while the materials are read.</summary>
    public MaterialData? SoulData { get; internal set; }

    /// <summary>
    /// A bad record is reported by an exception and not by the result, which is true whenever the
    /// method returns. Properties are set one by one, so an exception leaves the earlier ones
    /// filled.
    /// </summary>
    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        History = json.TextOrNone("history");
        Description = json.TextOrNone("description");
        TemplateName = json.TextOrNone("prefab");
        Race = json.Number<UnitRace>("race");
        Rarity = json.Number<Rarity>("rarity");
        // Has no default, unlike the other enumerations here, since a silent 0 would decide
        // whether the unit counts as a hero.
        DefaultUnitKind = json.RequiredNumber<UnitKind>("unit_kind");
        BattleRole = json.Number<BattleRole>("battle_role");
        m_IconName = json.TextOrNone("icon");
        m_Portrait = json.TextOrNone("portrait");
        DefaultRank = json.GetInt("rank");
        m_UnitAttackType = json.Number<UnitAttackType>("attack_type");
        DefaultRadius = json.Number<UnitRadius>("radius_collider");
        HeightFactor = json.GetFloat("height_factor");
        MoveSpeed = json.GetFloat("ms");
        ProjectileId = json.TextOrNone("projectile_id");
        Hp = json.GetFloat("hp");
        m_BaseAtk = json.GetFloat("base_atk");
        // The key must be there, but its list may be empty; GetBaseAttackMultiplier then answers
        // 1.
        BaseAaDmg = json.Numbers("base_aa_dmg");
        Def = json.GetFloat("def");
        Fort = json.GetFloat("fort");
        AttackSpeed = json.GetFloat("as");
        Acc = json.GetFloat("acc");
        Crit = json.GetFloat("crit");
        CritMult = json.GetFloat("xcrit");
        MeleeHitFxId = HitFx(json.TextOrNone("hit_effect_melee"));
        RangeHitFxId = HitFx(json.TextOrNone("hit_effect_range"));
        AttackMeleeSound = json.TextOrNone("attack_melee_sfx");
        AttackRangeSound = json.TextOrNone("attack_range_sfx");
        DeathSound = json.TextOrNone("death_sfx");
        VictorySound = json.TextOrNone("victory_sfx");
        Abilities = json.Objects("abilities", static element => element.TextOrNone("id") ?? "");
        StartingWeaponId = json.TextOrNone("starting_weapon");
        AttackModifierId = json.TextOrNone("attack_modifier");
        return true;
    }

    public bool IsRanged() => m_UnitAttackType == UnitAttackType.Ranged;
    /// <summary>
    /// Judges by the record only. A squad can give the unit another kind, which this and the next
    /// method don't see.
    /// </summary>
    public bool IsHeroByDefault() => DefaultUnitKind == UnitKind.Hero;
    public bool IsEnemyBossByDefault() => DefaultUnitKind is UnitKind.BossEnemy or UnitKind.BigBoss;

    /// <summary>
    /// Levels start at 1 and indexes at 0. Levels outside the table take its nearest end: with the
    /// factors 1, 1.5 and 2, level 2 gives 1.5, level 0 gives 1 and level 9 gives 2.
    /// </summary>
    public float GetBaseAttackMultiplier(int attackLevel) =>
        BaseAaDmg.Length == 0 ? 1 : BaseAaDmg[Math.Clamp(attackLevel - 1, 0, BaseAaDmg.Length - 1)];

    /// <summary>
    /// With a base attack of 20 and a factor of 1.5 for the level, the result is 30.
    /// </summary>
    public float CalculateAttackDamage(int attackLevel) => GetBaseAttackMultiplier(attackLevel) * m_BaseAtk;

    public string? GetIconPath() => m_IconName;

    /// <summary>Needed for every unit that appears, so the string is built only once.</summary>
    public string GetTemplateAssetPath() => m_TemplateAssetPath ??= $"Assets/Prefabs/Units/{TemplateName}.prefab";

    static string HitFx(string? id) => string.IsNullOrEmpty(id) ? Constants.FxHitId : id;
}
