using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Gives the texts of abilities the unit's present attributes, including everything that strengthens or weakens it.</summary>
sealed class Fighter(UnitEntity unit) : IAbilityOwner
{
    public int Level => unit.unitInfo.Level;
    public float GetCalculatedAttribute(AttributeType attribute) => unit.GetAttributeValue(attribute);
    public float CalculateAttackDamage() => unit.attackDamage.Value;
}
