using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Friends play as well: what they do is seen on a screen that stands open.</summary>
public sealed class SharedScreensTests : GameTest
{
    const string Guild = """
        {"guild": {"id": "five_more_minutes", "name": "Five More Minutes", "country_id": "green_wood", "avatar_id": "emblem_lantern", "required_level": 12,
        "privacy": 1, "time_zone": 0, "members_count": 23, "guild_keys": 1, "guild_chest": "guild_chest", "level": 6, "guild_coins": 1, "total_power": 1}}
        """;

    const string Founded = """
        {"guilds": [{"id": "soup", "name": "Soup Club", "country_id": "green_wood", "avatar_id": "emblem_lantern", "required_level": 1,
        "privacy": 0, "time_zone": 0, "members_count": 1, "guild_keys": 0, "guild_chest": "guild_chest", "level": 1, "guild_coins": 0, "total_power": 1}]}
        """;

    const string Rosie = """
        {"members": [{"id": "rosie", "name": "Rosie", "avatar_id": "avatar_owl", "level": 9, "role": 0, "pvp_rank": 700, "online": true,
        "last_online": "2026-05-14T18:20:00Z", "guild_current_chest_input": 1, "guild_total_chest_input": 1}]}
        """;

    [Theory]
    [InlineData("WorldBossMissionDialog/wounded", "GUILDS.BOSS.INFO", """{"world_boss": {"stage": 4, "progress": 81}}""", "19")]
    [InlineData("GuildEventsDialog/bosses", "GUILDS.BOSS.LIST", """{"world_bosses": [], "own_guild": ""}""", "")]
    [InlineData("ScoutMissionDialog/help", "SCOUT.MISSION.INFO", """{"damage": 83}""", "83")]
    [InlineData("GuildViewDialog/leader", "GUILDS.INFO", Guild, "23/30")]
    [InlineData("GuildChooseDialog/many", "GUILDS.RECOMENDATIONS", Founded, "Soup Club")]
    [InlineData("GuildMembersDialog/member", "GUILDS.MEMBERS", Rosie, "Rosie")]
    [InlineData("StartSiegeDialog/usual", "EPISODES.SIEGE.EPISODE.INFO", """{"damage_multiplier_step": 2, "total_damage": 7654321}""", "7 654 321")]
    public void What_a_friend_does_is_seen_without_opening_the_screen_anew(string screen, string action, string told, string words)
    {
        Preview.Play(Preview.Find(screen)!, Host);
        Host.Run(1.5);
        string[] before = Read();
        JsonObject reply = JsonNode.Parse(told)!.AsObject();
        ScriptedLine line = ScriptedLine.Use((action, _ => (JsonObject)reply.DeepClone()),
            ("EPISODES.SIEGE.RATINGS.GLOBAL", static _ => new() { ["rating"] = new JsonArray() }),
            (ApiRoute.Time, static _ => new() { ["time"] = ServerTime.UtcNow.ToString("O") }));
        RequestsManager.Instance.StartPingLoop();
        Host.Run(1);
        Assert.Equal(1, line.Sent.Count(sent => sent == action));
        string[] news = [.. Read().Except(before)];
        Assert.True(news.Any(text => text.Contains(words, StringComparison.Ordinal)), string.Join(" | ", news));
        Assert.False(UIManager.Instance!.GetTopDialog()!.IsLocked());
        Assert.Empty(Complaints);
    }

    /// <summary>Twice a minute something had vanished and grown anew.</summary>
    [Theory]
    [InlineData("WorldBossMissionDialog/wounded"), InlineData("GuildEventsDialog/bosses"), InlineData("ScoutMissionDialog/help")]
    [InlineData("GuildViewDialog/leader"), InlineData("GuildChooseDialog/many"), InlineData("GuildMembersDialog/member"), InlineData("StartSiegeDialog/usual")]
    public void Without_news_nothing_moves(string screen)
    {
        Preview.Play(Preview.Find(screen)!, Host);
        Host.Run(2);
        string[] before = Look();
        UIManager.Instance!.GetTopDialog()!.AskAgain();
        Host.Run(0.1);
        Assert.Equal(before, Look());

        static string[] Look() => [.. Read(), .. Shown<Bar>([UIManager.Instance!.GetTopDialog()!.Object]).Select(static bar => $"{bar.Value}")];
    }

    /// <summary>The list was empty just as a player wanted to help, and looked broken. Whoever comes back later only learns how it is now.</summary>
    [Fact]
    public void Whoever_wanted_to_help_reads_that_somebody_was_faster()
    {
        Preview.Play(Preview.Find("GuildEventsDialog/scouts")!, Host);
        Host.Run(1.5);
        GuildEventsDialog dialog = UIManager.Instance!.GetDialog<GuildEventsDialog>()!;
        ScoutManager.Instance.ParseSharedScoutMissions(new() { ["missions"] = new JsonArray() });
        for (int i = 0; i < 2; i++)
        {
            dialog.AskAgain();
            Host.Run(0.2);
            Assert.Contains(Localization.Get("scouts_faster"), Read());
        }
        dialog.Hide();
        Host.Run(0.5);
        dialog.Show(GuildEvents.scout);
        Host.Run(0.5);
        Assert.Contains(Localization.Get("scouts_empty"), Read());
    }

    static string[] Read() => [.. Shown<Label>([UIManager.Instance!.GetTopDialog()!.Object]).Select(static label => label.Text)];
}
