namespace Tyrmoria.Core;

/// <summary>Limits and rates of the game that no table holds, and the records that code has to know by name.</summary>
public static class Constants
{
    public const double MinuteInMs = 60000;
    public const int MaxSquadsInPlayerArmy = 5;
    public const int MaxLootboxesSlots = 4;
    public const int ScrollsExchangeRate = 10;
    public const int DustFuseRate = 10;
    public const int SoulsExchangeRate = 10;
    public const int RaidSandCost = 1;
    public const int MaxSimpleFxOnUnitAmount = 3;
    /// <summary>Seconds that a tip of the loading screen stays.</summary>
    public const float LoadingTooltipsPeriod = 5;
    public static readonly TimeSpan FBAvatarRefreshCooldown = TimeSpan.FromDays(7);
    public const int OnlineStatusTimeInSec = 65;
    public const int LoginRewardsPerCycle = 30;
    public const float SoulAndCurrencyIconScale = 0.88f;
    public const float AccountExperienceIconScale = 0.8f;
    public const int ReferralsMaximum = 999;
    public const int MaxUnitLevel = 60;
    public const int MaxAccountLevel = 120;
    public static readonly TimeSpan HeroesPowerPostDelay = TimeSpan.FromMinutes(5);
    public const ItemQuality GoldQuality = ItemQuality.Common;
    public const ItemQuality CrystalsQuality = ItemQuality.Uncommon;
    public const int PlayerNameCharactersLimit = 15;
    public const int GuildNameCharactersLimit = 20;
    public const int GuildDescriptionCharactersLimit = 80;
    public const int SoulStoneMultipleSummonAmount = 10;
    public const int GoldToRedStarChangeRank = 5;

    /// <summary>Stands for the base attack where a number names one of a hero's abilities.</summary>
    public const int BaseAttackType = 4;

    public static string BalanceLocalFilePath => DataFolder.File("balance.json");
    public static string AdOffersLocalFilePath => DataFolder.File("ad_offers.json");

    public const string HeroPeasantId = "a40726e4-23c1-4c57-837f-ad0810283c87";
    public const string HeroDwarfAutoshooterId = "9877551b-9bb4-4ce8-b5f3-8578e2965380";
    public const string HeroElfPlainsId = "02c1d37a-39c8-4be0-aeaa-519ee88c5f33";

    public const string Episode1Id = "866576f9-74e2-4fb6-9046-901b1fe145e6";
    public const string Episode2Id = "73cd2678-c62b-4f77-8205-ed64fa21793d";
    public const string Episode20Id = "b5932865-bd11-4d74-b94b-b87ba6b673ca";
    public const string Episode39Id = "395048e7-96e9-4082-88d2-2f4bbd93470b";
    public const string LastEpisodeIdSector1 = "483d057f-c8e3-4361-9ca5-2a6971b209f9";
    public const string LastEpisodeIdSector2 = "9f1c58f5-b137-43c4-9979-bee44b94c337";

    public const string Mission2Id = "b9b6da25-7f51-49a1-b995-8b3596997ece";
    public const string Mission3Id = "5cc767bf-fc5f-42a9-bd91-f3b9544596fa";
    public const string Mission4Id = "c7a610be-1057-4868-9b22-535e6cbf3f59";
    public const string Mission5Id = "1579ca22-c5db-4a2b-9364-de36555b1c9d";
    public const string Mission6Id = "3fe82df4-5207-4ee0-8f1e-9ed5ecf9233d";
    public const string Mission7Id = "ab4753bd-95ff-40d6-a043-ece9e7b4710c";
    public const string Mission8Id = "000b0572-9940-4736-ab0c-26e8a3e2d588";
    public const string Mission9Id = "335020ee-3311-4a82-953f-986adf37e1e9";
    public const string Mission10Id = "2b166c43-bb42-4b75-9ddc-e2d451c572b5";
    public const string Mission11Id = "5b968c74-a08d-4832-82d1-b51688938c86";
    public const string Mission12Id = "00abfae1-7793-40e3-8fd9-3a5ea83e186c";
    public const string Mission13Id = "5d718391-c2dc-470d-b90f-67615257d5b3";
    public const string Mission14Id = "41a82733-ebc6-435f-9784-96aad5cba9ff";
    public const string Mission15Id = "204fcaa8-bc5e-4758-96e4-f51cbc1b4349";
    public const string Mission16Id = "5dac1b7e-8440-476a-a0b6-c22c059c2975";
    public const string Mission17Id = "f98bc086-3c61-4a91-92b2-9ecef9a1d8f8";
    public const string MapLockMissionId = Mission8Id;

    public const string Spend100GoldQuestId = "f874648d-46ba-4cea-8406-104009053846";

    public const string GreenCrownFlagId = "57801d12-d673-45f0-bbce-c5ffa940b41d";
    public const string PurpleCrownFlagId = "ca3d9e35-d781-4f90-a947-73e9ac7cd275";
    public const string GreenXPFlagId = "ff025f00-49f0-464a-b4e8-3bce049d4d62";
    public const string PurpleXPFlagId = "54d21c27-1c4c-4806-bf8e-f927c1387abc";

    public const string FxHitId = "c662e64e-f21e-4f0d-ab97-b134bd73a8c5";
    public const string FxBlockId = "06e47c0a-18ee-412b-8d9a-56ed822ff607";
    public const string FxMissId = "84a10e72-b848-4c97-93e5-23f37af6353c";
    public const string FxCritId = "63d51abe-1f97-4935-bbd5-114231da9057";
}
