namespace Tyrmoria.Client;

/// <summary>Says where crystals come from. Places that the player can't visit yet aren't named.</summary>
public static class CrystalSources
{
    static string Words()
    {
        List<string> open = [];
        if (QuestsManager.Instance.IsQuestsAvailable()) open.Add(Localization.Get("quests_title"));
        if (PlayerProfile.Instance.MineInfo.IsOpened()) open.Add(Localization.Get("building_mine"));
        if (open.Count > 0) return Localization.Format("crystals_come_from", UIHelper.List(open));
        MissionData? first = MissionsDataStorage.Instance.GetById(GameData.Instance.PlayerData.QuestsRequiredMission);
        return Localization.Format("crystals_come_later", first?.GetMissionNumber());
    }

    public static void Tell() => Navigator.Current.Toast(Words());

    /// <summary>The notice for a player who has too few crystals: it says where more come from.</summary>
    public static string NotEnough() => Localization.Format("alert_need_diamond", Words());
}
