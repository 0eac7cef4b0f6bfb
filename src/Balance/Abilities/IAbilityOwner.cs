namespace Tyrmoria.Balance;

/// <summary>The attributes of a unit, from which the values of its abilities are calculated.</summary>
public interface IAbilityOwner
{
    int Level { get; }
    float GetCalculatedAttribute(AttributeType attribute);
    float CalculateAttackDamage();
}
