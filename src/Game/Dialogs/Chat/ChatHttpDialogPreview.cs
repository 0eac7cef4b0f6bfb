using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class ChatHttpDialogPreview : Preview
{
    static readonly (string Author, string Avatar, int Level, string Words)[] s_Said =
    [
        ("Volpik", "avatar_fox", 6, "Good morning from the meadow. The woodpiles are up early today."),
        ("Sokko", "avatar_boot", 6, "Who do I level first? Everybody looks at me with big eyes."),
        ("JoJolanda", "maren", 24, "The one who stands in front. A tank who stays up gives the others time."),
        ("me", "osric", 17, "Osric it is. He says his knees thank you."),
        ("Nim <b>", "avatar_hedgehog", 7, "My cart was <size=90>full</size> this morning and half of it lay beside the road."),
        ("Somebody", "avatar_owl", 0, "Hello from the messenger!"),
    ];

    static void Show(int messages)
    {
        PlayerProfile player = SamplePlayer.Enter();
        JsonArray told = [.. Enumerable.Range(0, messages).Select(i =>
        {
            (string author, string avatar, int level, string words) = s_Said[i % s_Said.Length];
            return (JsonNode)new JsonObject
            {
                ["mseq"] = i + 1, ["subcid"] = author == "me" ? player.ProfileId : author,
                ["name"] = author == "me" ? player.PlayerName : author, ["avatar"] = avatar, ["level"] = level,
                ["is_neighbour"] = author != "me", ["m"] = words, ["rating"] = level * 60 - 300, ["cat"] = $"2026-05-14T{10 + i / 6:00}:{i % 6}5:00Z",
            };
        })];
        ScriptedLine.Use(("PVP.SEASON", static _ => SampleArena.Season()), ("PVP.SEASON.BRACKETS", static _ => SampleArena.Brackets()),
            ("/chat/listCommonMessages", _ => new JsonObject { ["subscribed"] = -1, ["mess"] = told }),
            ("/chat/fetchCommonMessages", static _ => new JsonObject { ["subscribed"] = -1, ["mess"] = new JsonArray() }),
            ("/chat/listGuildMessages", static _ => new JsonObject { ["subscribed"] = -1, ["mess"] = new JsonArray() }),
            ("/chat/fetchGuildMessages", static _ => new JsonObject { ["subscribed"] = -1, ["mess"] = new JsonArray() }),
            ("GENERATE.LINK.CODE",
                static _ => new JsonObject { ["theCode"] = "PLUM-4711", ["until"] = ServerTime.UtcNow.AddMinutes(10).ToString("yyyy-MM-ddTHH:mm:ssZ") }),
            ("/chat/CommonMessage", static _ => []), ("/chat/GuildMessage", static _ => []));
        ChatHttpManager.Instance.Reset();
        ChatHttpManager.Instance.TryInit();
        Dialog<ChatHttpDialog>().Show();
    }

    protected override void Describe()
    {
        Add("talk", static () => Show(18));
        Add("quiet", static () => Show(0));
        Add("settings", static () => { Show(5); Dialog<ChatSettingsDialog>().Show(); });
        Add("messenger", static () => { Show(5); Dialog<TelegramCodeDialog>().Show(); });
    }
}
