namespace Tyrmoria.Battle;

/// <summary>How much an impact does: a share of an attribute of its caster or of the unit itself.</summary>
public static class ImpactLogic
{
    public static float CalculateAttributeValue(
        Contexts contexts, UnitEntity unit, AttributeSource attributeSource, AttributeType attributeType, AbilityEntity ability, float targetValue) =>
        unit.isActive && GetAttributeSource(contexts, attributeSource, unit, ability) is { isKilled: false } source
            ? targetValue * source.GetAttributeValue(attributeType)
            : 0;

    public static UnitEntity? GetAttributeSource(Contexts contexts, AttributeSource type, UnitEntity unit, AbilityEntity ability) =>
        type == AttributeSource.Object ? unit : contexts.unit.GetEntityWithId(ability.owner.UnitId);

    /// <summary>Applies the factor of an effect that shares its strength among more units than its maximum.</summary>
    public static float Scale(AbilityImpactEntity impact, float value) => impact.hasScalableFactor ? value * impact.scalableFactor.Value : value;
}
