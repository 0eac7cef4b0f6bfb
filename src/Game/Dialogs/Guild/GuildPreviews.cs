/*
 * Scripts the server's replies about guilds and registers previews that open the guild dialogs on
 * top of them. A preview first calls SampleGuilds.Enter, which sets the replies and the player's
 * role, and only then opens its dialog, because the dialogs may ask for data as soon as they open.
 * Where a preview needs a different reply, it replaces that one after Enter.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Scripted replies of the server about guilds and their members. Some names and mottos contain markup, which has to be shown literally.</summary>
static class SampleGuilds
{
    /// <summary>
    /// The previews of the settings and of the members repeat this id as a literal, so they have to
    /// change with it. GUILDS.INFO looks a guild up with First, which throws if no guild has the
    /// id.
    /// </summary>
    const string Own = "five_more_minutes";

    /// <summary>
    /// The parameter from becomes required_level, and level is that of the guild itself. The guild
    /// "bold" thus has level 20, takes players from level 25 and has 29 members.
    /// </summary>
    static JsonObject Guild(string id, string name, string motto, string country, string emblem,
        int level, GuildPrivacyType privacy, int from, int members, string leader) => new()
        {
            ["id"] = id, ["name"] = name, ["description"] = motto, ["country_id"] = country,
            ["avatar_id"] = emblem, ["required_level"] = from, ["privacy"] = (int)privacy,
            ["time_zone"] = -6, ["members_count"] = members, ["leader_name"] = leader, ["guild_keys"] = 112,
            ["guild_chest"] = "guild_chest", ["level"] = level, ["guild_coins"] = 1340,
            ["total_power"] = 184210.6,
        };

    /// <summary>
    /// Builds new objects at each access, and has to: a JSON node can have only one parent, so a
    /// kept guild couldn't be put into a second reply. It also lets the settings preview change its
    /// guild without spoiling later replies.
    /// </summary>
    static JsonObject[] All =>
    [
        Guild(Own, "Five More Minutes", "motto_five_more_minutes", "green_wood", "emblem_lantern", 6, GuildPrivacyType.Application, 12, 17, "Linnet"),
        Guild("the_long_lunch", "The Long Lunch", "motto_the_long_lunch", "home_vale", "emblem_spoons", 6, GuildPrivacyType.Open, 10, 21, "Krumelo"),
        Guild("bold", "<b>Bold & Brave</b>", "<size=90>We like to be seen, by everybody, everywhere, and all of the time. Yes!!",
            "wide_steppe", "emblem_boar", 20, GuildPrivacyType.Open, 25, 29, "<color=red>Big Tomas the Very Loud"),
        Guild("wet_boots", "Wet Boots", "motto_wet_boots", "slow_marsh", "emblem_mushroom", 3, GuildPrivacyType.Open, 5, 8, "Two Left Boots"),
        Guild("copper_kettles", "Copper Kettles", "motto_copper_kettles", "lower_town", "emblem_bell", 5, GuildPrivacyType.Open, 10, 30, "Sibilix"),
        Guild("quiet_giants", "Quiet Giants", "motto_quiet_giants", "high_pass", "emblem_mask", 17, GuildPrivacyType.Private, 45, 12, "Lampira"),
        Guild("lanterns_up", "Lanterns Up", "motto_lanterns_up", "lantern_shore",
            "emblem_bee", 9, GuildPrivacyType.Application, 20, 14, "Tessaly"),
    ];

    /// <summary>
    /// The current chest's share is the remainder of the total, so it never exceeds it: 214 keys
    /// give 10 for the current chest, and 12 keys give 12.
    /// </summary>
    static JsonObject Member(string id, string name, string avatar, int level, GuildRole role, int rank, bool online, string last, int keys) => new()
    {
        ["id"] = id, ["name"] = name, ["avatar_id"] = avatar, ["level"] = level,
        ["role"] = (int)role, ["pvp_rank"] = rank, ["online"] = online, ["last_online"] = last,
        ["guild_current_chest_input"] = keys % 17, ["guild_total_chest_input"] = keys,
    };

    /// <summary>
    /// The first entry gets the role that is passed in. Tardolo leads the guild unless that role is
    /// Owner, so that there is exactly one leader. Linnet and Klavo are both online with the same
    /// last_online, which leaves their order to the id: hobnail comes before player-linnet.
    /// </summary>
    static JsonArray Members(GuildRole self) =>
    [
        Member("player-linnet", "Linnet", "maren", 27, self, 1284, true, "2026-05-14T18:20:00Z", 214),
        Member("late_again", "Tardolo", "avatar_moon", 34,
            self == GuildRole.Owner ? GuildRole.Member : GuildRole.Owner, 1630, false, "2026-05-14T15:02:00Z", 388),
        Member("inka_snow", "Inkalu", "avatar_fox", 29, GuildRole.Officer, 1410, true, "2026-05-14T18:19:00Z", 290),
        Member("grumpy_plum", "<i>Grumpy Plum", "avatar_boot", 18, GuildRole.Member, -1, false, "2026-05-09T07:00:00Z", 12),
        Member("odd_socks", "Odd_Socks", "avatar_owl", 31, GuildRole.Member, 1190, false, "2026-05-14T17:41:00Z", 167),
        Member("hobnail", "Klavo", "avatar_log", 22, GuildRole.Member, 980, true, "2026-05-14T18:20:00Z", 96),
    ];

    /// <param name="role">the player's role in the guild; None while looking for one</param>
    public static void Enter(GuildRole role)
    {
        // The replies keep no state. After an exclusion or an appointment, the list that is loaded
        // again has the same six members in the same roles.
        ScriptedLine.Use(
            ("PVP.SEASON", static _ => SampleArena.Season()), ("PVP.SEASON.BRACKETS", static _ => SampleArena.Brackets()),
            ("PROFILE.CARD", static _ => SampleArena.Person(1)),
            ("GUILDS.INFO", static asked => new JsonObject { ["guild"] = All.First(guild => (string)guild["id"]! == (string)asked["guild_id"]!) }),
            ("GUILDS.MEMBERS", _ => new JsonObject { ["members"] = Members(role) }),
            ("GUILDS.RECOMENDATIONS", static _ => new JsonObject { ["guilds"] = new JsonArray([.. All]) }),
            ("GUILDS.SEARCH", static _ => new JsonObject { ["guilds"] = new JsonArray() }),
            ("GUILDS.JOIN", static _ => new JsonObject { ["status"] = "ok" }), ("GUILDS.ENTRY.REQUEST", static _ => new JsonObject { ["status"] = "ok" }),
            ("GUILDS.CREATE", static _ => new JsonObject { ["guild"] = new JsonObject { ["id"] = Own } }),
            ("GUILDS.EDIT", static _ => []), ("GUILDS.LEAVE", static _ => []), ("GUILDS.MEMBERS.EXCLUDE", static _ => []),
            ("GUILDS.OFFICER.PROMOTE", static _ => []), ("GUILDS.OFFICER.DEMOTE", static _ => []));
        // The profile has to agree with the list of members, because GuildMembersDialog compares
        // the guild's id with the profile before it looks for a role. The role is written by name
        // here, but as a number in the list.
        SamplePlayer.Enter(player =>
        {
            // Without the guild entry the player belongs to no guild. For other roles the sample
            // profile must already contain that entry.
            if (role == GuildRole.None) player.Remove("guild");
            else player["guild"]!["role"] = role.ToString();
        });
    }
}

sealed class GuildViewDialogPreview : Preview
{
    static void Show(GuildRole role, string? guild = null)
    {
        SampleGuilds.Enter(role);
        Dialog<GuildViewDialog>().ShowGuild(guild);
    }

    protected override void Describe()
    {
        Add("leader", static () => Show(GuildRole.Owner), 1.4f);
        Add("guest", static () => Show(GuildRole.None, "bold"), 1.4f);
        // This guild takes applications from level 20, so the sample player needs that level;
        // below it, the click only brings up a toast.
        Add("asked", static () => Show(GuildRole.None, "lanterns_up"), 4, press: "JoinButton");
        // An open guild from level 10, so that the click joins at once instead of applying.
        Add("joined", static () => Show(GuildRole.None, "the_long_lunch"), 4, press: "JoinButton");
        Add("closed", static () => Show(GuildRole.None, "quiet_giants"), 1.4f);
        Add("closed meanwhile", static () =>
        {
            SampleGuilds.Enter(GuildRole.None);
            // Has to come after Enter, which scripts the same request with the ordinary reply.
            ScriptedLine.Use(("GUILDS.INFO", static _ => new JsonObject { ["code"] = ErrorCode.NoSuchGuild }));
            Dialog<GuildViewDialog>().ShowGuild("bold");
        }, 4);
        // A leader with other members left behind is warned with leave_guild_text2, and this guild
        // counts 17.
        Add("leaving", static () => Show(GuildRole.Owner), 1.4f, press: "LeaveButton");
    }
}

sealed class GuildChooseDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("many", static () => { SampleGuilds.Enter(GuildRole.None); Dialog<GuildChooseDialog>().Show(); });
        Add("none", static () =>
        {
            SampleGuilds.Enter(GuildRole.None);
            // Replaces the seven recommended guilds with an empty list, after Enter has set them.
            ScriptedLine.Use(("GUILDS.RECOMENDATIONS", static _ => new JsonObject { ["guilds"] = new JsonArray() }));
            Dialog<GuildChooseDialog>().Show();
        });
    }
}

sealed class GuildCreateDialogPreview : Preview
{
    static void Show()
    {
        SampleGuilds.Enter(GuildRole.None);
        Dialog<GuildCreateDialog>().Show();
    }

    protected override void Describe()
    {
        Add("new", Show);
        // One press leads from Open to Private. The dialog keeps the privacy chosen last, so this
        // shows a closed guild only if it starts from Open.
        Add("closed", Show, press: "PrivacyButton");
        // OnShow has emptied the name, so the first check in OnClickCreate stops here and nothing
        // is sent.
        Add("without a name", Show, press: "CreateButton");
        Add("emblems", Show, press: "Emblem");
        Add("countries", Show, press: "Flag");
        Add("time zone", Show, press: "TimeZoneButton");
    }
}

sealed class GuildSettingsDialogPreview : Preview
{
    /// <summary>
    /// Gets the guild through the scripted request and lets the caller change the JSON before
    /// ReadGuild turns it into the GuildInfo that the dialog compares its fields with.
    /// </summary>
    static void Show(Action<JsonObject> change)
    {
        SampleGuilds.Enter(GuildRole.Owner);
        GameRequest.GuildGetInfo("five_more_minutes", reply =>
        {
            change(reply["guild"]!.AsObject());
            Dialog<GuildSettingsDialog>().Show(GuildManager.ReadGuild(reply));
        }, static _ => false);
    }

    protected override void Describe()
    {
        Add("unchanged", static () => Show(static _ => { }));
        // The dialog sees one member instead of 17, and Private instead of Application.
        Add("alone and closed", static () => Show(static guild => (guild["members_count"], guild["privacy"]) = (1, (int)GuildPrivacyType.Private)));
    }
}

sealed class GuildMembersDialogPreview : Preview
{
    static void Show(GuildRole role, GuildMembersView view = GuildMembersView.Online)
    {
        SampleGuilds.Enter(role);
        Dialog<GuildMembersDialog>().Show("five_more_minutes");
        // Must follow Show, which goes back to the Online tab. When the members arrive, the dialog
        // keeps this tab only if the role may see it, and otherwise returns to Online.
        Dialog<GuildMembersDialog>().SelectTab((int)view);
    }

    protected override void Describe()
    {
        Add("leader", static () => Show(GuildRole.Owner));
        Add("member", static () => Show(GuildRole.Member));
        Add("rating", static () => Show(GuildRole.Member, GuildMembersView.Rank));
        Add("keys", static () => Show(GuildRole.Member, GuildMembersView.Keys));
        // Sorted by the time of the last visit, oldest first, so Grumpy Plum leads the list.
        Add("who has to go", static () => Show(GuildRole.Owner, GuildMembersView.Manage));
        // Linnet is left out as the leader. Inkalu comes first as an officer, then the others by
        // level: Tardolo 34, Odd_Socks 31, Klavo 22 and Grumpy Plum 18.
        Add("who helps", static () => Show(GuildRole.Owner, GuildMembersView.Officers));
    }
}
