using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Has the numbers of this moment, with everything that strengthens and weakens the unit.</summary>
sealed class Fighter(UnitEntity unit) : IAbilityOwner
{
    public int Level => unit.unitInfo.Level;
    public float GetCalculatedAttribute(AttributeType attribute) => unit.GetAttributeValue(attribute);
    public float CalculateAttackDamage() => unit.attackDamage.Value;
}
