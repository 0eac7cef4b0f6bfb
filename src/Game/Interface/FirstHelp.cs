namespace Tyrmoria.Game;

/// <summary>
/// The help of a part of the game opens by itself with its screen, once ever. A screen that a lesson leads through needs none, and whoever has
/// just read one, or is asked something, meets the next one at a later visit, but never after his first fight there.
/// </summary>
static class FirstHelp
{
    static readonly TimeSpan s_Pause = TimeSpan.FromMinutes(5);

    /// <summary>Whose castle is older and comes to this machine for the first time has read elsewhere, or found out, what he has used since.</summary>
    static readonly TimeSpan s_New = TimeSpan.FromDays(2);

    /// <summary>By the names of their classes; it holds for derived classes too. Milestones and a closed mine say by themselves what they are.</summary>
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

    /// <summary>Opens late in the frame: by then it is known what else has opened with the screen. The last one asked for counts.</summary>
    public static void TryForceShowGameHelperDialog(GameHelperMechanic mechanic)
    {
        // Without a server behind it, a screen is a preview.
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
        // Both ways: a clock that was set back must not keep the help away for long.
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
    /// The player has found out by himself: each place tells when he has used it. Its help had perhaps to wait at that visit, and would explain to him
    /// later what he has done long ago.
    /// </summary>
    public static void Know(GameHelperMechanic mechanic) => LocalPlayerPrefs.SetGlobalBool(mechanic.ToString(), true);

    static void Remember(GameHelperMechanic mechanic)
    {
        Know(mechanic);
        LocalPlayerPrefs.SetGlobalTimeUtc(nameof(FirstHelp), ServerTime.UtcNow);
    }
}
