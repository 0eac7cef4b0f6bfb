namespace Tyrmoria.Client;

/// <summary>The heroes that the player owns.</summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnHeroesCollectionChanged;
    public static event Action? OnHeroesCollectionSlotsAmountChanged;

    /// <summary>Raised when a hero has joined, for quests that count them.</summary>
    public static event Action<UnitInfo>? OnHeroHired;

    /// <summary>By the id that the server gave them.</summary>
    public Dictionary<string, UnitInfo> PlayerHeroes { get; private set; } = [];

    public int HeroesCollectionSlotsAmount { get; private set; }
    public int HeroesCollectionSlotsExpandStep { get; private set; }

    /// <summary>The ids of the records of all heroes that the player ever had.</summary>
    public HashSet<string> UnitsEverOpened { get; } = [];

    public UnitInfo? GetHero(string? id) => string.IsNullOrEmpty(id) ? null : PlayerHeroes.GetValueOrDefault(id);

    public UnitInfo? FindHeroByGameDataId(string? id)
    {
        foreach (UnitInfo hero in PlayerHeroes.Values)
            if (hero.GameDataId == id) return hero;
        return null;
    }

    public bool HasHeroWithSameReferenceId(UnitInfo unitInfo)
    {
        foreach (UnitInfo hero in PlayerHeroes.Values)
            if (hero.GameDataId == unitInfo.GameDataId && hero.m_DbId != unitInfo.m_DbId) return true;
        return false;
    }

    /// <summary>The player has a better hero of the same kind.</summary>
    public bool IsEcho(UnitInfo hero)
    {
        if (hero.m_DbId is null) return false;
        foreach (UnitInfo other in PlayerHeroes.Values)
            if (other.GameDataId == hero.GameDataId && WorthOf(other).CompareTo(WorthOf(hero)) is var order
                && (order > 0 || order == 0 && string.CompareOrdinal(other.m_DbId, hero.m_DbId) < 0)) return true;
        return false;
    }

    /// <summary>Of two heroes with the same rank and level, the one in the squad counts as the better one.</summary>
    (int Rank, int Level, bool IsInSquad) WorthOf(UnitInfo hero) => (hero.Rank, hero.Level, IsHeroInArmy(PlayerArmyType.Default, hero.m_DbId!));

    public bool EnoughSlotsForHeroes(int n) => HeroesCollectionSlotsAmount - PlayerHeroes.Count >= n;

    public void ExpandHeroesCollectionSlots()
    {
        HeroesCollectionSlotsExpandStep++;
        HeroesCollectionSlotsAmount += GameData.Instance.Global.CollectionSlotsExpandStepSize;
        OnHeroesCollectionSlotsAmountChanged.RaiseSafely();
    }

    /// <summary>Takes in a hero from a reward. Those who can't fight only open their avatar.</summary>
    public void AddUnit(UnitInfo unitInfo)
    {
        if (unitInfo.GetData() is { } data && data.IsHeroByDefault())
        {
            PlayerHeroes[unitInfo.m_DbId!] = unitInfo;
            UINotificationsManager.Instance.AddNewHeroNotification(unitInfo.m_DbId!);
            if (HeroRanks.IsLastMissing(unitInfo)) UINotificationsManager.Instance.NotifyNewHeroCanRankUp();
            OnHeroHired.RaiseSafely(unitInfo);
        }
        if (UnitsEverOpened.Add(unitInfo.GameDataId!)) UINotificationsManager.Instance.AddNewAvatarNotification(unitInfo.GameDataId!);
        OnHeroesCollectionChanged.RaiseSafely();
    }

    /// <summary>The hero's items stay with the player. The caller takes the hero out of his armies first.</summary>
    public void RemoveHero(UnitInfo unit)
    {
        for (EquipmentType slot = 0; slot < EquipmentType.Count; slot++) Inventory.AddToInventory(unit.UnequipItem(slot), false);
        PlayerHeroes.Remove(unit.m_DbId!);
        UINotificationsManager.Instance.RemoveNewUnitNotification(unit);
        OnHeroesCollectionChanged.RaiseSafely();
    }

    void ReadHeroes(JsonObject profile)
    {
        PlayerHeroes = [];
        profile.ReadEach("units", json =>
        {
            UnitInfo hero = new(json);
            if (hero.GetData() is null) Log.Warning($"Unknown hero: {hero.GameDataId}");
            else if (!PlayerHeroes.TryAdd(hero.m_DbId!, hero)) Log.Warning($"The hero {hero.m_DbId} came twice");
        });
    }
}
