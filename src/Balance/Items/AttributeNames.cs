/*
 * Translates attribute types to message names and back, with the second dictionary inverted from
 * the first.
 */
namespace Tyrmoria.Balance;

/// <summary>The names of attributes in the messages between client and server.</summary>
public static class AttributeNames
{
    static readonly Dictionary<string, AttributeType> s_Types = new()
    {
        ["hp"] = AttributeType.Hp, ["atk"] = AttributeType.Atk, ["def"] = AttributeType.Def, ["acc"] = AttributeType.Acc,
        ["fort"] = AttributeType.Fort, ["crit"] = AttributeType.CritChance, ["xcrit"] = AttributeType.CritMult,
        ["as"] = AttributeType.As, ["ms"] = AttributeType.Ms,
    };

    /// <summary>
    /// Must stay below s_Types, since static fields are initialized in textual order. Two names for
    /// one type would throw here.
    /// </summary>
    static readonly Dictionary<AttributeType, string> s_Names = s_Types.ToDictionary(static pair => pair.Value, static pair => pair.Key);

    /// <summary>
    /// Case matters; an unknown name gives null, whereas Of throws for a type without a name.
    /// </summary>
    public static AttributeType? Parse(string? name) => name is not null && s_Types.TryGetValue(name, out AttributeType type) ? type : null;
    public static string Of(AttributeType type) => s_Names[type];
}
