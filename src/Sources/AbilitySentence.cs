using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// An ability as designers write it: "every 10s → farthest enemy: Damage 0.8; farthest enemy: Pull to toughest ally".
/// Without the part before the arrow it is an ultimate, cast when the mana is full.
/// </summary>
sealed class AbilitySentence
{
    public required JsonObject Activation { get; init; }
    public double? Cooldown { get; init; }
    public required List<AbilityEffect> Effects { get; init; }

    public bool IsUltimate { get; init; }

    /// <summary>The owner casts the ability himself, with an animation, and not in reaction to an event.</summary>
    public bool IsCast { get; init; }

    public bool IsAura { get; init; }

    /// <summary>An ability that summons helpers can be used at once. All others have to wait for their cooldown first.</summary>
    public bool StartsOnCooldown => IsCast && !IsUltimate && !Effects.Any(effect => effect.Summons);

    public static AbilitySentence Read(string sentence)
    {
        if (sentence.Split('→') is not [string when, string what]) throw new FormatException("one arrow '→' is needed");
        AbilityMoment moment = AbilityMoment.Read(when.Trim());
        return new AbilitySentence
        {
            Activation = moment.Activation,
            Cooldown = moment.Cooldown,
            IsUltimate = when.Trim().Length == 0,
            IsCast = moment.IsCast,
            IsAura = moment.IsAura,
            Effects = [.. what.Split(';').Select(effect => AbilityEffect.Read(effect.Trim(), moment.IsAura))]
        };
    }
}
