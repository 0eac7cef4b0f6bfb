namespace Tyrmoria.Battle.Tests;

/// <summary>What can be kept off and taken away. Whether an impact is good or bad is seen in a fight here, not read from its record.</summary>
public sealed class WardTests
{
    /// <summary>They help or harm by whom and what they bring.</summary>
    static readonly AbilityImpactType[] s_Neither =
        [AbilityImpactType.Summon, AbilityImpactType.Resurrect, AbilityImpactType.GiveAbility, AbilityImpactType.Charge, AbilityImpactType.Cleanse];

    static readonly string[] s_Names =
    [
        "damage", "heal", "burning", "regen", "weakened", "strengthened", "stun", "silence", "fear", "sleep", "taunt", "block", "dodge", "shield", "guard", "drain",
        "counter"
    ];

    public static TheoryData<string> OneOfEach() => [.. Enum.GetValues<AbilityImpactType>().Except(s_Neither)
        .Select(static type => EveryImpact.Sentences.FirstOrDefault(sentence => EveryImpact.Read(sentence).ImpactType == type) ?? $"nobody tries {type}: write it into EveryImpact")];

    [Theory, MemberData(nameof(OneOfEach))]
    public void Who_fares_worse_for_an_impact_can_be_spared_it_and_who_fares_better_robbed_of_it(string impact)
    {
        float change = Fight(impact) - Fight("Damage 0");
        Assert.NotEqual(0, change);
        bool isBad = change < 0;

        Assert.Equal(isBad, !Reaches(impact, AbilityInvulnerabilityType.AllNegative));
        // Whoever is immune to all that is good can still be made immune to more.
        bool isImmunity = EveryImpact.Read(impact).ImpactType == AbilityImpactType.Invulnerability;
        Assert.Equal(!isBad && !isImmunity, !Reaches(impact, AbilityInvulnerabilityType.AllPositive));

        if (!Stays(impact, null)) return;
        Assert.Equal(isBad, !Stays(impact, "bad"));
        Assert.Equal(!isBad, !Stays(impact, "good"));
    }

    /// <summary>One hero for each thing that somebody can be immune to or cleansed of; then the same befalls all of them.</summary>
    [Theory]
    [InlineData("damage", "Damage 1"), InlineData("heal", "Heal 1"), InlineData("burning", "Thorns 0.3 x4"), InlineData("regen", "Regen 0.3 x4")]
    [InlineData("weakened", "-20% attack 9s"), InlineData("strengthened", "+20% attack 9s"), InlineData("stun", "Stun 9s"), InlineData("silence", "Silence 9s")]
    [InlineData("fear", "Fear 9s"), InlineData("sleep", "Sleep 9s"), InlineData("taunt", "Taunt 9s"), InlineData("block", "Block 9s"), InlineData("dodge", "Dodge 9s")]
    [InlineData("shield", "Shield 20%"), InlineData("guard", "Guard 50% 9s"), InlineData("drain", "Drain 40% 9s"), InlineData("counter", "Counter 1 9s")]
    public void Being_immune_to_one_thing_or_cleansed_of_it_changes_no_other(string name, string impact)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Enemy();
        UnitEntity[] immune = [.. s_Names.Select(_ => arena.Player())];
        for (int i = 0; i < immune.Length; i++) arena.Apply(arena.Give(immune[i], $"taken 99 → self: Immune {s_Names[i]} 9s"));
        foreach (UnitEntity hero in immune) hero.ReplaceHealth(600);
        string[] before = [.. immune.Select(State)];
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        Assert.Equal([name], s_Names.Where((_, i) => State(immune[i]) == before[i]));

        if (name is "damage" or "heal") return;
        foreach (UnitEntity hero in immune) hero.Destroy();
        string[] cleansable = [.. s_Names.Except(["damage", "heal"])];
        UnitEntity[] cleansed = [.. cleansable.Select(_ => arena.Player())];
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        for (int i = 0; i < cleansed.Length; i++) arena.Apply(arena.Give(cleansed[i], $"taken 99 → self: Cleanse {cleansable[i]}"));
        Assert.Equal([name], cleansable.Where((_, i) => !IsUnder(cleansed[i])));
    }

    /// <summary>How much better a second of a fight goes for the hero whom the impact befalls in the middle of a cast.</summary>
    static float Fight(string impact)
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(-1, 0, ArenaRecords.Fighter), foe = arena.Enemy(1, 0, ArenaRecords.Fighter), witch = arena.Enemy(6, 3);
        arena.Give(hero, "every 1s → foe: Damage 3");
        hero.ReplaceHealth(600);
        arena.Fight();
        arena.Run(0.25f);
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        arena.Run(1);
        return hero.health.Value - foe.health.Value + hero.mana.Value / 1000f;
    }

    static bool Reaches(string impact, AbilityInvulnerabilityType ward)
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(), witch = arena.Enemy();
        hero.ReplaceHealth(600);
        UnitLogic.AddInvulnerability(arena.Contexts, hero, ward);
        string before = State(hero);
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        return State(hero) != before;
    }

    /// <summary>Whether it is still on the unit after a cleansing.</summary>
    static bool Stays(string impact, string? cleansed)
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(), witch = arena.Enemy();
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies: {impact}"));
        if (cleansed is not null) arena.Apply(arena.Give(hero, $"taken 99 → self: Cleanse {cleansed}"));
        return IsUnder(hero);
    }

    static bool IsUnder(UnitEntity unit) => unit.hasShield || unit.hasImpactsOverTime;

    static string State(UnitEntity unit) =>
        $"{unit.health.Value} {unit.hasShield} {(unit.hasImpactsOverTime ? string.Join(' ', unit.impactsOverTime.Collection.Keys) : "")}";
}
