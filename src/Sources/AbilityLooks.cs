using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Tyrmoria.Sources;

/// <summary>
/// What abilities look and sound like. The picture of an ability names its element. The element and what the ability does decide everything else.
/// </summary>
sealed partial class AbilityLooks
{
    const string Pictures = "art/parts/made/abilities.part";

    readonly Dictionary<string, string> m_Elements = Picture().Matches(ContentFolder.ReadText(Pictures) ?? "")
        .GroupBy(static line => line.Groups[1].Value, static line => line.Groups[2].Value)
        .ToDictionary(static picture => picture.Key,
            static picture => picture.Count() == 1 ? picture.First() : throw new BalanceSourceException(Pictures, $"'a_{picture.Key}' is there twice"));

    public void Dress(JsonObject ability, bool isCast, bool isAura)
    {
        // An aura is renewed all the time: a light on every unit, for the whole battle, would say nothing.
        if (isAura || !m_Elements.TryGetValue((string)ability["id"]!, out string? element)) return;

        string id = (string)ability["id"]!;
        bool strikesGround = false;
        foreach (JsonNode? effect in ability["effects"]!.AsArray())
        {
            AbilityEffectShapeType shape = (AbilityEffectShapeType)(int)effect!["shape"]!;
            bool isArea = shape is AbilityEffectShapeType.Circle or AbilityEffectShapeType.Cone or AbilityEffectShapeType.Rect;
            bool isOnCaster = shape == AbilityEffectShapeType.Point && (int?)effect["target"]!["condition"] == (int)AbilityEffectSubjectConditionType.Self;
            bool isLit = false, isHelp = false;
            foreach (JsonNode? impact in effect["impacts"]!.AsArray())
            {
                ImpactKind kind = ImpactKinds.All[(int)impact!["type"]!];
                strikesGround |= isArea && kind.Nature == ImpactNature.Bad;
                isHelp |= kind.Look is ImpactLook.Heal or ImpactLook.Summon;
                if (EffectOf(kind) is { } own) impact["object_vfx"] = own;
                // An impact that stacks on its caster also has an effect there, which grows with each stack.
                if (isOnCaster && (double?)impact["stacks"]?[0] > 1) impact["unit_vfx"] = 1;
                if (kind.Look == ImpactLook.Shield) effect["impact_vfx"] = "shield";
                if (isLit || kind.Look is not (ImpactLook.Aura or ImpactLook.Shield)) continue;
                impact["object_vfx"] = Own("aura");
                isLit = true;
            }
            if (!isLit && !isHelp) effect["impact_vfx"] = Own("hit");
        }
        if (ContentFolder.Exists($"art/effects/{id}.json")) ability["vfx"] = id;
        else if (isCast && strikesGround) ability["vfx"] = $"{element}_ground";
        if (!isCast) return;
        if (EffectSource.Sound(element, "cast") is { } sound) ability["sound_id"] = sound;

        // An ability's own effect is used if there is one, otherwise that of its element.
        string Own(string kind) => ContentFolder.Exists($"art/effects/{id}_{kind}.json") ? $"{id}_{kind}" : $"{element}_{kind}";
    }

    /// <summary>Impacts that have the same effect for all elements.</summary>
    static string? EffectOf(ImpactKind kind) => kind.Look switch
    {
        ImpactLook.State => kind.Type.ToString().ToLowerInvariant(),
        ImpactLook.Heal => "heal",
        ImpactLook.Summon => "summon",
        _ => null
    };

    [GeneratedRegex(@"^sign a_(\w+) round (\w+)", RegexOptions.Multiline)] private static partial Regex Picture();
}
