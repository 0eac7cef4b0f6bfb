namespace Tyrmoria.Battle.Tests;

/// <summary>Our own units in every mixture: whatever meets, the battle ends, its numbers stay numbers, and nothing is left of it.</summary>
public sealed class RandomBattlesTests
{
    const int Battles = 1000;
    const float Seconds = 60;

    [Fact, Slow]
    public void A_thousand_armies_fight_to_an_end()
    {
        BalanceLoader.Load(BalanceSource.Expand());
        string[] units = [.. UnitsDataStorage.Instance.Records.Select(unit => unit.Id)];
        Parallel.For(0, Battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i => Fight(units, i));
    }

    static void Fight(string[] units, int seed)
    {
        Random random = new(seed);
        PvPMissionConfig mission = new(new Opponent(Army()), Seconds, PvpBattleType.Default);
        List<ISquad> army = Army();
        using HeadlessBattle battle = new(mission, army, (ulong)seed, frameSeconds: random.Next(4) == 0 ? 0.1f : 0.04f);
        try
        {
            for (int frames = 0; !battle.IsOver; frames++)
            {
                Assert.True(frames < 5000, "does not end");
                battle.Step();
                foreach (UnitEntity unit in battle.Contexts.unit.GetEntities([])) AssertSound(unit);
            }
            battle.Contexts.gameState.SetRestartGame(null);
            while (battle.State != BattleState.Restart) battle.Step();
            battle.Step();
            battle.AssertNothingInUse();
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"Battle {seed}: {string.Join(' ', army.Select(squad => squad.GetUnitId()))} "
                + $"against {string.Join(' ', mission.OpponentInfo.Squads.Select(squad => squad.GetUnitId()))}", exception);
        }

        List<ISquad> Army() =>
            HeroSquad.Army(Enumerable.Range(0, random.Next(1, 10)).Select(_ => units[random.Next(units.Length)]), random.Next(1, 60), random.Next(1, 13));
    }

    static void AssertSound(UnitEntity unit)
    {
        Assert.True(float.IsFinite(unit.health.Value) && unit.health.Value >= 0 && unit.health.Value <= unit.maxHealth.Value * 1.0001f,
            $"health {unit.health.Value} of {unit.maxHealth.Value}");
        if (!unit.hasPosition) return;
        Vector3D place = unit.position.Value;
        Assert.True(Math.Abs(place.X) <= BattleConstants.FieldHalfWidth && Math.Abs(place.Z) <= BattleConstants.FieldHalfHeight, $"stands at {place}");
        Assert.True(float.IsFinite(unit.attackDamage.Value + unit.def.Value + unit.moveSpeed.Value + unit.attackSpeed.Value), "attributes");
    }

    sealed class Opponent(IReadOnlyList<ISquad> squads) : IOpponent { public IReadOnlyList<ISquad> Squads => squads; }
}
