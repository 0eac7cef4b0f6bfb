/*
 * Checks the lookups in the configuration: caps, prices by step, unlocking missions and catalogue
 * defaults. Most assertions send several inputs through one method and compare the results in the
 * same order, with inputs before and after the table among them. Every test loads its balance
 * first, and Global is read anew at each use, so it belongs to the latest load.
 */
namespace Tyrmoria.Balance.Tests;

public class ConfigTests
{
    static GlobalData Global => GameData.Instance.Global;

    [Fact]
    public void Levels_and_ranks_have_caps()
    {
        SmallBalance.Load();
        Assert.Equal([1, 2, 3, 3], new[] { 10, 15, 21, 99 }.Select(Global.GetUnitMaxRank));
        // A rank that the table lacks has a maximum level of 0, not that of the highest rank. The
        // ability cap by rank behaves otherwise and still gives 1 for rank 9.
        Assert.Equal((20, 0, 120), (Global.GetUnitMaxLevel(2), Global.GetUnitMaxLevel(7), Global.MaxAccountLevel));
        Assert.Equal([0, 2], new[] { Rarity.Common, Rarity.Uncommon }.Select(rarity => Global.GetUnitAbilityMaxLevel(3, rarity)));
        Assert.Equal(1, Global.GetUnitAbilityMaxLevelByRank(9));
    }

    [Fact]
    public void Steps_outside_a_table_use_its_nearest_entry()
    {
        SmallBalance.Load();
        GameData game = GameData.Instance;
        // A step below 0 takes the first entry and one past the end takes the last, so -1 costs 0
        // and 7 costs 20.
        Assert.Equal([0, 0, 20, 20], new[] { -1, 0, 2, 7 }.Select(game.PlayerData.GetRenamePrice));
        Assert.Equal([1f, 1, 1.5f, 2, 2], new[] { -1, 1, 2, 3, 9 }.Select(Global.GetSiegeDamageScaleFactor));
        // Free attempts do not fall back on the nearest entry: -1 gives 0, although entry 0 grants
        // 3.
        Assert.Equal([0, 3, 1, 0], new[] { -1, 0, 1, 2 }.Select(game.Dungeons.GetFreeAttemptsForDayOfWeek));
        Assert.Equal([1, 1, 4], new[] { 1, 1, 25 }.Select(Global.GetPlayerMarketlevel));
        MarketRefreshPrice[] prices = game.Market.m_RefreshPrices;
        Assert.Equal([(false, 50), (true, 20), (false, 0)], prices.Select(price => (price.m_IsCrystals, price.m_Amount)));
        Assert.Equal([0, 60, 60], new[] { 0, 1, 5 }.Select(game.Mine.GetProduceTimeInSeconds));
        Assert.Equal((120, 2), (game.IdleGrind.GetMissionTicksInMinutes(), game.IdleGrind.GetInstantCollectPrice(8)));
        Assert.Equal([1, 3], Global.AdsRewards.Select(chest => chest.m_Order));
    }

    [Fact]
    public void What_has_no_price_is_not_given_away()
    {
        List<string> log = SmallBalance.Logged(() => SmallBalance.Load(document =>
        {
            // An emptied table must not read as a price of 0, which would make the thing free. A
            // rename answers Steps.NotOffered and the soul market answers null, so callers have to
            // check for both forms.
            document["config"]!["player"]!["rename"]!.AsArray().Clear();
            document["config"]!["base"]!["soul_market"]!["refresh"]!.AsArray().Clear();
        }));
        Assert.Equal(Steps.NotOffered, GameData.Instance.PlayerData.GetRenamePrice(0));
        Assert.Null(GameData.Instance.SoulMarket.GetRefreshPrice(0));
        // This table was not emptied; the small balance simply offers no guild level at this step.
        Assert.Equal(Steps.NotOffered, GameData.Instance.GuildData.GetCoinsToLevelUpAmount(3));
        Assert.Contains("Balance config: 'rename' holds no price, so that it is not offered", log);
    }

    [Fact]
    public void Buildings_that_share_a_mission_open_by_their_order()
    {
        SmallBalance.Load();
        GameData game = GameData.Instance;
        Assert.Equal(BaseBuildingType.castle, game.GetMissionBuildingToOpen("m2", MissionDifficulty.Normal));
        // The mission has to be won on the right difficulty: m2 opens the castle on Normal and
        // nothing on Hard.
        Assert.Equal(BaseBuildingType.unknown, game.GetMissionBuildingToOpen("m2", MissionDifficulty.Hard));
        Assert.Equal(BaseBuildingType.unknown, game.GetMissionBuildingToOpen("m1", MissionDifficulty.Normal));
        BaseBuildingType[] buildings = [BaseBuildingType.castle, BaseBuildingType.market, BaseBuildingType.mage_tower, BaseBuildingType.academy];
        Assert.Equal(["m2", null, "m3", null], buildings.Select(game.GetBaseBuildingUnlockingMissionId));
    }

    [Fact]
    public void Catalogues_have_defaults_and_pages()
    {
        SmallBalance.Load();
        Assert.Equal(("north", "lion"), (CountriesDataStorage.Instance.DefaultCountry!.Id, GuildIconsDataStorage.Instance.DefaultIcon!.Id));
        Assert.Equal(3, GameHelpersDataStorage.Instance.GetPagesAmount(GameHelperMechanic.Market));
        // Pages count from 0, so three pages end at index 2.
        Assert.Null(GameHelpersDataStorage.Instance.GetHelperData(GameHelperMechanic.Market, 3));
        Assert.Equal("tower_title", GameHelpersDataStorage.GetHelperTitleTerm(GameHelperMechanic.Tower));
        Assert.Equal(MailboxMailType.BossReward, MailboxDataStorage.Instance.GetById("letter")!.MailType);
    }
}
