namespace Tyrmoria.Battle.Tests;

public sealed class TriggerTests
{
    /// <summary>How often it does while two fighters trade ten blows.</summary>
    [Theory]
    [InlineData("1 hits", 10), InlineData("3 hits", 3), InlineData("taken 4", 2)]
    [InlineData("hit 50%", 10), InlineData("hit 49%", 0), InlineData("crit 100%", 0), InlineData("struck 50%", 10), InlineData("hurt 50%", 10)]
    [InlineData("hurt 100% by abilities", 0), InlineData("hit 100% /3s", 4)]
    [InlineData("health<95% /0s", 10), InlineData("health<60% /0s", 6)]
    public void An_ability_answers_to_its_event(string when, int times)
    {
        using Arena arena = new();
        UnitEntity fighter = arena.Player(-1, 0, ArenaRecords.Fighter);
        arena.Enemy(1, 0, ArenaRecords.Fighter);
        arena.Give(fighter, $"{when} → self: +1% accuracy 99s (99)");
        arena.Fight();
        arena.Run(10.1f);
        AbilityImpactEntity? impact = fighter.GetImpactsOfType(AbilityImpactType.Buff) is { } ids ? arena.Contexts.abilityImpact.GetEntityWithId(ids[0]) : null;
        Assert.Equal(times, impact?.stacks.Amount ?? 0);
    }
}
