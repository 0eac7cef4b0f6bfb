namespace Tyrmoria.Battle.Tests;

public sealed class ImpactTests
{
    /// <summary>Whatever an impact does to a unit is gone with it, and nothing stays claimed from the pools.</summary>
    [Theory]
    [InlineData("+20% attack 2s"), InlineData("-20% attack 2s")]
    [InlineData("+20% defence 2s"), InlineData("-20% defence 2s")]
    [InlineData("+20% accuracy 2s"), InlineData("-20% accuracy 2s")]
    [InlineData("+20% resistance 2s"), InlineData("-20% resistance 2s")]
    [InlineData("+20% crit 2s"), InlineData("-20% crit 2s")]
    [InlineData("+20% crit damage 2s"), InlineData("-20% crit damage 2s")]
    [InlineData("+20% speed 2s"), InlineData("-20% speed 2s"), InlineData("+150% speed 2s")]
    [InlineData("+20% pace 2s"), InlineData("-20% pace 2s"), InlineData("-150% pace 2s")]
    [MemberData(nameof(AllThatLast))]
    public void What_an_impact_changes_is_as_before_when_it_ends(string impact)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        ogre.ReplaceDef(100);
        ogre.ReplaceFort(0.2f);
        ogre.ReplaceCrit(0.25f, 2);
        arena.Give(witch, $"every 60s → foe: {impact}");
        (string attributes, string pools) before = (Attributes(ogre), arena.PoolsInUse());

        arena.Run(1);
        Assert.True(ogre.hasImpactsOverTime);
        Assert.NotEqual(before.pools, arena.PoolsInUse());

