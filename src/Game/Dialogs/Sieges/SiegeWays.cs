using Tyrmoria.Balance;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Where a fight at a wall leads to.</summary>
static class SiegeWays
{
    /// <summary>To the same wall, which opens over the map.</summary>
    public static ResultButton Again(EpisodeData? episode) => new("btn_retry", ButtonStyle.Go, () => Leave(() => (Map.EpisodeToFocus, Map.NeedToShowStartSiegeDialog) = (episode?.Id, true)));

    public static ResultButton ToMap() => new("btn_to_map", ButtonStyle.Plain, static () => Leave(static () => { }));

    public static ResultButton ToGuild() => ResultButton.ToBase("GuildEvents", "btn_to_guild");

    static void Leave(Action focus)
    {
        Map.ClearMapFocusCache();
        focus();
        UIManager.Instance?.LoadScene(SceneNames.Map);
    }
}
