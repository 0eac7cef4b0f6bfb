namespace Tyrmoria.Game;

/// <summary>The guild's hall. It invites a player without a guild to look for one.</summary>
sealed partial class Castle : BaseBuilding
{
    public override BaseBuildingType GetBuildingType() => BaseBuildingType.castle;
    protected override string TitleTerm => "guild_title";

    static PlayerProfile Player => PlayerProfile.Instance;
    static bool IsInvited => !Player.IsInGuild() && Player.IsGuildAvailable();

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGuildInfoChanged))]
    void OnGuildChanged()
    {
        SetNotification();
        RefreshHighlight();
    }

    protected override bool HasNotification() => !Player.IsInGuild() || base.HasNotification();
    protected override bool NeedsHighlight() => IsInvited || base.NeedsHighlight();

    protected override void OnClickBuilding()
    {
        if (Player.IsInGuild() || Player.IsGuildAvailable()) base.OnClickBuilding();
        else if (MissionsDataStorage.Instance.GetById(GameData.Instance.GuildData.RequiredMission) is { } mission) TellMission(mission);
    }
}
