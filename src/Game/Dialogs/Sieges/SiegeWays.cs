namespace Tyrmoria.Game;

/// <summary>Where a fight at a wall leads to.</summary>
static class SiegeWays
{
    /// <summary>To the same wall, which opens over the map.</summary>
    public static ResultButton Again(EpisodeData? episode) =>
        new("btn_retry", ButtonStyle.Go, () => Leave(() => (Map.EpisodeToFocus, Map.NeedToShowStartSiegeDialog) = (episode?.Id, true)))
        {
            Price = SiegeKind.HasFreeAttempt ? Cost.Free : Cost.Of(GameData.Instance.Global.SiegeTokenId, GameData.Instance.Global.SiegeBattleTokenPrice)
        };

    public static ResultButton ToMap() => new("btn_to_map", ButtonStyle.Plain, static () => Leave(static () => { }));

    /// <summary>Where all walls of the guild stand in one list.</summary>
    public static ResultButton ToGuild() =>
        new("btn_to_guild", ButtonStyle.Plain, static () => ResultButton.ToCastle(GuildEventsDialog.Screen, GuildEvents.map_control), IsBack: true);

    static void Leave(Action focus)
    {
        Map.ClearMapFocusCache();
        focus();
        UIManager.Instance?.LoadScene(SceneNames.Map);
    }
}
