namespace Tyrmoria.Core;

/// <summary>
/// Limits that several projects share and that are in no table, above all those that client and server must agree on, and the ids of records that the code
/// has to know.
/// </summary>
public static class Constants
{
    public const int MaxSquadsInPlayerArmy = 5;

    /// <summary>Places of one side's field, in columns of three. A hero stands on one of them.</summary>
    public const int CellsInArmy = 9;

    public const int MaxLootboxesSlots = 4;
    public const int MarketLots = 10;
    public const int SoulStoneMultipleSummonAmount = 10;
    public const int LoginRewardsPerCycle = 30;
    public const int GoldToRedStarChangeRank = 5;
    public const int ReferralsMaximum = 999;

    public const int PlayerNameCharactersLimit = 15;
    public const int GuildNameCharactersLimit = 20;
    public const int GuildDescriptionCharactersLimit = 80;
    public const int ChatMessageCharactersLimit = 120;
    public const int CodeCharactersLimit = 40;

    public const int OnlineStatusTimeInSec = 65;
    public static readonly TimeSpan HeroesPowerPostDelay = TimeSpan.FromMinutes(5);

    /// <summary>Seconds that a tip of the loading screen stays.</summary>
    public const float LoadingTooltipsPeriod = 5;

    /// <summary>Stands for the base attack where a number names one of a hero's abilities.</summary>
    public const int BaseAttackType = 4;

    public static string BalanceLocalFilePath => DataFolder.File("balance.json");
    public static string AdOffersLocalFilePath => DataFolder.File("ad_offers.json");

    public const string Mission6Id = "3fe82df4-5207-4ee0-8f1e-9ed5ecf9233d";
    public const string Mission11Id = "5b968c74-a08d-4832-82d1-b51688938c86";
    public const string MapLockMissionId = "000b0572-9940-4736-ab0c-26e8a3e2d588";

    public const string FxHitId = "c662e64e-f21e-4f0d-ab97-b134bd73a8c5";
}
