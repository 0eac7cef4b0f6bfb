/*
 * Finds out by small fights whether an impact helps or harms, then checks that wards and cleanses
 * treat it accordingly. The theory compares two runs of Fight to call an impact good or bad, and
 * expects KeptOffWith and CleansedWith to name the same side. The last test lines up one hero for
 * each kind of impact, gives each a different immunity or cleanse, and expects just the matching
 * hero to come out free. Fight, Reaches and Stays each build an arena of their own, so no probe
 * sees what another left behind.
 */
namespace Tyrmoria.Battle.Tests;

/// <summary>What can be kept off a unit and taken away from it. Whether an impact is good or bad is seen in a fight here, not read from its record.</summary>
public sealed class WardTests
{
    /// <summary>They help or harm by whom and what they bring.</summary>
    static readonly AbilityImpactType[] s_Neither =
        [AbilityImpactType.Summon, AbilityImpactType.Resurrect, AbilityImpactType.GiveAbility, AbilityImpactType.Charge, AbilityImpactType.Cleanse];

    /// <summary>
    /// Takes the first sentence of each impact type, so the theory runs once for each type outside
    /// s_Neither.
    /// </summary>
    public static TheoryData<string> OneOfEach() => [.. EveryImpact.Sentences.DistinctBy(static sentence => EveryImpact.Read(sentence).ImpactType)
        .Where(static sentence => !s_Neither.Contains(EveryImpact.Read(sentence).ImpactType))];

    /// <summary>
    /// A type without a sentence would drop out of the theory unnoticed; here it is named in the
    /// failure.
    /// </summary>
    [Fact]
    public void EveryImpact_has_a_sentence_for_each() =>
        Assert.Equal([], Enum.GetValues<AbilityImpactType>().Except(EveryImpact.Sentences.Select(static sentence => EveryImpact.Read(sentence).ImpactType)));

    [Theory, MemberData(nameof(OneOfEach))]
    public void Who_fares_worse_for_an_impact_can_be_spared_it_and_who_fares_better_robbed_of_it(string impact)
    {
        // An impact that does nothing goes through the same steps as the zero mark. If the fight
        // comes to 580 with the impact and 600 without it, the change is -20 and the impact counts
        // as bad.
        float change = Fight(impact) - Fight("Damage 0");
        Assert.True(change != 0, "The fight is the same with it. Let it need what the impact changes, or count it to those that are neither good nor bad");
        string nature = change < 0 ? "bad" : "good";

        // No immunity keeps off another one.
        bool isImmunity = EveryImpact.Read(impact).ImpactType == AbilityImpactType.Invulnerability;
        // The equal first halves of the two tuples only label the failure message; the second
        // halves are compared.
        Assert.Equal(("kept off with all that is", isImmunity ? "" : nature), ("kept off with all that is", KeptOffWith(impact)));
        // Without a cleanse, Stays tells whether the impact lasts at all. One that acts at once
        // leaves nothing to take away, so it is not tried.
        if (Stays(impact, null)) Assert.Equal(("cleansed with all that is", nature), ("cleansed with all that is", CleansedWith(impact)));
    }

