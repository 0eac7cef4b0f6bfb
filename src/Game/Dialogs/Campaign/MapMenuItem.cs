namespace Tyrmoria.Game;

/// <summary>The way to the world map.</summary>
public sealed class MapMenuItem : BattleMenuItem
{
    protected override bool IsOpen => MapScene.IsOpen;
    protected override bool HasNews => UINotificationsManager.Instance.HasMapNotification();
    protected override string State => IsOpen ? Localization.Get("map_hint") : MapScene.OpensAfter;

    public override void OnClickItem() => MapScene.Enter();
}
