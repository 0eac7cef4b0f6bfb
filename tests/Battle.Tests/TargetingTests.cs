using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

public sealed class TargetingTests
{
    /// <summary>The caster stands in the middle and faces right; who is touched has a body of 1.13 around its place.</summary>
    [Theory]
    [InlineData(AbilityEffectShapeType.Circle, 2, 3.12f, 0, true), InlineData(AbilityEffectShapeType.Circle, 2, 3.14f, 0, false)]
    [InlineData(AbilityEffectShapeType.Circle, 0, 0, 1.12f, true), InlineData(AbilityEffectShapeType.Circle, 0, 0, 1.14f, false)]
    [InlineData(AbilityEffectShapeType.Cone, 4, 4, 0, true), InlineData(AbilityEffectShapeType.Cone, 4, -4, 0, false)]
    [InlineData(AbilityEffectShapeType.Cone, 4, 5.1f, 0, true), InlineData(AbilityEffectShapeType.Cone, 4, 5.2f, 0, false)]
    [InlineData(AbilityEffectShapeType.Cone, 4, 1.5f, 2.6f, true)]   // beside the cone, but touched by its edge
    [InlineData(AbilityEffectShapeType.Cone, 4, 0.3f, 3, false)]
    [InlineData(AbilityEffectShapeType.Rect, 6, 3, 2.12f, true), InlineData(AbilityEffectShapeType.Rect, 6, 3, 2.14f, false)]
    [InlineData(AbilityEffectShapeType.Rect, 6, 7.12f, 0, true), InlineData(AbilityEffectShapeType.Rect, 6, 7.14f, 0, false)]
    [InlineData(AbilityEffectShapeType.Rect, 6, -1.14f, 0, false)]
    [InlineData(AbilityEffectShapeType.Global, 0, 7, 3, true), InlineData(AbilityEffectShapeType.Chain, 9, 1, 0, false)]
    public void A_shape_reaches_whom_it_touches(AbilityEffectShapeType shape, float size, float x, float z, bool isReached)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(0, 0), ogre = arena.Enemy(x, z);
        arena.Apply(arena.Give(witch, "taken 99 → enemies 9 around self: Damage 1", json => Shape(json, shape, size, aims: false)));
        Assert.Equal(isReached, ogre.health.Value < 1000);
    }

    [Theory]
    [InlineData(0, 3, 0, -1), InlineData(3, 3, -2, 2), InlineData(-3, 0, 3, 0)]
    public void A_line_is_aimed_at_its_target(float x, float z, float otherX, float otherZ)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(0, 0), aim = arena.Enemy(x, z),
            behind = arena.Enemy(x * 1.2f, z * 1.2f), other = arena.Enemy(otherX * 1.5f, otherZ * 1.5f);
        AbilityEntity ability = arena.Give(witch, "taken 99 → enemies line 6: Damage 1", json =>
        {
            Shape(json, AbilityEffectShapeType.Rect, 6, aims: true);
            json["effects"]![0]!["target"]!["priority"] = (int)AbilityEffectSubjectPriorityType.MinFullHp;
        });
        aim.ReplaceHealth(500);
        arena.Apply(ability);
        Assert.Equal((410, 910, 1000), (aim.health.Value, behind.health.Value, other.health.Value));
    }

    /// <summary>Two stand together at the back, one in front. What can't be known before the blow is not told.</summary>
    [Theory]
    [InlineData("every 5s → enemies 2.5 around farthest enemy: Damage 2.2", 1.4f, "back, beside")]
    [InlineData("every 5s → enemies 2.5 around farthest enemy: Damage 2.2", 1.6f, "")]
    [InlineData("every 9s → farthest enemy: Burn 0.6 x5", 1, "back")]
    [InlineData("every 9s → all enemies: Damage 1", 1, ""), InlineData("every 9s → foe: Damage 4", 1, "")]
    [InlineData("every 9s → 2 random enemies: Damage 4", 1, ""), InlineData("every 9s → farthest ally: Damage 4", 1, "")]
    public void A_heavy_blow_of_an_enemy_is_told_before_it_falls(string sentence, float secondsLeft, string expected)
    {
        using Arena arena = new();
        UnitEntity front = arena.Player(0, 0), back = arena.Player(-8, 0), beside = arena.Player(-7, 2), enemy = arena.Enemy(3, 0);
        AbilityEntity ability = arena.Give(enemy, sentence);
        ability.ReplaceCooldown(secondsLeft);
        Assert.Equal(expected, Told());
        string pools = arena.PoolsInUse();
        Told();
        Assert.Equal(pools, arena.PoolsInUse());
        if (expected.Length == 0) return;

        arena.Apply(arena.Give(front, "taken 99 → foe: Stun 3s"));
        Assert.Equal("", Told());
        arena.Run(3.1f);
        Assert.Equal(expected, Told());
        Assert.Equal(1000, back.health.Value);
        arena.Run(2);
        Assert.Equal(("", true, 1000), (Told(), back.health.Value < 1000, front.health.Value));

        string Told()
        {
            HashSet<UnitEntity> struck = [];
            BlowAhead.AddStruck(arena.Contexts, enemy, struck);
            (UnitEntity Unit, string Name)[] heroes = [(back, "back"), (beside, "beside"), (front, "front")];
            return string.Join(", ", heroes.Where(hero => struck.Contains(hero.Unit)).Select(static hero => hero.Name));
        }
    }

    static void Shape(JsonObject ability, AbilityEffectShapeType shape, float size, bool aims)
    {
        JsonNode effect = ability["effects"]![0]!;
        effect["shape"] = (int)shape;
        effect["aim_to_target"] = aims;
        effect["radius"] = new JsonArray(size);
        effect["angle"] = new JsonArray(shape == AbilityEffectShapeType.Cone ? 90 : 0);
        effect["width"] = new JsonArray(size);
        effect["height"] = new JsonArray(2);
    }

    /// <summary>Of three enemies, the first near and hurt, the second strong, the third far.</summary>
    [Theory]
    [InlineData("Nearest", 0), InlineData("Farthest", 2), InlineData("MinFullHp",
        0), InlineData("MaxFullHp", 1), InlineData("MinHp", 0), InlineData("MaxHp", 1)]
    [InlineData("MinPower", 0), InlineData("MaxPower", 1), InlineData("MinDps", 2), InlineData("MaxDps", 1), InlineData("MinDef", 2), InlineData("MaxDef", 1)]
    [InlineData("MaxFort", 1), InlineData("MaxAcc", 1), InlineData("MaxCrit", 1), InlineData("MaxAs", 1), InlineData("MinAs", 2), InlineData("MaxMultPower", 2)]
    public void The_first_by_its_priority_is_chosen(string priority, int chosen)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(-3, 0);
        UnitEntity[] enemies = [arena.Enemy(0, 0), arena.Enemy(3, 0), arena.Enemy(6, 0)];
        enemies[0].ReplaceHealth(400);
        enemies[0].ReplaceDef(10);
        enemies[1].ReplaceAttackDamage(200);
        enemies[1].ReplaceDef(500);
        enemies[1].ReplaceFort(0.1f);
        enemies[1].ReplaceAccuracy(2);
        enemies[1].ReplaceCrit(0.5f, 1);
        enemies[1].ReplaceAttackSpeed(0.5f);
        enemies[2].ReplaceAttackSpeed(2);
        enemies[2].ReplaceHealth(990);
        arena.Give(enemies[2], "taken 99 → self: Block 1s");
        arena.Apply(arena.Give(witch, "taken 99 → 1 random enemies: Stun 9s",
            json => json["effects"]![0]!["object"]!["priority"] = (int)Enum.Parse<AbilityEffectSubjectPriorityType>(priority)));
        Assert.Equal(chosen, Array.FindIndex(enemies, static enemy => enemy.HasStun()));
    }

    [Fact]
    public void An_order_of_kinds_comes_before_the_priority_and_leaves_everybody_else_out()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(-3, 0), wolf = arena.Enemy(-1, 0, "wolf"), hero = arena.Enemy(0, 3), boss = arena.Enemy(6, 0, "ogre");
        // The order is bosses, then heroes.
        AbilityEntity stun = arena.Give(witch, "taken 99 → nearest enemy: Stun 9s", json => json["effects"]![0]!["target"]!["priority_modifier"] = "bosses");
        arena.Apply(stun);
        Assert.Equal((false, false, true), (wolf.HasStun(), hero.HasStun(), boss.HasStun()));
        boss.Destroy();
        arena.Apply(stun);
        Assert.Equal((false, true), (wolf.HasStun(), hero.HasStun()));
        hero.Destroy();
        arena.Apply(stun);
        Assert.False(wolf.HasStun());
    }

    [Theory]
    [InlineData("hurt", true), InlineData("below 50%", true), InlineData("burning", true), InlineData("strengthened", true), InlineData("human", true)]
    [InlineData("weakened", false), InlineData("summoned", false), InlineData("stunned", false), InlineData("elf", false)]
    public void Only_units_in_the_named_state_are_reached(string state, bool isReached)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        arena.Apply(arena.Give(witch, "taken 99 → foe: Burn 0.1 x9"));
        arena.Apply(arena.Give(ogre, "taken 99 → self: +10% attack 60s"));
        ogre.ReplaceHealth(500);
        arena.Apply(arena.Give(witch, $"taken 99 → all enemies[{state}]: Silence 9s"));
        Assert.Equal(isReached, ogre.HasImpactsOfType(AbilityImpactType.Silence));
    }
}
