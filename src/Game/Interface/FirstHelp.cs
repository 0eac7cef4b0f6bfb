namespace Tyrmoria.Game;

/// <summary>
/// The help of a part of the game opens by itself with its screen, once ever. A screen that a lesson leads through needs none, and whoever has
/// just read one, or is asked something, meets the next one at a later visit, but never after his first fight there.
/// </summary>
static class FirstHelp
{
    static readonly TimeSpan s_Pause = TimeSpan.FromMinutes(5);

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
        if (!RequestsManager.Instance.HasToken() || !GameHelpersDataStorage.Instance.HasGameHelperForMechanic(mechanic)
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

    /// <summary>The player has found out by himself.</summary>
    public static void Know(GameHelperMechanic mechanic) => LocalPlayerPrefs.SetGlobalBool(mechanic.ToString(), true);

    static void Remember(GameHelperMechanic mechanic)
    {
        Know(mechanic);
        LocalPlayerPrefs.SetGlobalTimeUtc(nameof(FirstHelp), ServerTime.UtcNow);
    }
}
