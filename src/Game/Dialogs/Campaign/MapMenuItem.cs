namespace Tyrmoria.Game;

/// <summary>The card that leads to the world map.</summary>
public sealed class MapMenuItem : BattleMenuItem
{
    protected override bool IsOpen => MapScene.IsOpen;
    protected override bool HasNews => UINotificationsManager.Instance.HasMapNotification();
    protected override string State => IsOpen ? Localization.Get(IsEmpty ? "map_no_chests" : "map_hint") : MapScene.OpensAfter;

    /// <summary>Whether the player has taken everything from the map. Then the card doesn't promise more.</summary>
    static bool IsEmpty => PlayerProfile.Instance is { MapRewardsSpawnIds.Count: 0 } player && !player.NeedRefreshMapRewards()
        && !ScoutManager.Instance.ScoutMissions.Exists(static find => find.IsAvailable());

    public override void OnClickItem() => MapScene.Enter();
}
