namespace Tyrmoria.Client;

/// <summary>Enough souls of one hero call him.</summary>
public static class Souls
{
    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>0 for a material that calls no hero.</summary>
    public static int Needed(MaterialData soul) =>
        soul.MaterialType == MaterialType.Soul && UnitsDataStorage.Instance.GetById(soul.UnitId) is { } unit
            ? GameData.Instance.Global.GetSoulsToUnlockAmount(unit.Rarity) : 0;

    /// <summary>What the player reads about a material: for souls it says how many are needed.</summary>
    public static string Describe(MaterialData material) => Localization.Format(material.Description ?? "", Needed(material));

    public static bool AreEnough(MaterialPlayerItem souls) => Needed(souls.m_Data) is > 0 and var needed && souls.Amount >= needed;

    /// <summary>
    /// The souls are enough for a hero whom the player has never had. Heroes of a known kind don't count: the player may have a reason to wait, and is told of
    /// them only once.
    /// </summary>
    public static bool CanCallSomebodyNew() => Player.EnoughSlotsForHeroes(1) && SomebodyNew() is not null;

    public static UnitData? SomebodyNew() => UnitsDataStorage.Instance.GetHeroesByRace().Find(CanCallAnew);

    /// <summary>There are enough souls for this hero, and the player has never had him.</summary>
    public static bool CanCallAnew(UnitData? kind) =>
        kind is not null && !Player.UnitsEverOpened.Contains(kind.Id) && Player.Inventory.GetMaterial(kind.SoulData?.Id) is { } souls && AreEnough(souls);

    /// <param name="called">called with the heroes, who are booked already</param>
    /// <returns>false when there are too few souls, or there is no room for the hero</returns>
    public static bool TryCall(MaterialPlayerItem souls, Action<List<UnitInfo>>? called = null)
    {
        if (!AreEnough(souls) || !Player.EnoughSlotsForHeroes(1)) return false;
        Player.Inventory.RemoveMaterial(souls.m_Data.Id, Needed(souls.m_Data));
        GameRequest.UnlockHero(souls.m_Data.Id, reply =>
        {
            List<UnitInfo> heroes = Helper.AddNewHeroesToProfile(reply);
            called?.Invoke(heroes);
        });
        return true;
    }
}
