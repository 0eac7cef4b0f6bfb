using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every ability is triggered at some time, and has only effects that a battle knows.</summary>
sealed class AbilitiesCanHappen : ICheck
{
    /// <summary>The time between the end of an ultimate's cooldown and the moment in which it works.</summary>
    const float CastSeconds = 1;

    public IEnumerable<string> Run(JsonElement balance)
    {
        foreach (AbilityData ability in AbilitiesDataStorage.Instance.Records)
        {
            if (ability.Activation is null) yield return $"abilities of '{ability.Id}': no battle knows when it happens";
            if (Array.Exists(ability.Effects, static effect => effect.m_Shape.m_Type == AbilityEffectShapeType.Chain))
                yield return $"abilities of '{ability.Id}': no battle knows the shape of a chain";
            if (Gives(ability, ability.Id, [])) yield return $"abilities of '{ability.Id}': it gives itself";
            if (OutlastsItsPause(ability)) yield return $"abilities of '{ability.Id}': it lasts until after its next use, and that does nothing then";
        }
        foreach ((string? id, JsonElement effect) in BalanceTree.Walk(balance, "abilities/effects"))
            if (AbilitiesDataStorage.Instance.GetById(id) is { } ability && effect.GetProperty("impacts").GetArrayLength() == 0)
                yield return $"abilities of '{id}': an effect without an impact";
        foreach ((string? id, JsonElement type) in BalanceTree.Walk(balance, "abilities/effects/impacts/type"))
            if (!Enum.IsDefined((AbilityImpactType)type.GetInt32())) yield return $"abilities of '{id}': there is no impact {type}";
    }

    /// <summary>
    /// An effect that doesn't stack is ignored while the same effect still works, so nobody would press the portrait for it. An effect that lasts longer with
    /// each level is allowed, and its text says so.
    /// </summary>
    static bool OutlastsItsPause(AbilityData ability) => ability.IsUltimate() && ability.Effects.SelectMany(static effect => effect.m_Impacts)
        .OfType<AbilityStackedImpactData>().Any(impact => impact.MaxStacks(1) == 1 && impact.m_Duration.m_Data.Length == 1
            && impact.Duration(1) > ability.Cooldown.Value(1) + CastSeconds);

    static bool Gives(AbilityData ability, string wanted, HashSet<string> seen) => ability.Effects
        .SelectMany(static effect => effect.m_Impacts).OfType<AbilityImpactGiveAbilityData>()
        .Select(static gift => AbilitiesDataStorage.Instance.GetById(gift.m_AbilityId)).OfType<AbilityData>()
        .Any(given => given.Id == wanted || seen.Add(given.Id) && Gives(given, wanted, seen));
}
