namespace Tyrmoria.Balance;

/// <summary>A hero's own numbers, from which abilities reckon what they do.</summary>
public interface IAbilityOwner
{
    int Level { get; }
    float GetCalculatedAttribute(AttributeType attribute);
    float CalculateAttackDamage();
}
