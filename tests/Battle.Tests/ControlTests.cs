namespace Tyrmoria.Battle.Tests;

public sealed class ControlTests
{
    [Fact]
    public void The_dead_provoke_nobody()
    {
        using Arena arena = new();
        UnitEntity hero = arena.Player(-1, 0, ArenaRecords.Fighter), troll = arena.Enemy(1, 0), other = arena.Enemy(-3, 0);
        AbilityEntity shout = arena.Give(troll, "taken 99 → enemies 9 around self: Taunt 1s");
        // It dies while its shout is on the way.
        AbilityLogic.AddApplyState(arena.Contexts, shout);
        troll.ReplaceHealth(0);
        arena.Frame();
        arena.Fight();
        arena.Frame();
        Assert.Equal(other.id.Value, hero.attackTarget.UnitId);
        arena.Apply(shout);
        arena.Run(0.5f);
        Assert.Equal((other.id.Value, UnitAnimationName.AttackMelee), (hero.attackTarget.UnitId, hero.animation.Name));
    }

    /// <summary>Of stun, fear, taunt and sleep one shuts the others out or is shut out by them.</summary>
    [Theory]
    [InlineData("Stun", "Fear", "Stun"), InlineData("Stun", "Taunt", "Stun"), InlineData("Stun", "Sleep", "Stun")]
    [InlineData("Fear", "Stun", "Stun"), InlineData("Fear", "Taunt", "Fear"), InlineData("Fear", "Sleep", "Sleep")]
    [InlineData("Taunt", "Stun", "Stun"), InlineData("Taunt", "Fear", "Fear"), InlineData("Taunt", "Sleep", "Sleep")]
    [InlineData("Sleep", "Stun", "Stun"), InlineData("Sleep", "Fear", "Fear"), InlineData("Sleep", "Taunt", "Taunt")]
    public void Only_one_has_hold_of_a_unit(string first, string second, string left)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        arena.Apply(arena.Give(witch, $"taken 99 → foe: {first} 9s"));
        arena.Apply(arena.Give(witch, $"taken 99 → foe: {second} 9s"));
        Assert.Equal([(int)Enum.Parse<AbilityImpactType>(left)], ogre.impactsOverTime.Collection.Keys);
    }

    [Fact]
    public void The_newest_taunt_counts_and_a_repeated_one_begins_anew()
    {
        using Arena arena = new();
        UnitEntity first = arena.Player(), second = arena.Player(), ogre = arena.Enemy();
        // The one who taunts is the aim, and everybody around comes for him.
        AbilityEntity taunt = arena.Give(first, "taken 99 → enemies 9 around self: Taunt 2s");
        arena.Apply(taunt);
        Assert.Equal(first.id.Value, ogre.attackTarget.UnitId);
        arena.Run(1.5f);
        arena.Apply(taunt);
        arena.Run(1);
        Assert.True(ogre.HasTaunt());

        arena.Apply(arena.Give(second, "taken 99 → enemies 9 around self: Taunt 2s"));
        Assert.Equal(second.id.Value, ogre.attackTarget.UnitId);
        Assert.Single(ogre.GetImpactsOfType(AbilityImpactType.Taunt)!);
    }

    [Fact]
    public void A_silence_ends_a_cast_but_not_an_attack()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player();
        UnitEntity caster = arena.Enemy("every 5s → foe: Damage 5"), fighter = arena.Enemy(0, 0, ArenaRecords.Fighter);
        AbilityEntity silence = arena.Give(witch, "taken 99 → all enemies: Silence 2s");
        fighter.isAttackFindTarget = true;
        arena.Run(0.25f);
        Assert.Equal(("cast_0", "attack_melee"), (caster.animation.Name, fighter.animation.Name));

        arena.Apply(silence);
        Assert.NotEqual("cast_0", caster.animation.Name);
        Assert.Equal("attack_melee", fighter.animation.Name);
        arena.Run(0.5f);
        // Only the blow has landed; the cast counts as used and cools down.
        Assert.Equal(910, witch.health.Value);
        Assert.True(arena.Contexts.ability.GetEntityWithId(caster.abilities.List[0])!.hasCooldown);
    }

    [Fact]
    public void Pain_wakes_a_sleeper()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        arena.Apply(arena.Give(witch, "taken 99 → foe: Sleep 9s"));
        arena.Apply(arena.Give(witch, "taken 99 → foe: Damage 1"));
        Assert.False(ogre.HasSleep());
    }

    [Theory]
    [InlineData(-2, 0, 2, 0, 7.87f, 0)]       // straight on to the short edge
    [InlineData(0, -2, 0, 1, 0, 2.87f)]       // up to the long edge
    [InlineData(4, 2, -4, -2, -5.74f, -2.87f)] // past the corner of the field it is the long edge that ends the way
    [InlineData(2, 0, 7.87f, 0, 7.87f, 0)]    // nowhere to go
    public void Fear_drives_a_unit_straight_away_to_the_edge_of_the_field(float fromX, float fromZ, float x, float z, float toX, float toZ)
    {
        using Arena arena = new();
        UnitEntity ghost = arena.Player(fromX, fromZ);
        UnitEntity ogre = arena.Enemy(x, z);
        arena.Apply(arena.Give(ghost, "taken 99 → foe: Fear 9s"));
        arena.Run(8);
        Assert.Equal(toX, ogre.position.Value.X, 0.01);
        Assert.Equal(toZ, ogre.position.Value.Z, 0.01);
        arena.Run(2);
        Assert.False(ogre.HasFear());
        Assert.Equal(toX > 0, ogre.isFlipped);
    }
}
