namespace Tyrmoria.Battle;

/// <summary>Three races beat one another in a circle; the other two are each other's worst enemies.</summary>
public static class RaceDamageLogic
{
    const float AdvantageFactor = 1.3f, DisadvantageFactor = 0.7f;

    public static float ApplyBonus(UnitRace from, UnitRace to, float damage) => (from, to) switch
    {
        (UnitRace.Human, UnitRace.Dwarf) or (UnitRace.Dwarf, UnitRace.Elf) or (UnitRace.Elf, UnitRace.Human)
            or (UnitRace.Vortan, UnitRace.Order) or (UnitRace.Order, UnitRace.Vortan) => damage * AdvantageFactor,
        (UnitRace.Dwarf, UnitRace.Human) or (UnitRace.Elf, UnitRace.Dwarf) or (UnitRace.Human, UnitRace.Elf) => damage * DisadvantageFactor,
        _ => damage
    };

    /// <summary>The race whose attacks hurt this one most.</summary>
    public static UnitRace StrongestAgainst(UnitRace race) =>
        Enumerable.Range(0, (int)UnitRace.Count).Select(static number => (UnitRace)number)
            .FirstOrDefault(other => ApplyBonus(other, race, 1) > 1, UnitRace.Unknown);
}
