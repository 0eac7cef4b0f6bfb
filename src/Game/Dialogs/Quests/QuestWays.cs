namespace Tyrmoria.Game;

/// <summary>Where daily quests are done.</summary>
static class QuestWays
{
    static PlayerProfile Player => PlayerProfile.Instance;

    static string? ScreenOf(QuestData quest) => quest is DailyQuestData daily ? ScreenOf(daily.Goal) : null;

    /// <summary>There is no "_" here, so the compiler names a goal that has no screen yet.</summary>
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

    /// <summary>Tells why when the way is still closed.</summary>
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
        // Heroes are raised and items strengthened in between: the quests wait below them.
        bool isOfSmithy = quest is DailyQuestData { Goal: QuestGoalDaily.EnchantEquipment };
        if (!isOfSmithy && quest is not DailyQuestData { Goal: QuestGoalDaily.LevelUpHero }) UIManager.Instance?.GetDialog<QuestsDialog>()?.Hide();
        Navigator.Current.Open(ScreenOf(quest)!, isOfSmithy ? InventoryDialog.ViewMode.Equipments : null);
        // The bags don't say where an item grows. Whoever wants another one finds it there, or behind the smithy. Empty bags say where items come
        // from: the smithy would offer dust, and that doesn't count.
        if (isOfSmithy && Player.Inventory.GetEquipmentItems(sort: false, includeEquipped: false).Count > 0
            && SmithyItemsDialog.Items.Find(static item => item.CanEnhanceNow()) is { } item) Navigator.Current.Open(ItemExploring.Smithy, item);
    }

    /// <summary>Bosses are fought together. Whoever has gone on to something else stays there.</summary>
    static void SeekGuild()
    {
        if (!Player.IsGuildAvailable() || UIManager.Instance is not { } screens || !screens.IsDialogShown<QuestsDialog>()) return;
        screens.GetDialog<QuestsDialog>()?.Hide();
        screens.ShowDialog(typeof(GuildChooseDialog));
    }
}
