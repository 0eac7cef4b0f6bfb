using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One effect of an ability: an area, the units reached in it, and the impacts on each of them.</summary>
public sealed class AbilityEffectData(JsonElement json)
{
    public readonly AbilityEffectShapeData m_Shape = new(json);

    /// <summary>The unit that the effect is aimed at.</summary>
    public readonly AbilityEffectSubjectData m_Target = new(json.Object("target"));

    /// <summary>The units within the shape that the impacts reach.</summary>
    public readonly AbilityEffectSubjectData m_Object = new(json.Object("object"));

    /// <summary>The most units reached; 0 or less means all.</summary>
    public readonly AbilityIntegers m_MaxObjects = json.Integers("max_objects");

    /// <summary>Whether the effect reaches all units, regardless of <see cref="m_MaxObjects"/>.</summary>
    public readonly bool m_IsScalable = json.GetBool("scalable", false);

    public readonly string? m_ImpactObjectFx = json.TextOrNone("impact_vfx");
    public readonly string? m_ImpactTargetFx = json.TextOrNone("impact_target_vfx");
    public readonly List<AbilityImpactData> m_Impacts = [.. json.Objects("impacts", AbilityImpactData.Create).OfType<AbilityImpactData>()];
}

public sealed class AbilityEffectShapeData(JsonElement json)
{
    public readonly AbilityEffectShapeType m_Type = json.Number<AbilityEffectShapeType>("shape");
    public readonly bool m_AimToTarget = json.GetBool("aim_to_target", false);
    public readonly AbilityFloats m_Radius = json.Floats("radius");
    public readonly AbilityFloats m_Angle = json.Floats("angle");
    public readonly AbilityFloats m_Width = json.Floats("width");
    public readonly AbilityFloats m_Height = json.Floats("height");
}

/// <summary>Which units qualify, and which of them come first.</summary>
public sealed class AbilityEffectSubjectData(JsonElement json)
{
    public readonly AbilityEffectSubjectType m_Type = json.Number<AbilityEffectSubjectType>("type");
    public readonly AbilityEffectSubjectStatusType m_Status = json.Number<AbilityEffectSubjectStatusType>("status");
    public readonly AbilityEffectSubjectPriorityType m_Priority = json.Number<AbilityEffectSubjectPriorityType>("priority");
    public readonly AbilityEffectSubjectConditionType m_Condition = json.Number<AbilityEffectSubjectConditionType>("condition");
    public readonly AbilityEffectSubjectAffiliationType m_Affiliation = json.Number<AbilityEffectSubjectAffiliationType>("affiliation");
    public readonly bool m_DestroyCorpse = json.GetBool("destroy_corpse", false);
    public readonly AbilityPriorityModifierData? m_PriorityModifier =
        AbilityPriorityModifierDataStorage.Instance.GetById(json.TextOrNone("priority_modifier"));
    public readonly AbilityEffectBuffAttribute m_BuffCondition = json.Number<AbilityEffectBuffAttribute>("condition_buff");
    public readonly AbilityEffectBuffAttribute m_DebuffCondition = json.Number<AbilityEffectBuffAttribute>("condition_debuff");
    public readonly UnitRace[] m_ConditionRaces =
        json.Has("condition_race") ? json.List("condition_race", static element => (UnitRace)element.AsInt()) : [];
    public readonly AbilityConditionState[] m_ConditionStates =
        json.Has("condition_state") ? json.List("condition_state", static element => (AbilityConditionState)element.AsInt()) : [];
    public readonly AbilityFloats m_ConditionValue = json.Floats("condition_value");
}
