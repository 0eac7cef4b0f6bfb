using System.Collections;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

// One class for each building. What it opens stands in BuildingScreens, and a screen's badge is the building's.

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

    /// <summary>New goods come while the player looks at the castle.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(LookForGoods());

        static IEnumerator LookForGoods()
        {
            for (;;)
            {
                yield return Wait.RealSeconds(60);
                ScreenMarks.Highlights.Update(GameNavigator.Market);
            }
        }
    }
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

/// <summary>Soup, songs and one tent that leaks: nothing to open.</summary>
sealed class Camp : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.tent;
    protected override string TitleTerm => "camp";
}

sealed class Barracks : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.barracks;
    protected override string TitleTerm => "bu_barracks_ti";
    protected override void OnClickBuilding() => Navigator.Current.Toast(Localization.Get("soon_in_the_game_hint"));
}
