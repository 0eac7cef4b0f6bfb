/*
 * Walks from an ability to one of its numbers, one word at a time, and returns it as coloured
 * text. Resolve takes the next word; a word such as "effect1" moves the current position and calls
 * Resolve again, while a word such as "cooldown" ends the walk with a number. The position lives
 * in the mutable fields, so an instance serves for one walk only. Null at any step passes up to
 * AbilityTextParser, which then keeps the placeholder.
 */
using System.Globalization;

namespace Tyrmoria.Balance;

/// <summary>One placeholder in an ability's text: words joined by dots that lead from the ability to one of its numbers.</summary>
sealed class AbilityTextPlace(string place, AbilityInfo ability, IAbilityOwner? unit, bool showDiff, bool isPercent)
{
    /// <summary>
    /// Resolve casts an index in this array back to ParserWords, so the members before max must be
    /// numbered from 0 without gaps.
    /// </summary>
    static readonly string[] s_Names = Enum.GetNames<ParserWords>()[..(int)ParserWords.max];

    /// <summary>
    /// Splits at spaces as well as dots. Two separators in a row give an empty word, which matches
    /// no name and ends the walk with null.
    /// </summary>
    readonly string[] m_Words = place.Split('.', ' ');
    readonly AbilityTextNumbers m_Numbers = new(showDiff, isPercent);
    int m_Next;

    AbilityData m_Ability = ability.m_Data;
    int m_Level = ability.m_Level;
    AbilityEffectData? m_Effect;
    AbilityImpactData? m_Impact;
    AbilityEffectSubjectData? m_Subject;

    /// <summary>Null if one of the words can't be resolved.</summary>
    public string? Resolve()
    {
        // The words ran out before a number was reached, as in "{effect1}".
        if (m_Next == m_Words.Length) return null;
        string word = m_Words[m_Next++];
        // A name only has to occur within the word, which lets "effect1" match "effect". If
        // several names occur, the first in enum order wins. No match gives -1 and so null. Words
        // left over after a number are ignored.
        return (ParserWords)Array.FindIndex(s_Names, word.Contains) switch
        {
            ParserWords.cooldown => Number(m_Ability.Cooldown),
            ParserWords.effect => EnterEffect(word),
            ParserWords.impact => EnterImpact(word),
            ParserWords.value => Value(),
            ParserWords.stacks => m_Impact is AbilityStackedImpactData stacked ? m_Numbers.Stacks(stacked.MaxStacks, m_Level) : null,
            ParserWords.duration => Duration(),
            ParserWords.base_level => BaseLevel(),
            ParserWords.unit => m_Impact is AbilityImpactSummonData { m_UnitId: { } id } && UnitsDataStorage.Instance.GetById(id)?.Name is { } name
                ? Localization.Get(name) : null,
            ParserWords.ability => EnterAbility(),
            ParserWords.chance => m_Impact is AbilityImpactFearData fear ? Number(fear.m_Chance) : Chance(),
            ParserWords.radius => Number(m_Effect?.m_Shape.m_Radius),
            ParserWords.width => Number(m_Effect?.m_Shape.m_Width),
            ParserWords.height => Number(m_Effect?.m_Shape.m_Height),
            ParserWords.angle => Number(m_Effect?.m_Shape.m_Angle),
            ParserWords.max_objects => Number(m_Effect?.m_MaxObjects),
            ParserWords.activation => Activation(),
            ParserWords.target => EnterTarget(),
            ParserWords.condition_val => Number(m_Subject?.m_ConditionValue),
            _ => null,
        };
    }

    /// <summary>
    /// Passes the function and not its result, so that the previous level can be read too. Null
    /// arrives here when the path has not entered an effect or subject.
    /// </summary>
    string? Number(AbilityFloats? values) => values is null ? null : m_Numbers.Plain(values.Value, m_Level);
    string? Number(AbilityIntegers? values) => values is null ? null : m_Numbers.Plain(level => values.Value(level), m_Level);

    string? EnterEffect(string word)
    {
        // Counted is stricter than the match in Resolve: the word must start with the name and go
        // on with digits only, from 1 to the length of the list.
        m_Effect = Counted(word, nameof(ParserWords.effect), m_Ability.Effects);
        return m_Effect is null ? null : Resolve();
    }

    string? EnterImpact(string word)
    {
        // Counts within m_Impacts, from which impacts of unknown type were dropped, so "impact2"
        // need not be the second one in the record.
        m_Impact = m_Effect is null ? null : Counted(word, nameof(ParserWords.impact), m_Effect.m_Impacts);
        return m_Impact is null ? null : Resolve();
    }