        arena.Run(4);
        Assert.False(ogre.hasImpactsOverTime);
        Assert.False(ogre.hasInvulnerability);
        Assert.Equal(0, arena.Contexts.abilityImpact.Count);
        Assert.Equal(before, (Attributes(ogre), arena.PoolsInUse()));
    }

    public static TheoryData<string> AllThatLast() => [.. EveryImpact.Sentences.Where(static sentence => EveryImpact.Read(sentence) is IImpactOverTimeData)];

    static string Attributes(UnitEntity unit) => string.Join(' ', unit.attackDamage.Value, unit.def.Value, unit.accuracy.Value, unit.fort.Value,
        unit.crit.Chance, unit.crit.Value, unit.attackSpeed.Value, unit.moveSpeed.Value);

    [Fact]
    public void A_buff_grows_and_lasts_longer_with_each_application_until_it_is_full()
    {
        using Arena arena = new();
        UnitEntity bard = arena.Player();
        AbilityEntity song = arena.Give(bard, "taken 99 → self: +10% attack 2s (3)");
        List<float> attack = [];
        for (int i = 0; i < 4; i++)
        {
            arena.Apply(song);
            attack.Add(MathF.Round(bard.attackDamage.Value));
        }
        // Each takes a tenth of what the attack is by then.
        Assert.Equal([110, 121, 133, 133], attack);
        arena.Run(5.5f);
        Assert.True(bard.hasImpactsOverTime);
        arena.Run(1);
        Assert.Equal(100, bard.attackDamage.Value, 0.001);
    }

    /// <summary>It ends and begins anew every two seconds, at this length of a frame often within one frame.</summary>
    [Fact]
    public void An_aura_does_not_grow_with_time()
    {
        using Arena arena = new();
        UnitEntity unit = arena.Player("aura → self: +100% attack");
        float own = unit.attackDamage.Value, most = 0;
        for (int frame = 0; frame < 32 * 20; frame++)
        {
            arena.Frame();
            most = Math.Max(most, unit.attackDamage.Value);
        }
        Assert.Equal(2 * own, most);
    }

    [Fact]
    public void Poison_bites_at_once_and_then_each_second()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        arena.Apply(arena.Give(witch, "taken 99 → foe: Poison 1 x5"));
        List<float> health = [];
        for (int second = 0; second < 7; second++)
        {
            arena.Run(0.5f);
            health.Add(ogre.health.Value);
            arena.Run(0.5f);
        }
        Assert.Equal([910, 820, 730, 640, 550, 550, 550], health);
    }

    [Fact]
    public void Shields_add_up_and_the_first_one_keeps_its_look_until_it_breaks()
    {
        using Arena arena = new();
        UnitEntity knight = arena.Player(), ogre = arena.Enemy();
        AbilityEntity shield = arena.Give(knight, "taken 99 → self: Shield 10%", json => json["effects"]![0]!["impacts"]![0]!["object_vfx"] = "glow");
        arena.Apply(shield);
        arena.Apply(shield);
        Assert.Equal(200, knight.shield.Hp);
        Assert.Equal(1, arena.Contexts.fx.Count);

        arena.Apply(arena.Give(ogre, "taken 99 → foe: Damage 3"));
        Assert.False(knight.hasShield);
        Assert.Equal(930, knight.health.Value);
        arena.Run(1);
        Assert.Equal(0, arena.Contexts.fx.Count);
        Assert.Equal(0, arena.Contexts.abilityImpact.Count);
    }

    [Fact]
    public void Ability_damage_is_critical_by_the_luck_of_the_one_who_is_hit()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        ogre.ReplaceCrit(1, 2);
        arena.Apply(arena.Give(witch, "taken 99 → foe: Damage 1"));
        Assert.Equal(1000 - 3 * 100 * 0.9f, ogre.health.Value);
    }

    [Fact]
    public void An_effect_for_few_that_reaches_many_is_shared_out()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player();
        UnitEntity[] ogres = [arena.Enemy(), arena.Enemy(), arena.Enemy()];
        arena.Apply(arena.Give(witch, "taken 99 → 2 random enemies: Damage 3", json => json["effects"]![0]!["scalable"] = true));
        Assert.All(ogres, static ogre => Assert.Equal(1000 - 200 * 0.9f, ogre.health.Value, 0.001));
    }

    [Theory]
    [InlineData("bad", false, true), InlineData("good", true, false), InlineData("burning", true, true)]
    public void A_cleanse_takes_its_kind_and_undoes_it(string kind, bool isStunned, bool isStrong)
    {
        using Arena arena = new();
        UnitEntity healer = arena.Player(), witch = arena.Enemy();
        arena.Apply(arena.Give(witch, "taken 99 → foe: Stun 60s + Burn 0.1 x60"));
        arena.Apply(arena.Give(healer, "taken 99 → self: +20% attack 60s + Shield 10% + Immune sleep 60s"));
        arena.Apply(arena.Give(healer, $"taken 99 → self: Cleanse {kind}"));
        Assert.Equal(isStunned, healer.HasStun());
        Assert.Equal(kind == "good", healer.HasImpactsOfType(AbilityImpactType.Dot));
        Assert.Equal(isStrong, healer.attackDamage.Value > 100);
        Assert.Equal((isStrong, isStrong), (healer.hasShield, healer.hasInvulnerability));
    }

    [Fact]
    public void A_protected_unit_is_not_reached_and_a_lucky_one_resists()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        AbilityEntity stun = arena.Give(witch, "taken 99 → foe: Stun 1s"), immune = arena.Give(ogre, "taken 99 → self: Immune bad 2s");
        arena.Apply(immune);
        arena.Apply(stun);
        Assert.False(ogre.HasStun());

        arena.Run(3);
        ogre.ReplaceFort(0.6f);
        arena.Apply(stun);
        Assert.False(ogre.HasStun());

        // Nobody lands a status with more than 85 %.
        ogre.ReplaceFort(-5);
        arena.Luck = 0.86f;
        arena.Apply(stun);
        Assert.False(ogre.HasStun());
        arena.Luck = 0.85f;
        arena.Apply(stun);
        Assert.True(ogre.HasStun());
    }
}
