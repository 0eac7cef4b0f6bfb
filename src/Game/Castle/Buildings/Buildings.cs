namespace Tyrmoria.Game;

// One class for each building. BuildingScreens defines which screen it opens, and the building shows the badge of that screen.

sealed class Academy : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.academy;
    protected override string TitleTerm => "academy_title";
}

sealed class MageTower : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.mage_tower;
    protected override string TitleTerm => "mage_tower_title";
    protected override TutorialGroupType TutorialGroupToRepairBuilding => TutorialGroupType.start_n;

    /// <summary>A soul stone that the player owns. Otherwise the screen would open with another stone, which would have to be bought.</summary>
    protected override object? Wanted =>
        MaterialsDataStorage.Instance.m_SoulStones.Find(static stone => PlayerProfile.Instance.Inventory.GetMaterialsAmount(stone.Id) > 0)?.Id;
}

sealed class EndlessDungeon : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.dungeons;
    protected override string TitleTerm => "dungeon";
}

sealed class Market : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.market;
    protected override string TitleTerm => "bu_market_ti";
}

sealed class Portal : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.portal;
    protected override string TitleTerm => "portal_title";
}

sealed class Expedition : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.expedition;
    protected override string TitleTerm => "expedition_title";
}

/// <summary>A building that was never a ruin and isn't part of the player's saved castle.</summary>
abstract class OldBuilding : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.unknown;
    public override bool IsRepaired() => true;
}

/// <summary>
/// The smithy opens with one item, preferably with one that can be improved now. Before the end of the first lessons this is always an item that a hero wears:
/// a player who hasn't learned yet to equip items could only have the first ones melted down.
/// </summary>
sealed class Forge : OldBuilding
{
    protected override string Picture => "smithy";
    protected override string TitleTerm => "smithy_title";
    protected override string Screen => ItemExploring.Smithy;
    protected override string ClosedTerm => "smithy_no_item";

    protected override bool IsClosed => base.IsClosed || FindWork() is null;

    static EquipmentPlayerItem? FindWork()
    {
        List<EquipmentPlayerItem> items = PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: true);
        return items.Find(static item => item.IsEquipped() && item.CanEnhanceNow()) ?? items.Find(static item => item.IsEquipped())
            ?? (TutorialManager.Instance.IsTutorialCompleted(TutorialGroupType.start_n) ? items.FirstOrDefault() : null);
    }

    protected override void OnClickBuilding()
    {
        if (FindWork() is { } item && Navigator.Current.CanOpen(Screen)) Navigator.Current.Open(Screen, item);
        else Greet();
    }
}

/// <summary>The other half of the market, with its own door.</summary>
sealed class SoulMarket : OldBuilding
{
    protected override string Picture => "soul_market";
    protected override string TitleTerm => "soulmarket_title";
    protected override bool IsClosed => !Navigator.Current.CanOpen(GameNavigator.Market) || !MarketDialog.IsSoulMarketOpen;

    protected override void OnClickBuilding()
    {
        if (Navigator.Current.CanOpen(GameNavigator.Market)) Navigator.Current.Open(GameNavigator.Market, MarketViewMode.Soul);
        else Greet();
    }
}

sealed class TowerBuilding : OldBuilding
{
    protected override string Picture => "trials";
    protected override string TitleTerm => "tower_title";
    protected override string Screen => "Tower";
    protected override bool IsClosed => base.IsClosed || !TowerMenuItem.IsReached;

    protected override void OnClickBuilding()
    {
        if (TowerMenuItem.IsReached) base.OnClickBuilding();
        else TowerMenuItem.TellLevel();
    }
}

/// <summary>What the camp finds on the road is collected in the campaign screen.</summary>
sealed class Camp : BaseBuilding
{
    protected override string Screen => "Campaign";
    protected override string ClosedTerm => "camp_closed";
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.tent;
    protected override string TitleTerm => "camp";
}

sealed class Barracks : BaseBuilding
{
    /// <summary>No padlock, because it would promise that the player can do something to open the barracks.</summary>
    protected override bool IsClosed => false;

    public override BaseBuildingType GetBuildingType() => BaseBuildingType.barracks;
    protected override string TitleTerm => "bu_barracks_ti";
}
