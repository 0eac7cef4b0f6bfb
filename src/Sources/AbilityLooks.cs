using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Tyrmoria.Sources;

/// <summary>
/// What abilities look and sound like. The picture of an ability says which element it is made of; with what the ability does,
/// that decides everything else.
/// </summary>
sealed partial class AbilityLooks
{
    const string Pictures = "art/parts/made/abilities.part";

    static readonly HashSet<AbilityImpactType> s_Harm =
    [
        AbilityImpactType.Damage, AbilityImpactType.Dot, AbilityImpactType.Debuff, AbilityImpactType.Stun, AbilityImpactType.Silence,
        AbilityImpactType.Fear, AbilityImpactType.Taunt, AbilityImpactType.Sleep
    ];

    static readonly HashSet<AbilityImpactType> s_States = [AbilityImpactType.Stun, AbilityImpactType.Silence, AbilityImpactType.Fear, AbilityImpactType.Taunt, AbilityImpactType.Sleep];

    static readonly HashSet<AbilityImpactType> s_Protection =
    [
        AbilityImpactType.Hot, AbilityImpactType.Buff, AbilityImpactType.Invulnerability, AbilityImpactType.CounterAttack, AbilityImpactType.Shield,
        AbilityImpactType.RedirectDamage, AbilityImpactType.Block, AbilityImpactType.Vampirism
    ];

    /// <summary>Help looks and sounds the same whoever gives it: an element's burst would be taken for a blow.</summary>
    static readonly Dictionary<AbilityImpactType, string> s_Help = new()
    {
        [AbilityImpactType.Heal] = "heal", [AbilityImpactType.Summon] = "summon", [AbilityImpactType.Resurrect] = "summon"
    };

    readonly Dictionary<string, string> m_Elements = Picture().Matches(ContentFolder.ReadText(Pictures) ?? "")
        .GroupBy(static line => line.Groups[1].Value, static line => line.Groups[2].Value)
        .ToDictionary(static picture => picture.Key, static picture => picture.Count() == 1 ? picture.First() : throw new BalanceSourceException(Pictures, $"'a_{picture.Key}' is there twice"));

    public void Dress(JsonObject ability, bool isCast, bool isAura)
    {
        // An aura is renewed all the time: a light on everybody, for the whole battle, would say nothing.
        if (isAura || !m_Elements.TryGetValue((string)ability["id"]!, out string? element)) return;

        bool strikesGround = false;
        foreach (JsonNode? effect in ability["effects"]!.AsArray())
        {
            AbilityEffectShapeType shape = (AbilityEffectShapeType)(int)effect!["shape"]!;
            bool isArea = shape is AbilityEffectShapeType.Circle or AbilityEffectShapeType.Cone or AbilityEffectShapeType.Rect;
            bool isOnCaster = shape == AbilityEffectShapeType.Point && (int?)effect["target"]!["condition"] == (int)AbilityEffectSubjectConditionType.Self;
            bool isLit = false, isHelp = false;
            foreach (JsonNode? impact in effect["impacts"]!.AsArray())
            {
                AbilityImpactType type = (AbilityImpactType)(int)impact!["type"]!;
                strikesGround |= isArea && s_Harm.Contains(type);
                // Whoever can't act shows why: a picture that is called like the state.
                if (s_States.Contains(type)) impact["object_vfx"] = type.ToString().ToLowerInvariant();
                if (s_Help.TryGetValue(type, out string? help))
                {
                    impact["object_vfx"] = help;
                    isHelp = true;
                }
                // What piles up on its caster grows there with every time.
                if (isOnCaster && (double?)impact["stacks"]?[0] > 1) impact["unit_vfx"] = 1;
                if (type == AbilityImpactType.Shield) effect["impact_vfx"] = "shield";
                if (isLit || impact.AsObject().Has("object_vfx") || !s_Protection.Contains(type)) continue;
                impact["object_vfx"] = $"{element}_aura";
                isLit = true;
            }
            if (!isLit && !isHelp) effect["impact_vfx"] = $"{element}_hit";
        }
        string id = (string)ability["id"]!;
        if (ContentFolder.Exists($"art/effects/{id}.json")) ability["vfx"] = id;
        else if (isCast && strikesGround) ability["vfx"] = $"{element}_ground";
        if (!isCast) return;
        if (EffectSource.Sound(element, "cast") is { } sound) ability["sound_id"] = sound;
    }

    [GeneratedRegex(@"^sign a_(\w+) round (\w+)", RegexOptions.Multiline)] private static partial Regex Picture();
}
