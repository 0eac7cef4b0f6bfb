/*
 * Collects the heroes among the units by race while the storage is read. Each hero is added to its
 * race's list and counted, the lists are sorted once reading is done, and a reset empties them for
 * the next reading. HeroesTotalAmount must match the summed list lengths, as the getters size
 * their results by it.
 */
namespace Tyrmoria.Balance;

public sealed class UnitsDataStorage() : BaseDataStorage<UnitData, UnitsDataStorage>("units")
{
    /// <summary>The heroes of each race, highest rank first.</summary>
    public Dictionary<UnitRace, List<UnitData>> Heroes { get; } = [];

    public int HeroesTotalAmount { get; private set; }

    /// <summary>
    /// Builds a new list that the caller may change, whereas GetHeroesOf hands out the stored one.
    /// </summary>
    public List<UnitData> GetAllHeroes()
    {
        List<UnitData> heroes = new(HeroesTotalAmount);
        foreach (List<UnitData> ofRace in Heroes.Values) heroes.AddRange(ofRace);
        return heroes;
    }

    /// <summary>Empty for a race without heroes.</summary>
    public IReadOnlyList<UnitData> GetHeroesOf(UnitRace race) => Heroes.GetValueOrDefault(race) ?? [];

    /// <summary>All heroes, race by race, as collections show them.</summary>
    public List<UnitData> GetHeroesByRace()
    {
        List<UnitData> heroes = new(HeroesTotalAmount);
        for (UnitRace race = 0; race < UnitRace.Count; race++) heroes.AddRange(GetHeroesOf(race));
        return heroes;
    }

    protected override void DataStorageObjectReaded(UnitData unit)
    {
        if (!unit.IsHeroByDefault()) return;
        // After a reset the race still has its emptied list, which is filled again here.
        if (!Heroes.TryGetValue(unit.Race, out List<UnitData>? ofRace)) Heroes.Add(unit.Race, ofRace = []);
        ofRace.Add(unit);
        HeroesTotalAmount++;
    }

    protected override void DataStorageInited()
    {
        foreach (List<UnitData> ofRace in Heroes.Values)
            ofRace.Sort(static (a, b) => b.DefaultRank.CompareTo(a.DefaultRank));
    }

    protected override void OnReset()
    {
        foreach (List<UnitData> ofRace in Heroes.Values) ofRace.Clear();
        HeroesTotalAmount = 0;
    }
}
