namespace Tyrmoria.Game;

/// <summary>
/// Opens the help of a part of the game automatically with its screen, once ever. A screen that a lesson explains needs none. If the player has just read
/// another help, or a question is open, the help waits for a later visit. The help of fights that cost something doesn't wait after another one, so that it is
/// read before the first fight there.
/// </summary>
static class FirstHelp
{
    static readonly TimeSpan s_Pause = TimeSpan.FromMinutes(5);

    /// <summary>
    /// If a castle is older than this when it is opened on this machine for the first time, the player has already read about the parts of the game used so
    /// far, or has understood them without help.
    /// </summary>
    static readonly TimeSpan s_New = TimeSpan.FromDays(2);

    /// <summary>
    /// The dialogs with a help, by the names of their classes; derived classes are included. The milestones and a closed mine explain themselves.
    /// </summary>
    static readonly Dictionary<string, GameHelperMechanic> s_Dialogs = new()
    {
        ["MageTowerDialog"] = GameHelperMechanic.MageTower,
        ["EquipmentEnhanceDialog"] = GameHelperMechanic.SmithyEnhance,
        ["MarketDialog"] = GameHelperMechanic.Market,
        ["HeroesCollectionDialog"] = GameHelperMechanic.Army,
        ["HeroInfoDialog"] = GameHelperMechanic.Heroes,
        ["GuildChooseDialog"] = GameHelperMechanic.Castle,
        ["EndlessDungeonsListDialog"] = GameHelperMechanic.Dungeons,
        ["CampaignMissionDialog"] = GameHelperMechanic.IdleGrind,
        ["CastleDialog"] = GameHelperMechanic.Pvp,
        ["StartSiegeDialog"] = GameHelperMechanic.Siege,
        ["RatingDialog"] = GameHelperMechanic.Ratings,
        ["TowerDialog"] = GameHelperMechanic.Tower,
    };

    /// <summary>These explain fights that cost a ticket, a try or energy.</summary>
    static readonly HashSet<GameHelperMechanic> s_CannotWait =
    [
        GameHelperMechanic.Dungeons, GameHelperMechanic.Pvp, GameHelperMechanic.Siege, GameHelperMechanic.Tower
    ];

    static readonly Action s_Open = Open;
    static GameHelperMechanic s_Wanted;

    public static void ShowFor(BaseDialog dialog)
    {
        for (Type? type = dialog.GetType(); type is not null; type = type.BaseType)
            if (s_Dialogs.TryGetValue(type.Name, out GameHelperMechanic mechanic)) TryForceShowGameHelperDialog(mechanic);
    }

    /// <summary>
    /// Opens the help late in the frame, because only then is it known what else has opened with the screen. If several are requested, the last one opens.
    /// </summary>
    public static void TryForceShowGameHelperDialog(GameHelperMechanic mechanic)
    {
        // Without a server the screen is only a preview.
        if (!RequestsManager.Instance.HasToken()) return;
        KnowWhatIsOld();
        if (!GameHelpersDataStorage.Instance.HasGameHelperForMechanic(mechanic)
            || LocalPlayerPrefs.GetGlobalBool(mechanic.ToString())) return;
        if (TutorialManager.Instance.IsActive())
        {
            Remember(mechanic);
            return;
        }
        s_Wanted = mechanic;
        FrameLoop.OncePerFrame(s_Open);
    }

    static void Open()
    {
        if (UIManager.Instance is not { IsUpdatePanelShown: false } manager || manager.GetTopDialog() is { UseBackShadow: true }) return;
        // The absolute difference, because a clock that was set back must not keep the help away for long.
        if (!s_CannotWait.Contains(s_Wanted)
            && (ServerTime.UtcNow - LocalPlayerPrefs.GetGlobalTimeUtc(nameof(FirstHelp), DateTime.MinValue)).Duration() < s_Pause) return;
        Remember(s_Wanted);
        manager.GetDialog<GameHelperDialog>()?.Show(s_Wanted);
    }

    static void KnowWhatIsOld()
    {
        if (LocalPlayerPrefs.HasGlobalPref(nameof(FirstHelp)) || ServerTime.UtcNow - Player.RegistrationDate < s_New) return;
        foreach (GameHelperMechanic mechanic in GameHelpersDataStorage.Instance.m_GameHelpers.Keys.Where(HasUsed)) Know(mechanic);
        LocalPlayerPrefs.SetGlobalTimeUtc(nameof(FirstHelp), DateTime.UnixEpoch);
    }

    static bool HasUsed(GameHelperMechanic mechanic) => mechanic switch
    {
        GameHelperMechanic.MageTower => Has(BaseBuildingType.mage_tower),
        GameHelperMechanic.Market => Has(BaseBuildingType.market),
        GameHelperMechanic.SoulMarket => Player.IsMissionCompleted(GameData.Instance.SoulMarket.RequiredMission, MissionDifficulty.Normal),
        GameHelperMechanic.AcademyUnitRankUp or GameHelperMechanic.AcademyAbilityLevelUp or GameHelperMechanic.HeroesDecomposition
            => Has(BaseBuildingType.academy),
        GameHelperMechanic.Castle or GameHelperMechanic.Siege => Player.IsInGuild(),
        GameHelperMechanic.Dungeons => Has(BaseBuildingType.dungeons),
        GameHelperMechanic.Ratings => Has(BaseBuildingType.ratings),
        GameHelperMechanic.Mine => Has(BaseBuildingType.mine),
        GameHelperMechanic.EventAlchemy or GameHelperMechanic.EventFieldOfDreams => Has(BaseBuildingType.portal),
        GameHelperMechanic.Pvp => Player.IsQualified(),
        GameHelperMechanic.Tower => Player.Tower.MaximumCompletedTowerOrder >= 0,
        _ => true,
    };

    static PlayerProfile Player => PlayerProfile.Instance;
    static bool Has(BaseBuildingType building) => Player.Base.IsBuildingRepaired(building);

    /// <summary>
    /// Marks a help as known, because the player has already used this part of the game. Otherwise a help that had to wait at that visit would explain later
    /// what the player has done long ago.
    /// </summary>
    public static void Know(GameHelperMechanic mechanic) => LocalPlayerPrefs.SetGlobalBool(mechanic.ToString(), true);

    static void Remember(GameHelperMechanic mechanic)
    {
        Know(mechanic);
        LocalPlayerPrefs.SetGlobalTimeUtc(nameof(FirstHelp), ServerTime.UtcNow);
    }
}
