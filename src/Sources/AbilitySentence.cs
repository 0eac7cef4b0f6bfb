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

    /// <summary>It is cast by its owner's own decision, with a motion, and not in answer to an event.</summary>
    public bool IsCast { get; init; }

    public bool IsAura { get; init; }

    /// <summary>Who calls helpers may do so at once; everybody else has to wait for the first time.</summary>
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
