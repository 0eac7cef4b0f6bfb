/*
 * Describes a preference for targets by class and by attributes. Init reads both and reports
 * whether the record prefers anything at all.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Which enemies a unit prefers to attack.</summary>
public sealed class AttackModifierData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public AttackModifierClass Class { get; private set; }
    public AttackModifierAttributes Attributes { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Class = json.Name("class", AttackModifierClass.Any);
        Attributes = json.Name("attributes", AttackModifierAttributes.Any);
        return Class != AttackModifierClass.Any || Attributes != AttackModifierAttributes.Any;
    }

    /// <summary>
    /// The cast needs Warrior to Archer to have the same numbers in AttackModifierClass and
    /// BattleRole, so change both enums together. A class outside that range gives Unknown.
    /// </summary>
    public BattleRole GetClassRole() =>
        Class is >= AttackModifierClass.Warrior and <= AttackModifierClass.Archer ? (BattleRole)Class : BattleRole.Unknown;
}

public sealed class AttackModifiersStorage() : BaseDataStorage<AttackModifierData, AttackModifiersStorage>("attack_modifiers");
