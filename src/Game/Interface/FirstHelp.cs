namespace Tyrmoria.Game;

/// <summary>The help of a part of the game opens by itself with its dialog, once ever.</summary>
static class FirstHelp
{
    /// <summary>By the names of their classes; it holds for derived classes too.</summary>
    static readonly Dictionary<string, GameHelperMechanic> s_Dialogs = new()
    {
        ["MageTowerDialog"] = GameHelperMechanic.MageTower,
        ["EquipmentEnhanceDialog"] = GameHelperMechanic.SmithyEnhance,
        ["MarketDialog"] = GameHelperMechanic.Market,
        ["HeroesCollectionDialog"] = GameHelperMechanic.Army,
        ["HeroInfoDialog"] = GameHelperMechanic.Heroes,
        ["GuildChooseDialog"] = GameHelperMechanic.Castle,
        ["EndlessDungeonsListDialog"] = GameHelperMechanic.Dungeons,
        ["GameProgressDialog"] = GameHelperMechanic.Progress,
        ["CampaignMissionDialog"] = GameHelperMechanic.IdleGrind,
        ["CastleDialog"] = GameHelperMechanic.Pvp,
        ["StartSiegeDialog"] = GameHelperMechanic.Siege,
        ["RatingDialog"] = GameHelperMechanic.Ratings,
        ["OpenMineDialog"] = GameHelperMechanic.Mine,
        ["TowerDialog"] = GameHelperMechanic.Tower,
    };

    public static void ShowFor(BaseDialog dialog)
    {
        for (Type? type = dialog.GetType(); type is not null; type = type.BaseType)
            if (s_Dialogs.TryGetValue(type.Name, out GameHelperMechanic mechanic)) TryForceShowGameHelperDialog(mechanic);
    }

    public static void TryForceShowGameHelperDialog(GameHelperMechanic mechanic)
    {
        string key = mechanic.ToString();
        // Without a server behind it, a screen is a preview.
        if (!RequestsManager.Instance.HasToken() || TutorialManager.Instance.IsActive() || UIManager.Instance is not { IsUpdatePanelShown: false } || LocalPlayerPrefs.GetGlobalBool(key)) return;
        if (!GameHelpersDataStorage.Instance.HasGameHelperForMechanic(mechanic)) return;
        LocalPlayerPrefs.SetGlobalBool(key, true);
        UIManager.Instance.GetDialog<GameHelperDialog>()?.Show(mechanic);
    }
}
