using System.Text.Json.Nodes;

namespace Tyrmoria.Client.Tests;

public class ChatTests : PlayerTest
{
    const string Lost = "Is anybody there?";

    static readonly List<JsonObject?> s_Replies = [];
    static readonly List<string> s_Posted = [];

    static ChatHttpManager Chat => ChatHttpManager.Instance;

    public ChatTests() : base(
        ("/chat/listCommonMessages", static _ => Next()), ("/chat/fetchCommonMessages", static _ => Next()),
        ("/chat/listGuildMessages", static _ => Said()), ("/chat/fetchGuildMessages", static _ => Said()),
        ("/chat/GuildMessage", static _ => new JsonObject { ["code"] = ErrorCode.NotInGuild }),
        ("/chat/CommonMessage", static body =>
        {
            s_Posted.Add((string)body["message"]!);
            return s_Posted.Count == 1 || s_Posted[^1] == Lost ? new JsonObject { ["code"] = 1 } : [];
        }))
    {
        s_Replies.Clear();
        s_Posted.Clear();
        Chat.Reset();
        // What another test has read stays read for good.
        foreach (ChatHttpTabType channel in (ChatHttpTabType[])[ChatHttpTabType.Common, ChatHttpTabType.Guild])
        {
            LocalPlayerPrefs.DeleteGlobalPref($"last_read_chat_{channel}");
            if (LocalGameState.CurrentGameServerInfo is not null)
                LocalPlayerPrefs.DeleteGlobalPref(LocalPlayerPrefs.FormatCurrentServerKeyName($"last_read_chat_{channel}"));
        }
    }

    /// <summary>What comes after the last one is silence.</summary>
    static JsonObject Next()
    {
        if (s_Replies.Count == 0) return Said();
        JsonObject reply = s_Replies[0]!;
        s_Replies.RemoveAt(0);
        return reply;
    }

    static JsonObject Said(params int[] numbers) => new()
    {
        ["subscribed"] = -1,
        ["mess"] = new JsonArray([.. numbers.Select(static number => (JsonNode)new JsonObject
        {
            ["mseq"] = number, ["name"] = "Nim", ["m"] = $"{number}", ["cat"] = $"2026-05-14T18:{number:00}:00Z"
        })]),
    };

    static void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.1) FrameLoop.Tick(0.1);
    }

    static string Heard => string.Join(' ', Chat.GetMessages(ChatHttpTabType.Common)!.Select(static message => message.m_Message));

    int Asked(string what) => Line.Sent.Count(name => name.Contains(what, StringComparison.Ordinal));

    [Fact]
    public void Messages_come_once_and_in_order_and_one_that_cannot_be_read_hides_only_itself()
    {
        JsonObject later = Said(7, 5, 6);
        later["mess"]!.AsArray().Add((JsonNode)new JsonObject { ["m"] = "without a number" });
        s_Replies.AddRange([Said(4, 5), later]);
        Chat.TryInit();
        Chat.StartListeningChat(ChatHttpTabType.Common, skipConnectTimeout: true);
        Pass(2);
        Assert.Equal("4 5 6 7", Heard);
        Assert.Single(Logged);
        Chat.MarkMessagesAsRead(ChatHttpTabType.Common);
        Assert.False(Chat.HasUnreadMessages());
    }

    [Fact]
    public void Whoever_was_sent_out_of_a_guild_hears_of_it_when_speaking_there()
    {
        PlayerProfile.Instance.SetGuild("chairs", GuildRole.Member, "Spare Chairs", null);
        Chat.TryInit();
        Chat.PostMessage(ChatHttpTabType.Guild, "Hello?");
        Pass(1);
        Assert.False(PlayerProfile.Instance.IsInGuild());
        Assert.Equal((1, 0), (Asked("/GuildMessage"), Chat.GetMessages(ChatHttpTabType.Guild)!.Count));
    }

    [Fact]
    public void In_the_background_a_channel_rests_after_the_first_news()
    {
        s_Replies.Add(Said(1));
        Chat.TryInit();
        Pass(30);
        Assert.Equal((1, 0, true), (Asked("listCommon"), Asked("fetchCommon"), Chat.HasUnreadMessages()));
    }

    [Fact]
    public void Whoever_has_written_and_left_hears_only_of_the_answer()
    {
        JsonObject own = Said(1);
        own["mess"]![0]!["subcid"] = Player.ProfileId;
        s_Replies.Add(own);
        Chat.TryInit();
        Pass(2);
        Assert.Equal(("1", false), (Heard, Chat.HasUnreadMessages()));
        s_Replies.Add(Said(2));
        Pass(10);
        Assert.Equal(("1 2", true), (Heard, Chat.HasUnreadMessages()));
    }

    [Fact]
    public void A_server_that_refuses_to_subscribe_is_not_asked_without_end()
    {
        JsonObject elsewhere = new() { ["subscribed"] = 0, ["mess"] = new JsonArray() };
        s_Replies.AddRange(Enumerable.Range(0, 100).Select(_ => elsewhere.DeepClone().AsObject()));
        Chat.TryInit();
        Pass(21);
        Assert.InRange(Asked("listCommon"), 3, 7);
    }

    [Fact]
    public void A_message_is_trimmed_cut_and_sent_again_when_it_got_lost()
    {
        Chat.TryInit();
        Chat.PostMessage(ChatHttpTabType.Common, "   ");
        Chat.PostMessage(ChatHttpTabType.Common, $"  {new string('a', 130)} ");
        Pass(1);
        Assert.Equal([new string('a', 120), new string('a', 120)], s_Posted);
        Assert.Empty(Chat.Draft);
        Chat.PostMessage(ChatHttpTabType.Common, Lost);
        Pass(1);
        // Nobody has heard it, and it needn't be written again.
        Assert.Equal((4, Lost), (s_Posted.Count, Chat.Draft));
    }

    public override void Dispose()
    {
        Chat.Reset();
        base.Dispose();
    }
}
