/*
 * Fixes the sequence in which BalanceLoader.Load hands the balance to the tables. Load first
 * resets the storages, then calls ReadTable for one entry after another, and reads the
 * configuration and the rules only when the list is done. An entry is the storage's shared
 * Instance, so a lookup made during reading finds what the earlier entries have stored.
 */
namespace Tyrmoria.Balance;

/// <summary>
/// Every table of a balance, in the order of reading: records look up records of the tables above them while they are read.
/// </summary>
public static class BalanceTables
{
    /// <summary>
    /// Built on first use and kept. Moving an entry can break reading without a compile error:
    /// materials look up units to attach souls and cards, loots look up equipment and materials to
    /// find their type, and dungeons drop rungs that the dungeon missions above them don't hold.
    /// </summary>
    public static IReadOnlyList<IDataStorage> InOrder => field ??=
    [
        EpisodesDataStorage.Instance,
        SectorsDataStorage.Instance,
        EquipmentDataStorage.Instance,
        VFxDataStorage.Instance,
        SquadsDataStorage.Instance,
        MissionsDataStorage.Instance,
        ProjectilesDataStorage.Instance,
        UnitsDataStorage.Instance,
        SoulStonesDataStorage.Instance,
        MaterialsDataStorage.Instance,
        AbilityPriorityModifierDataStorage.Instance,
        AbilitiesDataStorage.Instance,
        ShopDataStorage.Instance,
        LootboxesDataStorage.Instance,
        LootsDataStorage.Instance,
        TimersDataStorage.Instance,
        DynamicObjectsDataStorage.Instance,
        SpawnsDataStorage.Instance,
        ScoutMissionsDataStorage.Instance,
        MainQuestsDataStorage.Instance,
        DailyQuestsDataStorage.Instance,
        RepetitiveQuestsDataStorage.Instance,
        LoginQuestsDataStorage.Instance,
        TestSquadsDataStorage.Instance,
        TestMissionsDataStorage.Instance,
        MailboxDataStorage.Instance,
        CountriesDataStorage.Instance,
        GuildIconsDataStorage.Instance,
        WorldBossMissionsDataStorage.Instance,
        GuildChestsDataStorage.Instance,
        StoryDialoguesDataStorage.Instance,
        SoundsDataStorage.Instance,
        GameProgressDataStorage.Instance,
        GameHelpersDataStorage.Instance,
        DealsDataStorage.Instance,
        AlchemyEventsDataStorage.Instance,
        FieldOfDreamsEventDataStorage.Instance,
        FieldOfDreamsQuestsDataStorage.Instance,
        EquipmentSetsDataStorage.Instance,
        AttackModifiersStorage.Instance,
        EquipmentAttributesDataStorage.Instance,
        DungeonMissionsDataStorage.Instance,
        DungeonsDataStorage.Instance,
        PlayerAvatarsDataStorage.Instance,
        TitlesDataStorage.Instance,
        TowerStagesDataStorage.Instance
    ];
}
