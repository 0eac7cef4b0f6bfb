namespace Tyrmoria.Game;

/// <summary>A row of the collection that holds heroes.</summary>
public abstract class HeroesCell : ListCell
{
    protected abstract UnitCollectionScrollItem[] Items { get; }

    /// <summary>The card of this kind of hero, or null if it isn't in this row.</summary>
    internal SceneObject? Find(string unitId) => Array.Find(Items, item => item.UnitInfo?.GameDataId == unitId)?.Object;
}

public sealed class HeroesCollectionRow : HeroesCell
{
    [FromLayout] UnitCollectionScrollItem[] m_Items = null!;

    protected override UnitCollectionScrollItem[] Items => m_Items;

    /// <summary>A place without a hero is invisible, but keeps its space.</summary>
    public void SetHero(UnitInfo? hero, int itemIndex)
    {
        m_Items[itemIndex].UpdateInfo(hero);
        ((Widget)m_Items[itemIndex].Object).Alpha = hero is null ? 0 : 1;
    }

    public void SetHeroWithData(UnitData? kind, int itemIndex)
    {
        m_Items[itemIndex].SetHero(kind);
        ((Widget)m_Items[itemIndex].Object).Alpha = kind is null ? 0 : 1;
    }
}

/// <summary>The squad that goes into all battles, and how strong it is.</summary>
public sealed partial class PlayerArmyCell : HeroesCell
{
    [FromLayout] Label m_ArmyText = null!;
    [FromLayout] Label m_ArmyPowerText = null!;
    [FromLayout] Section m_OpenedHeroesText = null!;
    [FromLayout] UnitCollectionScrollItem[] m_HeroesInArmy = null!;

    protected override UnitCollectionScrollItem[] Items => m_HeroesInArmy;

    /// <param name="hasOthers">whether there are other heroes below the squad</param>
    public void UpdateCellView(bool hasOthers)
    {
        m_ArmyText.Text = Localization.Get("heroes_in_attack");
        m_OpenedHeroesText.Text = Localization.Get("available_heroes");
        m_OpenedHeroesText.SetActive(hasOthers);
        UpdateArmyPower();
        List<UnitInfo> army = PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default);
        for (int i = 0; i < m_HeroesInArmy.Length; i++) m_HeroesInArmy[i].UpdateInfo(army.ElementAtOrDefault(i));
    }

    void UpdateArmyPower()
    {
        double power = PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)?.GetPower() ?? 0;
        m_ArmyPowerText.Text = $"{Localization.Get("team_power")} {UIHelper.FormatPower(power)}";
    }
}
