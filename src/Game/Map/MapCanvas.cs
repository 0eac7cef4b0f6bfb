using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>What stands over the map: the way back to the castle, and the time of the sieges.</summary>
sealed class MapCanvas : Behaviour
{
    [FromLayout] Widget m_SiegeTimer = null!;
    [FromLayout] Label m_SiegeTimerText = null!;

    /// <summary>A siege has begun or ended while the map is open.</summary>
    public static event Action? OnSiegeStateChange;

    protected override void Start() => SetSiegeView();

    /// <summary>The time to the end of the siege, or to the next one.</summary>
    void SetSiegeView() => m_SiegeTimer.SetActive(m_SiegeTimerText.Text.Length > 0);

    internal static void TellSiegeState() => OnSiegeStateChange.RaiseSafely();

    void OnClickToBase() => UIManager.Instance?.LoadScene(SceneNames.Castle);
}