    /// <summary>How much better a fight goes for the hero whom the impact befalls in the middle of a cast.</summary>
    static float Fight(string impact)
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(-2, 0, ArenaRecords.Fighter), foe = arena.Enemy(2, 0, ArenaRecords.Archer), witch = arena.Enemy(6, 3);
        arena.Give(hero, "every 9s → foe: Damage 3");
        // Healing can show in the result only while the hero is below his full health.
        hero.ReplaceHealth(600);
        arena.Fight();
        arena.Run(0.25f);
        // The enemies are those of the witch, so the impact falls on the hero. The quarter of a
        // second before it lets his cast begin, which gives impacts that disturb a cast something
        // to change.
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        arena.Run(3);
        // Both sides' health counts, so blows the hero fails to strike show as well as those he
        // suffers. Mana weighs a thousandth, enough to tell apart fights with equal health: 590 -
        // 540 with 20 mana gives 50.02.
        return hero.health.Value - foe.health.Value + hero.mana.Value / 1000f;
    }

    /// <summary>
    /// Names the ward that stops the impact. If both did, the answer would be "badgood", and if
    /// neither, an empty string, so the comparison in the theory also catches a ward that keeps off
    /// too much.
    /// </summary>
    static string KeptOffWith(string impact) =>
        (Reaches(impact, AbilityInvulnerabilityType.AllNegative) ? "" : "bad") + (Reaches(impact, AbilityInvulnerabilityType.AllPositive) ? "" : "good");

    static string CleansedWith(string impact) => (Stays(impact, "bad") ? "" : "bad") + (Stays(impact, "good") ? "" : "good");

    /// <summary>
    /// True if the impact changes anything in the hero's State despite the ward.
    /// </summary>
    static bool Reaches(string impact, AbilityInvulnerabilityType ward)
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(), witch = arena.Enemy();
        hero.ReplaceHealth(600);
        UnitLogic.AddInvulnerability(arena.Contexts, hero, ward);
        // Taken after the ward is added, so that nothing the ward itself leaves on the hero counts
        // as the impact.
        string before = State(hero);
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        return State(hero) != before;
    }

    /// <summary>
    /// True if the hero is still under something at the end. With null for the cleanse, it tells
    /// whether the impact lasts by itself.
    /// </summary>
    static bool Stays(string impact, string? cleansed)
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(), witch = arena.Enemy();
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        if (cleansed is not null) arena.Apply(arena.Give(hero, $"taken 99 → self: Cleanse {cleansed}"));
        return IsUnder(hero);
    }

    /// <summary>The words for what somebody can be immune to, and those that last, which he can also be cleansed of.</summary>
    static readonly (string Name, string Impact)[] s_AtOnce = [("damage", "Damage 1"), ("heal", "Heal 1")], s_Lasting =
    [
        ("burning", "Thorns 0.3 x4"), ("regen", "Regen 0.3 x4"), ("weakened", "-20% attack 9s"), ("strengthened", "+20% attack 9s"), ("stun", "Stun 9s"),
        ("silence", "Silence 9s"), ("fear", "Fear 9s"), ("sleep", "Sleep 9s"), ("taunt", "Taunt 9s"), ("block", "Block 9s"), ("dodge", "Dodge 9s"),
        ("shield", "Shield 20%"), ("guard", "Guard 50% 9s"), ("drain", "Drain 40% 9s"), ("counter", "Counter 1 9s")
    ];

    /// <summary>One hero for each thing that there is; then the same befalls all of them.</summary>
    [Fact]
    public void Being_immune_to_one_thing_or_cleansed_of_it_changes_no_other()
    {
        (string Name, string Impact)[] all = [.. s_AtOnce, .. s_Lasting];
        // The index ties everything together: hero i is immune to the thing named in all[i].
        foreach ((string name, string impact) in all)
        {
            using Arena arena = new();
            UnitEntity witch = arena.Enemy();
            UnitEntity[] heroes = [.. all.Select(_ => arena.Player())];
            foreach (UnitEntity hero in heroes) hero.ReplaceHealth(600);
            for (int i = 0; i < all.Length; i++) arena.Apply(arena.Give(heroes[i], $"taken 99 → self: Immune {all[i].Name} 9s"));
            string[] before = [.. heroes.Select(State)];
            arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
            // Exactly one hero may be unchanged. For "stun" an empty list means that the immunity
            // failed, and a second name that another immunity kept off stun too. Each impact must
            // therefore alter the State of an unprotected hero.
            Assert.Equal([name], all.Where((_, i) => State(heroes[i]) == before[i]).Select(static other => other.Name));
        }
        // Damage and healing are left out here, since they leave nothing on a unit that could be
        // cleansed.
        foreach ((string name, string impact) in s_Lasting)
        {
            using Arena arena = new();
            UnitEntity witch = arena.Enemy();
            UnitEntity[] heroes = [.. s_Lasting.Select(_ => arena.Player())];
            arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
            // The cleanse comes after the impact, as it can only remove what is already there.
            for (int i = 0; i < heroes.Length; i++) arena.Apply(arena.Give(heroes[i], $"taken 99 → self: Cleanse {s_Lasting[i].Name}"));
            Assert.Equal([name], s_Lasting.Where((_, i) => !IsUnder(heroes[i])).Select(static other => other.Name));
        }
    }

    /// <summary>
    /// A shield is kept apart from the impacts over time, so both have to be asked.
    /// </summary>
    static bool IsUnder(UnitEntity unit) => unit.hasShield || unit.hasImpactsOverTime;

    /// <summary>
    /// Health shows what acts at once, the shield and the keys what lasts. Only keys are written,
    /// so a change within an entry that is already there does not show.
    /// </summary>
    static string State(UnitEntity unit) =>
        $"{unit.health.Value} {unit.hasShield} {(unit.hasImpactsOverTime ? string.Join(' ', unit.impactsOverTime.Collection.Keys) : "")}";
}
