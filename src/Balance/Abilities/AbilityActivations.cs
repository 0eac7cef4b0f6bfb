/*
 * Holds the condition under which an ability fires, read from the "activation" object of its
 * record. AbilityData.ParseActivation picks the class by the object's "type" number, and the
 * constructor then fills the readonly fields from the same object. The abstract bases gather what
 * related triggers share, so AbilityTextPlace can ask for an attack count or a chance without
 * knowing the concrete trigger. Nothing here decides whether an event counts; the classes only
 * carry the numbers and filters for that decision.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>When an ability fires.</summary>
public interface IAbilityActivationData
{
    /// <summary>
    /// Has to agree with the arm of AbilityData.ParseActivation that creates the class. A type
    /// without an arm there leaves the ability's Activation null.
    /// </summary>
    AbilityActivationType ActivationType();
}

public sealed class AbilityActivationPassiveData : IAbilityActivationData
{
    public AbilityActivationType ActivationType() => AbilityActivationType.Passive;
}

/// <summary>
/// Carries no number of its own, so "{activation}" stays unresolved in the text of such an ability.
/// </summary>
public sealed class AbilityActivationIntervalData : IAbilityActivationData
{
    public AbilityActivationType ActivationType() => AbilityActivationType.Interval;
}

public sealed class AbilityActivationPercentHpData(JsonElement json) : IAbilityActivationData
{
    /// <summary>
    /// The last number holds beyond the end of the list: [0.5, 0.3] gives 0.5 at level 1 and 0.3 at
    /// levels 2 and 3. Texts show it for "{activation}" and for a "{value}" outside an impact.
    /// </summary>
    public readonly AbilityFloats m_HpPercent = json.Floats("value");
    public readonly bool m_IsRepeatable = json.GetBool("repeatable", false);

    public AbilityActivationType ActivationType() => AbilityActivationType.PercentHp;
}

/// <summary>The ability fires after a number of attacks.</summary>
public abstract class AbilityActivationAttacksData(JsonElement json) : IAbilityActivationData
{
    public readonly AbilityIntegers m_AttacksAmount = json.Integers("value");

    public abstract AbilityActivationType ActivationType();
}

public sealed class AbilityActivationAttacksGivenData(JsonElement json) : AbilityActivationAttacksData(json)
{
    public override AbilityActivationType ActivationType() => AbilityActivationType.AttacksGiven;
}

public sealed class AbilityActivationAttacksReceivedData(JsonElement json) : AbilityActivationAttacksData(json)
{
    public override AbilityActivationType ActivationType() => AbilityActivationType.AttacksReceived;
}

/// <summary>The ability fires by chance whenever a certain event happens.</summary>
public abstract class AbilityActivationChanceData(JsonElement json) : IAbilityActivationData
{
    /// <summary>
    /// AbilityTextPlace.Chance casts to this base class, so a trigger derived from it gets its
    /// "{chance}" text without further code.
    /// </summary>
    public readonly AbilityFloats m_Chance = json.Floats("chance");

    public abstract AbilityActivationType ActivationType();
}

public sealed class AbilityActivationChanceOnAttackData(JsonElement json) : AbilityActivationChanceData(json)
{
    /// <summary>
    /// This "activation" is a key inside the activation object and holds the number of an attack
    /// event, not another object.
    /// </summary>
    public readonly AbilityActivationAttackEventType m_AttackEvent = json.Number<AbilityActivationAttackEventType>("activation");
    public readonly AbilityActivationAttackType m_AttackType = json.Number<AbilityActivationAttackType>("option");

    public override AbilityActivationType ActivationType() => AbilityActivationType.ChanceOnAttack;
}

public sealed class AbilityActivationChanceOnTakingDmgData(JsonElement json) : AbilityActivationChanceData(json)
{
    /// <summary>
    /// The key "value" is a minimum of damage here, but a health percentage in
    /// AbilityActivationPercentHpData and an attack count in AbilityActivationAttacksData.
    /// </summary>
    public readonly AbilityFloats m_MinDmg = json.Floats("value");
    public readonly AbilityActivationDmgSource m_Source = json.Number<AbilityActivationDmgSource>("option");

    public override AbilityActivationType ActivationType() => AbilityActivationType.ChanceOnTakingDamage;
}

public sealed class AbilityActivationChanceOnReceivingAttackData(JsonElement json) : AbilityActivationChanceData(json)
{
    public readonly AbilityActivationAttackType m_AttackType = json.Number<AbilityActivationAttackType>("option");
    public readonly AbilityActivationAttackEventType m_AttackEvent = json.Number<AbilityActivationAttackEventType>("activation");

    public override AbilityActivationType ActivationType() => AbilityActivationType.ChanceOnReceivingAttack;
}

/// <summary>The ability fires by chance when something happens to a unit. The unit's type and side decide whether the event counts.</summary>
public abstract class AbilityActivationChanceOnUnitData(JsonElement json) : AbilityActivationChanceData(json)
{
    public readonly AbilityEffectSubjectType m_UnitType = json.Number<AbilityEffectSubjectType>("unit_type");
    /// <summary>
    /// Comes from "option", while AbilityEffectSubjectData reads the same enum from "affiliation".
    /// The attack triggers use "option" for the attack type instead.
    /// </summary>
    public readonly AbilityEffectSubjectAffiliationType m_Affiliation = json.Number<AbilityEffectSubjectAffiliationType>("option");
}

public sealed class AbilityActivationChanceOnUnitCastData(JsonElement json) : AbilityActivationChanceOnUnitData(json)
{
    /// <summary>
    /// AbilityData.AnswersUltimates matches this field together with m_Affiliation, so both must
    /// keep their meaning for that check to work.
    /// </summary>
    public readonly AbilityTargetType m_AbilityTargetType = json.Number<AbilityTargetType>("ability_type");

    public override AbilityActivationType ActivationType() => AbilityActivationType.ChanceOnUnitCast;
}

public sealed class AbilityActivationChanceOnUnitDeathData(JsonElement json) : AbilityActivationChanceOnUnitData(json)
{
    public override AbilityActivationType ActivationType() => AbilityActivationType.ChanceOnUnitDeath;
}

public sealed class AbilityActivationChanceOnUnitBecomeCorpseData(JsonElement json) : AbilityActivationChanceOnUnitData(json)
{
    public override AbilityActivationType ActivationType() => AbilityActivationType.ChanceOnUnitBecomeCorpse;
}
