using System.Collections;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The interface over the map: the button to the castle, and the time of the sieges.</summary>
sealed partial class MapCanvas : Behaviour
{
    /// <summary>After this many seconds the server is asked again, and then ever more rarely.</summary>
    const float FirstWait = 60;

    [FromLayout] Widget m_SiegeTimer = null!;
    [FromLayout] Countdown m_SiegeTimerText = null!;
    [FromLayout] Widget[] m_Corner = null!;

    float m_NextWait;

    static SiegeManager Sieges => SiegeManager.Instance;

    static MapCanvas? s_Shown;

    protected override void OnEnabled() => s_Shown = this;
    protected override void OnDisabled() => s_Shown = null;

    /// <summary>Whether this part of the window isn't covered by the buttons over the map.</summary>
    public static bool LeavesFree(SKRect area) =>
        s_Shown is not { } map || !(map.m_SiegeTimer.ActiveSelf && map.m_SiegeTimer.WorldBox.IntersectsWith(area))
            && !Array.Exists(map.m_Corner, corner => corner.WorldBox.IntersectsWith(area));

    /// <summary>A siege has begun or ended while the map is open.</summary>
    public static event Action? OnSiegeStateChange;

    /// <summary>Updates the map when the game has just learned where the guild fights.</summary>
    internal static void ShowBesieged() => OnSiegeStateChange.RaiseSafely();

    protected override void Start() => SetSiegeView();

    /// <summary>From the lists of a siege the player can open other guilds and join them. This clears the data of the sieges, so it is loaded again.</summary>
    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGuildInfoChanged))]
    void OnGuildChanged()
    {
        if (PlayerProfile.Instance.IsInGuild()) Sieges.UpdateForMap(TellSiegeState);
        else Sieges.TryUpdateSeasonMapInfo(TellSiegeState);
    }

    /// <summary>Shows the time to the end of the siege, or to the next one.</summary>
    void SetSiegeView()
    {
        bool isActive = Sieges.IsSiegeActive();
        DateTime end = isActive ? Sieges.CurrentSiegeEnd : Sieges.GetNextSeasonStartTime();
        bool isKnown = end > ServerTime.UtcNow;
        m_SiegeTimer.SetActive(isKnown);
        if (isKnown)
        {
            m_NextWait = 0;
            m_SiegeTimerText.Show(end, () => OnTimeOver(isActive),
                left => Localization.Format(isActive ? "siege_map_update" : "siege_starts_in", UIHelper.TimeLeft(left)));
        }
        else StartRoutine(AskLater());
        if (PlayerProfile.Instance.IsInGuild()) FirstHelp.TryForceShowGameHelperDialog(GameHelperMechanic.Siege);
    }

    void OnTimeOver(bool wasActive)
    {
        if (wasActive && !UIManager.Instance!.IsAnyDialogShown()) Navigator.Tell("notify_siege_ended");
        StartRoutine(AskWhatCame());
    }

    /// <summary>Asks the server for the new state, but only when the time is surely over by the server's clock too.</summary>
    IEnumerator AskWhatCame()
    {
        yield return Wait.RealSeconds((float)SiegeManager.Doubt.TotalSeconds);
        UIManager manager = UIManager.Instance!;
        manager.ShowGlobalLoadingIndicator();
        manager.ShowGlobalLockPanel();
        Sieges.TryUpdateSeasonMapInfo(() =>
        {
            manager.HideGlobalLoadingIndicator();
            manager.HideGlobalLockPanel();
            TellSiegeState();
        });
    }

    /// <summary>Asks again later, because the server doesn't know the next siege yet.</summary>
    IEnumerator AskLater()
    {
        yield return Wait.RealSeconds(m_NextWait);
        m_NextWait = MathF.Max(FirstWait, m_NextWait * 2);
        Sieges.TryUpdateSeasonMapInfo(TellSiegeState);
    }

    void TellSiegeState()
    {
        // The answer may come when the map has closed.
        if (!Object.ActiveInTree) return;
        SetSiegeView();
        OnSiegeStateChange.RaiseSafely();
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Siege);
    void OnClickToBase() => UIManager.Instance?.LoadScene(SceneNames.Castle);
}
