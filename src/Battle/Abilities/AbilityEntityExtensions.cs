namespace Tyrmoria.Battle;

public static class AbilityEntityExtensions
{
    /// <summary>How the ability is activated. Abilities whose record has no activation are never created.</summary>
    public static AbilityActivationType ActivationType(this AbilityEntity ability) => ability.abilityInfo.Data.Activation!.ActivationType();
}
