using System.Text.Json.Nodes;
using Tyrmoria.Balance;

namespace Tyrmoria.Client.Tests;

public sealed class GuildTests : PlayerTest
{
    static JsonObject Told(GuildPrivacyType privacy) => new()
    {
        ["id"] = "wet_boots", ["name"] = "Wet Boots", ["avatar_id"] = "emblem_mushroom", ["privacy"] = (int)privacy, ["level"] = 3, ["guild_coins"] = 12,
    };

    static JsonObject Member(string id, GuildRole role) => new()
    {
        ["id"] = id, ["role"] = (int)role, ["online"] = true, ["guild_current_chest_input"] = 0, ["guild_total_chest_input"] = 4,
    };

    static readonly JsonObject s_Letter = new()
    {
        ["id"] = "7", ["type"] = "System", ["reference_id"] = "mail_guild_entry_accept", ["seq"] = 7,
        ["created_at"] = "2026-05-13T16:10:00Z", ["readed"] = false, ["saved"] = false, ["gold"] = 0,
        ["crystals"] = 0, ["materials"] = new JsonArray(), ["equipments"] = new JsonArray(),
        ["meta"] = new JsonObject { ["guild_id"] = "wet_boots", ["guild_name"] = "Wet Boots" },
    };

    static JsonObject s_Joined = [], s_Members = [], s_Edited = [], s_Answer = s_Letter;

    public GuildTests() : base(("GUILDS.JOIN", static _ => Copy(s_Joined)),
        ("GUILDS.ENTRY.REQUEST", static _ => new() { ["status"] = "ok" }), ("GUILDS.MEMBERS", static _ => Copy(s_Members)),
        ("MAIL.LIST", static _ => new() { ["mail"] = new JsonArray(s_Answer.DeepClone()) }),
        ("GUILDS.EDIT", static _ => Copy(s_Edited)), ("GUILDS.LEAVE", static _ => [])) => Enter(static player => player.Remove("guild"));

    static JsonObject Copy(JsonObject json) => (JsonObject)json.DeepClone();

    [Fact]
    public void Only_a_guild_that_says_yes_is_joined()
    {
        GuildInfo guild = new(Told(GuildPrivacyType.Open));
        TimeSpan? wait = null;
        s_Joined = new() { ["status"] = "wait", ["body"] = new JsonObject { ["timestamp"] = "2026-05-14T19:50:00Z" } };
        GuildManager.Instance.Join(guild, left => wait = left, static _ => false);
        Answer();
        Assert.Equal((TimeSpan.FromMinutes(90), false), (wait, Player.IsInGuild()));

        s_Joined = new() { ["status"] = "ok" };
        GuildManager.Instance.Join(guild, left => wait = left, static _ => false);
        Answer();
        Assert.Equal((null, "wet_boots", GuildRole.Member, "emblem_mushroom"), (wait, Player.GuildId, Player.GuildRole, Player.GuildAvatarId));
        GuildManager.Instance.Leave(static () => { }, static _ => false);
        Answer();
        Assert.False(Player.IsInGuild());
    }

    /// <summary>The letter about it may be weeks old: what counts is whether the player stands in the guild's list.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_guild_that_was_asked_answers_while_the_game_runs(bool isAskedBeforeTheStart)
    {
        if (isAskedBeforeTheStart) Enter(static player =>
        {
            player.Remove("guild");
            player["guild_requests"] = new JsonArray(new JsonObject { ["id"] = "wet_boots", ["name"] = "Wet Boots" });
        });
        else GuildManager.Instance.Knock(new GuildInfo(Told(GuildPrivacyType.Application)), static _ => { }, static _ => false);
        List<bool> heard = [];
        foreach (string last in new[] { "somebody", Player.ProfileId! })
        {
            s_Members = new()
            {
                ["members"] = new JsonArray(Member("auntie", GuildRole.Owner), new JsonObject { ["id"] = "torn" }, Member(last, GuildRole.Member))
            };
            GuildManager.Instance.HearAnswers(heard.Add);
            Answer();
        }
        Assert.Equal([false, true], heard);
        Assert.Equal(("wet_boots", "Wet Boots", GuildRole.Member), (Player.GuildId, Player.GuildName, Player.GuildRole));
    }

    /// <summary>An older letter answers an older question.</summary>
    [Theory, InlineData("2026-05-13T16:10:00Z", true), InlineData("2026-05-14T18:40:00Z", false)]
    public void Whom_a_guild_does_not_want_may_ask_it_again(string answered, bool isWaiting)
    {
        GuildInfo guild = new(Told(GuildPrivacyType.Application));
        GuildManager.Instance.Knock(guild, static _ => { }, static _ => false);
        Answer();
        Assert.True(GuildManager.Instance.HasAsked(guild));
        s_Answer = Copy(s_Letter);
        (s_Answer["reference_id"], s_Answer["created_at"]) = ("mail_guild_entry_decline", answered);
        MailManager.Instance.TryUpdateMail(-1);
        Answer();
        s_Answer = s_Letter;
        Assert.Equal(isWaiting, GuildManager.Instance.HasAsked(guild));
    }

    [Theory]
    [InlineData("player-linnet", "wet_boots")]
    [InlineData("somebody", null)]
    public void The_letter_of_a_guild_is_believed_when_its_list_agrees(string member, string? guild)
    {
        s_Members = new() { ["members"] = new JsonArray(Member(member, GuildRole.Member)) };
        MailManager.Instance.TryUpdateMail(-1);
        Answer();
        Assert.Equal((guild, guild is null ? null : "Wet Boots"), (Player.GuildId, Player.GuildName));
    }

    /// <summary>
    /// Only whoever sits alone behind a closed door doesn't pay: else one wrong press would lock friends out. The server knows best who is there.
    /// </summary>
    [Theory]
    [InlineData(GuildPrivacyType.Open, 1, null, true)]
    [InlineData(GuildPrivacyType.Private, 2, null, true)]
    [InlineData(GuildPrivacyType.Private, 1, null, false)]
    [InlineData(GuildPrivacyType.Private, 2, 0, false)]
    public void New_rules_are_paid_and_told_and_change_nothing_else(GuildPrivacyType privacy, int members, int? taken, bool isPaid)
    {
        s_Edited = taken is null ? [] : new() { ["crystals"] = taken };
        JsonObject told = Told(privacy);
        told["members_count"] = members;
        GuildInfo guild = new(told);
        GuildInfo? heard = null;
        GuildInfo.OnGuildSettingsUpdated += Hear;
        int crystals = Player.Gems;
        GuildManager.Instance.Edit(guild, "Dry at last.", new(GuildPrivacyType.Application, -5, 12), static () => { }, static _ => false);
        Answer();
        GuildInfo.OnGuildSettingsUpdated -= Hear;
        Assert.Same(guild, heard);
        Assert.Equal(("Wet Boots", "Dry at last.", "On request", -5, 12, 3),
            (guild.Name, guild.Description, guild.GetPrivacyLocalized(), guild.TimeZone, guild.RequiredLevel, guild.GuildLevel));
        Assert.Equal(isPaid ? GameData.Instance.GuildData.CostToEdit : 0, crystals - Player.Gems);

        void Hear(GuildInfo changed) => heard = changed;
    }
}
