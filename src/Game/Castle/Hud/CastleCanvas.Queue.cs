using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>A scene that leads to the castle can say what is to be open there.</summary>
sealed partial class CastleCanvas
{
    public enum DialogTypes
    {
        Default = -1,
        StartScoutMission = 2, CastleDialog = 3, HeroCollectionDialog = 4, MailDialog = 5, WorldBossMissionDialog = 6, GuildEventWorldBossesDialog = 7, EndlessDungeonListDialog = 8,
        FriendListDialog = 10, EndlessDungeonsListDialog = 11, StartSiegeDialog = 12, GuildEventDialogMapControlTab = 13, GuildEventDialogSharedScoutsTab = 14,
        DefeatHelperHeroesDialog = 15, DefeatHelperEquipmentDialog = 16, DefeatHelperGrindDialog = 17, DefeatHelperAbilitiesDialog = 18, TowerDialog = 19,
    }

    /// <summary>The screen of each request. One that takes more than its name gets the mission's id, a hero or a tab.</summary>
    static readonly Dictionary<DialogTypes, string> s_Screens = new()
    {
        [DialogTypes.StartScoutMission] = "ScoutMission",
        [DialogTypes.CastleDialog] = "Castle",
        [DialogTypes.HeroCollectionDialog] = "HeroesCollection",
        [DialogTypes.MailDialog] = "Mail",
        [DialogTypes.WorldBossMissionDialog] = "WorldBossMission",
        [DialogTypes.GuildEventWorldBossesDialog] = "GuildEvents",
        [DialogTypes.GuildEventDialogMapControlTab] = "GuildEvents",
        [DialogTypes.GuildEventDialogSharedScoutsTab] = "GuildEvents",
        [DialogTypes.EndlessDungeonListDialog] = "EndlessDungeonsList",
        [DialogTypes.EndlessDungeonsListDialog] = "EndlessDungeonsList",
        [DialogTypes.FriendListDialog] = "Social",
        [DialogTypes.StartSiegeDialog] = "StartSiege",
        [DialogTypes.DefeatHelperHeroesDialog] = "HeroInfo",
        [DialogTypes.DefeatHelperEquipmentDialog] = "HeroInfo",
        [DialogTypes.DefeatHelperGrindDialog] = "Campaign",
        [DialogTypes.DefeatHelperAbilitiesDialog] = "AcademyFuse",
        [DialogTypes.TowerDialog] = "Tower",
    };

    static DialogTypes m_MissionDialog = DialogTypes.Default;
    static string? m_MissionToShow;

    /// <summary>Opens with the next castle, once.</summary>
    public static void SetActiveDialog(string? missionId, DialogTypes dialog) => (m_MissionToShow, m_MissionDialog) = (missionId, dialog);

    static void OpenQueuedDialog()
    {
        (DialogTypes dialog, string? mission) = (m_MissionDialog, m_MissionToShow);
        SetActiveDialog(null, DialogTypes.Default);
        if (s_Screens.TryGetValue(dialog, out string? screen) && Navigator.Current.CanOpen(screen)) Navigator.Current.Open(screen, Subject(dialog, mission));
    }

    static object? Subject(DialogTypes dialog, string? mission) => dialog switch
    {
        // Tabs of the guild's events.
        DialogTypes.GuildEventDialogSharedScoutsTab => 0,
        DialogTypes.GuildEventWorldBossesDialog => 1,
        DialogTypes.GuildEventDialogMapControlTab => 2,
        // The one who needs help most.
        DialogTypes.DefeatHelperHeroesDialog or DialogTypes.DefeatHelperEquipmentDialog =>
            PlayerProfile.Instance.GetArmyUnitsList(PlayerArmyType.Default).MinBy(static hero => hero.GetPower()),
        _ => mission,
    };
}
