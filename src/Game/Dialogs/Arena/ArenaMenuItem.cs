namespace Tyrmoria.Game;

/// <summary>The menu item of the Arena: the player's league and rating, or the reason why it is closed.</summary>
public sealed partial class ArenaMenuItem : BattleMenuItem
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static PvpManager Arena => PvpManager.Instance;

    protected override bool IsOpen => Player.IsPvPAvailable() && !Arena.IsPvpSeasonTimeout();
    protected override bool HasNews => UINotificationsManager.Instance.HasArenaNotification();

    static string OpensAfter => MissionsDataStorage.Instance.OpensAfter(GameData.Instance.PvPData.RequiredMission);

    public override bool HasMore => IsOpen && Player.GetPvpTicketsAmount() > 0;

    protected override string State => !Player.IsPvPAvailable() ? OpensAfter : !IsOpen ? Localization.Get("unavailable_general")
        : $"{Place}\n{Localization.Format("arena_tickets", Player.GetPvpTicketsAmount())}";

    static string Place => !Player.IsQualified() ? Localization.Get("player_qualified")
        : Arena.GetPlayerLeague(Player.PvpRank) is { } league ? $"{league.Name}  ·  {UIHelper.FormatLongNumber(Player.PvpRank)}"
        : UIHelper.FormatLongNumber(Player.PvpRank);

    public override void OnClickItem()
    {
        // Says early that heroes can't be led by hand in the Arena. Otherwise the player would look forward to it and then only get to watch.
        if (!Player.IsPvPAvailable()) Navigator.Current.Toast($"{OpensAfter} {Localization.Get("manual_abilities_disabled_in_pvp")}");
        else if (Arena.IsPvpSeasonTimeout()) ArenaSeason.TellPause();
        // A new season may have begun since the last request. The Arena asks the server again, and closes with a notice if there is no season.
        else Navigator.Current.Open(CastleDialog.Screen);
    }

    [Listens(typeof(PvpManager), nameof(PvpManager.OnSeasonInfoUpdated))]
    void OnSeason() => UpdateView();

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnPvpTicketsAmountChanged))]
    void OnTickets() => UpdateView();
}
