namespace Tyrmoria.Game;

/// <summary>Texts and pictures of besieged places, for all views that show them.</summary>
static class SiegeLook
{
    /// <summary>A factor below this one is red: the guild's damage has hardly any effect then.</summary>
    const float Weak = 0.33f;

    static GlobalData Rules => GameData.Instance.Global;

    /// <summary>The factor by which damage is multiplied, in a colour that tells how good it is.</summary>
    public static string Factor(float factor) => UIHelper.SetTextColor(factor.ToString(Localization.Habits), factor switch
    {
        1 => TextColors.Green,
        >= Weak and < 1 => TextColors.Yellow,
        _ => TextColors.Red,
    }, withOutline: true);

    /// <param name="places">the number of places that a guild attacks at once</param>
    public static string FactorFor(int places) => Factor(Rules.GetSiegeDamageScaleFactor(places));

    /// <summary>The defender of the place, or null. A place without one can't be besieged; that is a mistake in the balance.</summary>
    public static UnitData? FindBoss(EpisodeData episode)
    {
        MissionData? mission = MissionsDataStorage.Instance.GetById(episode.SiegeMissionId);
        UnitData? boss = mission?.GetSiegeBoss();
        if (boss is null) Log.Error($"{(mission is null ? "Siege mission not linked!" : "Siege mission without unit!")} Episode '{episode.Id}'");
        return boss;
    }

    /// <summary>The background of the fight for the place.</summary>
    public static string GroundOf(EpisodeData episode) =>
        ResourcesHelper.GetBattleBackground(MissionsDataStorage.Instance.GetById(episode.SiegeMissionId)?.Background ?? BattleBackgroundType.Default);

    /// <summary>What the guild that holds the place gets each day.</summary>
    public static (string Name, int Amount) RewardOf(EpisodeData episode) => MaterialsDataStorage.Instance.GetById(episode.SiegeMaterialIdReward) switch
    {
        { } material => (material.GetFullName(), episode.SiegeMaterialRewardAmount),
        _ when episode.SiegeCrystalsReward > 0 => (Localization.Get("crystals"), episode.SiegeCrystalsReward),
        _ => (Localization.Get("gold"), episode.SiegeGoldReward),
    };

    public static void ShowReward(this Icon icon, EpisodeData episode) => icon.Drawing = ResourcesHelper.GetSprite(episode.GetEpisodeRewardIconPath());

    /// <summary>The emblem of the guild that holds the place, or an empty shield.</summary>
    public static void ShowHolder(this Icon icon, string episodeId) =>
        icon.Drawing = ResourcesHelper.GetGuildAvatar(SiegeManager.Instance.GetEpisodeSiegeInfo(episodeId)?.m_ControlGuildIcon) ?? "i_emblem_none";

    /// <summary>Whether the player's guild holds the place. Such places are also marked in gold, because another guild may have the same emblem.</summary>
    public static bool IsOwn(string episodeId) =>
        PlayerProfile.Instance.IsInGuild() && SiegeManager.Instance.GetEpisodeSiegeInfo(episodeId)?.m_ControlGuildName == PlayerProfile.Instance.GuildName;

    /// <summary>Defenders without a race have no icon.</summary>
    public static void ShowRace(this Icon icon, UnitData boss)
    {
        icon.Drawing = ResourcesHelper.GetRaceIcon(boss.Race, light: false);
        icon.SetActive(icon.Drawing is not null);
    }

    public static bool IsSiegeOpen => PlayerProfile.Instance.IsInGuild() && SiegeManager.Instance.IsSiegeActive();

    /// <summary>Whether the player may look at sieges now; if not, a notice says why.</summary>
    public static bool CanBesiege()
    {
        if (IsSiegeOpen) return true;
        if (PlayerProfile.Instance.IsInGuild()) Navigator.Tell("siege_is_not_active");
        else Helper.NotifyGuildRequire();
        return false;
    }
}
