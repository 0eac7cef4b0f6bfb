namespace Tyrmoria.Game;

/// <summary>The way to the world map.</summary>
public sealed class MapMenuItem : BattleMenuItem
{
    protected override bool IsOpen => MapScene.IsOpen;
    protected override bool HasNews => UINotificationsManager.Instance.HasMapNotification();
    protected override string State => IsOpen ? Localization.Get(IsEmpty ? "map_no_chests" : "map_hint") : MapScene.OpensAfter;

    /// <summary>Whoever has just taken all that lay there isn't sent back for more.</summary>
    static bool IsEmpty => PlayerProfile.Instance is { MapRewardsSpawnIds.Count: 0 } player && !player.NeedRefreshMapRewards()
        && !ScoutManager.Instance.ScoutMissions.Exists(static find => find.IsAvailable());

    public override void OnClickItem() => MapScene.Enter();
}
