namespace Tyrmoria.Game;

/// <summary>Opens the screens on which daily quests are done.</summary>
static class QuestWays
{
    static PlayerProfile Player => PlayerProfile.Instance;

    static string? ScreenOf(QuestData quest) => quest is DailyQuestData daily ? ScreenOf(daily.Goal) : null;

    /// <summary>There is no default case ("_"), so the compiler reports a goal that is missing here.</summary>
    static string? ScreenOf(QuestGoalDaily goal) => goal switch
    {
        QuestGoalDaily.CompleteArenaBattle => "Arena",
        QuestGoalDaily.AttackWorldBoss => "GuildEvents",
        QuestGoalDaily.LevelUpHero => "HeroesCollection",
        QuestGoalDaily.PurchaseMarketLot => GameNavigator.Market,
        QuestGoalDaily.EnchantEquipment => "Inventory",
        QuestGoalDaily.HireHero => "MageTower",
        QuestGoalDaily.CollectGrind => "Campaign",
        QuestGoalDaily.GoToDungeon => "EndlessDungeonsList",
        <= QuestGoalDaily.CompleteAllDailyQuests or >= QuestGoalDaily.Count => null,
    };

    public static bool CanGo(QuestData quest) => ScreenOf(quest) is { } screen && Navigator.Current.CanOpen(screen);

    /// <summary>Opens the screen for this quest, or tells why it is still closed.</summary>
    public static void Go(QuestData quest)
    {
        if (!CanGo(quest)) return;
        switch (((DailyQuestData)quest).Goal)
        {
            case QuestGoalDaily.CompleteArenaBattle when !Player.IsPvPAvailable():
                Navigator.Current.Toast(MissionsDataStorage.Instance.OpensAfter(GameData.Instance.PvPData.RequiredMission));
                return;
            case QuestGoalDaily.CompleteArenaBattle when UINotificationsManager.IsPvpSeasonTimeout(): Navigator.Tell("pvp_is_not_available"); return;
            case QuestGoalDaily.AttackWorldBoss when !Player.IsInGuild(): Helper.NotifyGuildRequire(hidden: SeekGuild); return;
            case QuestGoalDaily.PurchaseMarketLot when !Player.Base.IsBuildingRepaired(BaseBuildingType.market):
                Navigator.Tell("need_to_repair_market"); return;
            case QuestGoalDaily.GoToDungeon when !Player.Base.IsBuildingRepaired(BaseBuildingType.dungeons): Navigator.Tell("need_to_repair_dungeons"); return;
        }
        // Raising a hero or enhancing an item is done quickly, so the quests stay open below those screens.
        bool isOfSmithy = quest is DailyQuestData { Goal: QuestGoalDaily.EnchantEquipment };
        if (!isOfSmithy && quest is not DailyQuestData { Goal: QuestGoalDaily.LevelUpHero }) UIManager.Instance?.GetDialog<QuestsDialog>()?.Hide();
        Navigator.Current.Open(ScreenOf(quest)!, isOfSmithy ? InventoryDialog.ViewMode.Equipments : null);
        // The bags don't tell where items are enhanced, so the smithy opens above them with an item that can be enhanced now. The player can choose
        // another one in the smithy, or in the bags behind it. If the bags are empty, the smithy stays closed: it would offer dust, which doesn't
        // count for the quest, while empty bags tell where items come from.
        if (isOfSmithy && Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false).Count > 0
            && SmithyItemsDialog.Items.Find(static item => item.CanEnhanceNow()) is { } item) Navigator.Current.Open(ItemExploring.Smithy, item);
    }

    /// <summary>Opens the list of guilds, because the boss is fought by a guild. Does nothing if the player has left the quests meanwhile.</summary>
    static void SeekGuild()
    {
        if (!Player.IsGuildAvailable() || UIManager.Instance is not { } screens || !screens.IsDialogShown<QuestsDialog>()) return;
        screens.GetDialog<QuestsDialog>()?.Hide();
        screens.ShowDialog(typeof(GuildChooseDialog));
    }
}
