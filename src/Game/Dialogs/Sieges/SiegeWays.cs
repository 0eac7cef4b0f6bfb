namespace Tyrmoria.Game;

/// <summary>The buttons that lead on after the battle of a siege.</summary>
static class SiegeWays
{
    /// <summary>Back to the same siege, which opens over the map.</summary>
    public static ResultButton Again(EpisodeData? episode) =>
        new("btn_retry", ButtonStyle.Go, () => Leave(() => (Map.EpisodeToFocus, Map.NeedToShowStartSiegeDialog) = (episode?.Id, true)))
        {
            Price = SiegeKind.HasFreeAttempt ? Cost.Free : Cost.Of(GameData.Instance.Global.SiegeTokenId, GameData.Instance.Global.SiegeBattleTokenPrice)
        };

    public static ResultButton ToMap() => new("btn_to_map", ButtonStyle.Plain, static () => Leave(static () => { }));

    /// <summary>To the list with all sieges of the guild.</summary>
    public static ResultButton ToGuild() =>
        new("btn_to_guild", ButtonStyle.Plain, static () => ResultButton.ToCastle(GuildEventsDialog.Screen, GuildEvents.map_control), IsBack: true);

    static void Leave(Action focus)
    {
        Map.ClearMapFocusCache();
        focus();
        UIManager.Instance?.LoadScene(SceneNames.Map);
    }
}
