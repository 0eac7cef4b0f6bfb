namespace Tyrmoria.Battle.Tests;

/// <summary>Impacts that move units, or make new ones.</summary>
public sealed class PlaceTests
{
    [Theory]
    [InlineData(0, 0, 4, 0, 1.74f, 0)]             // from the left it lands on the left
    [InlineData(0, 0, -4, 0, -1.74f, 0)]
    [InlineData(0, 0, 8, 0, 5.74f, 0)]
    [InlineData(-8.5f, 2, -8, 0, -5.74f, 0)]       // no room on the side that it comes from
    [InlineData(0, 0, 4, 3.5f, 1.74f, 2.87f)]      // at the edge of the field it lands further in
    public void A_charge_ends_beside_its_aim(float fromX, float fromZ, float x, float z, float toX, float toZ)
    {
        using Arena arena = new();
        UnitEntity knight = arena.Player(fromX, fromZ);
        arena.Enemy(x, z);
        arena.Apply(arena.Give(knight, "taken 99 → foe: Leap"));
        Assert.Equal(toX, knight.position.Value.X, 0.001);
        Assert.Equal(toZ, knight.position.Value.Z, 0.001);
    }

    [Fact]
    public void A_charge_steps_aside_from_an_ally()
    {
        using Arena arena = new();
        UnitEntity knight = arena.Player(-4, 0), ogre = arena.Enemy(2, 0);
        UnitEntity ally = arena.Player(-0.26f, 0);
        arena.Apply(arena.Give(knight, "taken 99 → foe: Leap"));
        Assert.True(Vector3D.Distance(knight.position.Value, ally.position.Value) > 0.5f);
        Assert.Equal(2.26f, Vector3D.Distance(knight.position.Value, ogre.position.Value), 0.001);
    }

    [Theory]
    [InlineData(-2, 0, 2, 0, -7.87f, 0)]           // as far as the field goes
    [InlineData(2, 1, 2, -1, 2, 2.87f)]
    [InlineData(4, 3.5f, -2, 3, 4, 3.5f)]          // a leap has brought it nearer to the edge than it has room
    public void The_frightened_run_away_and_never_to_whom_they_fear(float x, float z, float fromX, float fromZ, float toX, float toZ)
    {
        using Arena arena = new();
        UnitEntity knight = arena.Player(x, z);
        arena.Apply(arena.Give(arena.Enemy(fromX, fromZ), "taken 99 → foe: Fear 2s"));
        Assert.True(knight.HasFear());
        Vector3D to = knight.hasMove ? knight.move.Target : knight.position.Value;
        Assert.Equal(toX, to.X, 0.001);
        Assert.Equal(toZ, to.Z, 0.001);
    }

    [Fact]
    public void Summoned_units_stand_around_a_place_in_front_and_go_after_their_time()
    {
        using Arena arena = new();
        UnitEntity hunter = arena.Player(5, 0);
        arena.Enemy();
        arena.Apply(arena.Give(hunter, $"taken 99 → self: Summon {ArenaRecords.Dummy} x3 4s"));
        arena.Frame();
        List<UnitEntity> wolves = arena.Contexts.unit.GetEntities([]).FindAll(static unit => unit.hasSummon);
        Assert.Equal(3, wolves.Count);
        Assert.All(wolves, wolf => Assert.True(wolf.IsAlive() && wolf.isSidePlayer && wolf.summon.OwnerId == hunter.id.Value));
        // A ring that is pulled inside the field.
        Assert.Equal(9 - 2 * 1.13f, wolves.Average(static wolf => wolf.position.Value.X), 0.001);
        Assert.Equal(0, wolves.Average(static wolf => wolf.position.Value.Z), 0.001);

        arena.Run(6);
        Assert.Equal(2, arena.Contexts.unit.Count);
    }

    [Fact]
    public void A_corpse_rises_with_a_share_of_its_health_and_its_abilities_as_new()
    {
        using Arena arena = new();
        UnitEntity healer = arena.Player(), fallen = arena.Player("every 9s → self: Regen 1 x2");
        arena.Enemy();
        AbilityEntity resurrect = arena.Give(healer, "taken 99 → fallen ally: Resurrect 30%");
        arena.Run(0.25f);
        fallen.ReplaceHealth(0);
        arena.Run(2);
        Assert.True(fallen.isCorpse);
        BattleStatistics statistics = arena.Contexts.gameState.statistics.Value!;
        Assert.NotNull(statistics.FirstLost);
        string pools = arena.PoolsInUse();

        arena.Apply(resurrect);
        Assert.True(fallen.IsAlive());
        Assert.Equal(300, fallen.health.Value);
        // Who stands again isn't told as the one who fell first.
        Assert.Null(statistics.FirstLost);
        AbilityEntity own = arena.Contexts.ability.GetEntityWithId(fallen.abilities.List[0])!;
        Assert.Equal((false, 9), (own.isDeactivated, own.cooldown.Value));

        fallen.ReplaceHealth(0);
        arena.Run(2);
        Assert.Equal(pools, arena.PoolsInUse());

        // Nor is the one who fell after him, and for good.
        statistics.LogReturned(fallen);
        statistics.LogFallen(healer, killer: null);
        Assert.Null(statistics.FirstLost);
    }

    [Fact]
    public void A_lent_ability_works_for_its_time_and_begins_anew_when_lent_again()
    {
        using Arena arena = new();
        UnitEntity bard = arena.Player(), ogre = arena.Enemy();
        AbilityEntity gift = arena.Give(bard, "taken 99 → self: Gift lent thorns 3s");
        string pools = arena.PoolsInUse();
        arena.Apply(gift);
        Assert.Equal(2, bard.abilities.List.Count);
        arena.Run(2.5f);
        arena.Apply(gift);
        Assert.Equal(2, bard.abilities.List.Count);
        arena.Run(2.5f);
        Assert.Equal(2, bard.abilities.List.Count);
        Assert.True(ogre.health.Value < 1000);
        arena.Run(2);
        Assert.Equal([gift.id.Value], bard.abilities.List);
        Assert.Equal(pools, arena.PoolsInUse());
    }
}