    /// <summary>"effect2" is the second one.</summary>
    static T? Counted<T>(string word, string name, IReadOnlyList<T> list) where T : class =>
        word.StartsWith(name, StringComparison.Ordinal)
            && int.TryParse(word.AsSpan(name.Length), NumberStyles.None, CultureInfo.InvariantCulture, out int number)
            && number >= 1 && number <= list.Count ? list[number - 1] : null;

    string? EnterAbility()
    {
        // The walk goes on in the lent ability at the level that the giving impact sets for it:
        // levels [1, 3] at ability level 2 lead to level 3, and a change is then measured against
        // the lent ability's level 2.
        if (m_Impact is not AbilityImpactGiveAbilityData given || AbilitiesDataStorage.Instance.GetById(given.m_AbilityId) is not { } data) return null;
        (m_Ability, m_Level) = (data, given.m_Level.Value(m_Level));
        (m_Effect, m_Impact, m_Subject) = (null, null, null);
        return Resolve();
    }

    string? EnterTarget()
    {
        // Only "condition_val" reads the subject, and it is the effect's m_Target, not its
        // m_Object.
        m_Subject = m_Effect?.m_Target;
        return m_Subject is null ? null : Resolve();
    }

    string? Value() => m_Impact switch
    {
        null => m_Ability.Activation is AbilityActivationPercentHpData hp ? Number(hp.m_HpPercent) : null,
        AbilityAmountImpactData or AbilityImpactVampirismData or { Kind.Ticks: true } => m_Numbers.ThreeDigits(ImpactValue, m_Level),
        _ => m_Numbers.Whole(ImpactValue, m_Level),
    };

    /// <summary>
    /// Runs for this level and the one before, with the unit's attribute the same in both. Shares
    /// of 1.2 and 1.5 with an attribute of 200 give 240 and 300, a change of 60. In percent the
    /// factor is 1, so the share itself is shown as 150%.
    /// </summary>
    float ImpactValue(int level) => m_Impact switch
    {
        AbilityAmountImpactData once => once.m_Value.Value(level) * OfCaster(once.m_AttributeSource, once.m_Attribute),
        AbilityImpactAttributeData change => change.m_Value.Value(level),
        AbilityStackedImpactData lasting => lasting.m_Value.Value(level) * OfCaster(lasting.m_AttributeSource, lasting.m_Attribute),
        AbilityImpactSummonData summon => summon.m_LevelSource == AbilitySummonLevel.Ability ? level : unit?.Level ?? 1,
        AbilityImpactVampirismData vampirism => vampirism.m_Value.Value(level) * (isPercent ? 1 : unit?.CalculateAttackDamage() ?? 1),
        _ => m_Impact?.Strength?.Value(level) ?? 0,
    };

    /// <summary>The caster's attribute as a factor; 1 if the text shows the value in percent.</summary>
    float OfCaster(AttributeSource source, AttributeType attribute) =>
        !isPercent && unit is not null && source == AttributeSource.Caster ? unit.GetCalculatedAttribute(attribute) : 1;

    /// <summary>
    /// Rounding happens at each level before the comparison, so a ticking impact that grows from
    /// 2.2 to 2.5 seconds reads 3 at both and shows no change.
    /// </summary>
    string? Duration() => m_Impact switch
    {
        // The impact ticks once in each second that begins, so the duration is rounded up to the number of ticks.
        IImpactOverTimeData ticking when m_Impact.Kind.Ticks => m_Numbers.Duration(level => MathF.Ceiling(ticking.Duration(level)), m_Level),
        IImpactOverTimeData lasting => m_Numbers.Duration(lasting.Duration, m_Level),
        AbilityImpactSummonData summon => m_Numbers.Duration(summon.m_Lifetime.Value, m_Level),
        AbilityImpactGiveAbilityData given => m_Numbers.Duration(given.m_Duration.Value, m_Level),
        _ => null,
    };

    /// <summary>
    /// The caster's level doesn't depend on the ability's level, so it is never marked as grown;
    /// without a unit it reads 1.
    /// </summary>
    string? BaseLevel() => m_Impact switch
    {
        AbilityImpactGiveAbilityData given => Number(given.m_Level),
        AbilityImpactSummonData { m_LevelSource: AbilitySummonLevel.Ability } => m_Numbers.Level(m_Level),
        AbilityImpactSummonData { m_LevelSource: AbilitySummonLevel.Caster } => AbilityTextNumbers.Level(unit?.Level ?? 1, hasGrown: false),
        _ => null,
    };

    string? Chance() => Number((m_Ability.Activation as AbilityActivationChanceData)?.m_Chance);

    /// <summary>
    /// Passive, interval and missing activations also end in Chance, where the cast fails and gives
    /// null.
    /// </summary>
    string? Activation() => m_Ability.Activation switch
    {
        AbilityActivationPercentHpData data => Number(data.m_HpPercent),
        AbilityActivationAttacksData data => Number(data.m_AttacksAmount),
        _ => Chance(),
    };
}
