namespace Tyrmoria.Battle.Tests;

public sealed class ImpactTests
{
    [Fact]
    public void A_stun_takes_the_unit_out_and_ends_by_itself()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player("every 5s → foe: Stun 2s"), ogre = arena.Enemy();
        arena.Run(1);
        Assert.True(ogre.HasStun());
        arena.Run(2);
        Assert.False(ogre.HasStun());
    }
}
