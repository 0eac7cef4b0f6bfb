using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Guilds, their world bosses and sieges.</summary>
public static partial class GameRequest
{
    /// <param name="payload">"country_id", "avatar_id", "required_level", "privacy", "name", "description", "time_zone".</param>
    public static void GuildCreate(JsonObject payload, OnReply done, OnError failed) =>
        SendAction("GUILDS.CREATE", (JsonObject)payload.DeepClone(), done, failed);

    /// <param name="payload">"guild_id", "privacy", "description", "time_zone", "required_level".</param>
    public static void GuildEdit(JsonObject payload, OnReply done, OnError failed) =>
        SendAction("GUILDS.EDIT", (JsonObject)payload.DeepClone(), done, failed);

    public static void GuildGetInfo(string guildId, OnReply done, OnError failed) =>
        SendAction("GUILDS.INFO", Guild(guildId), done, failed);
    public static void GuildSearch(string search, int page, OnReply done) =>
        SendAction("GUILDS.SEARCH", new() { ["search_string"] = search, ["page"] = page }, done);
    public static void GuildGetRecommendations(int page, OnReply done) =>
        SendAction("GUILDS.RECOMENDATIONS", new() { ["page"] = page }, done);
    public static void GuildJoin(string guildId, OnReply done, OnError failed) => SendAction("GUILDS.JOIN", Guild(guildId), done, failed);
    public static void GuildLeave(OnReply done, OnError failed) => SendAction("GUILDS.LEAVE", null, done, failed);
    public static void GuildGetMembers(string guildId, OnReply done, OnError? failed = null) => SendAction("GUILDS.MEMBERS", Guild(guildId), done, failed);
    public static void GuildMemberExclude(string userId, OnReply done, OnError failed) =>
        SendAction("GUILDS.MEMBERS.EXCLUDE", User(userId), done, failed);
    public static void GuildEntryRequest(string guildId, OnReply done, OnError failed) =>
        SendAction("GUILDS.ENTRY.REQUEST", Guild(guildId), done, failed);
    public static void GuildEntryAccept(string mailId, OnReply done, OnError failed) =>
        SendAction("GUILDS.ENTRY.ACCEPT", new() { ["mail_id"] = mailId }, done, failed);
    public static void GuildEntryDecline(string mailId, OnReply done, OnError failed) =>
        SendAction("GUILDS.ENTRY.DECLINE", new() { ["mail_id"] = mailId }, done, failed);
    public static void GuildAssignOfficer(string userId, OnReply done, OnError failed) =>
        SendAction("GUILDS.OFFICER.PROMOTE", User(userId), done, failed);
    public static void GuildDismissOfficer(string userId, OnReply done, OnError failed) =>
        SendAction("GUILDS.OFFICER.DEMOTE", User(userId), done, failed);

    public static void GetWorldBossesList(bool checkGuild, OnReply done, OnError failed) =>
        SendAction("GUILDS.BOSS.LIST", new() { ["check_guild"] = checkGuild }, done, failed);
    public static void GetWorldBossInfo(string missionId, OnReply done, OnError failed) =>
        SendAction("GUILDS.BOSS.INFO", Mission(missionId), done, failed);
    public static void WorldBossMissionStartCheck(string missionId, OnReply done, OnError failed) =>
        SendAction("GUILDS.BOSS.START.PRECHECK", Mission(missionId), done, failed);
    public static void WorldBossMissionStart(string missionId, JsonObject? unitsCheck, OnReply done, OnError failed) =>
        SendAction("GUILDS.BOSS.START", Mission(missionId, unitsCheck), done, failed);
    public static void GetWorldBossRatings(string missionId, bool global, OnReply done, OnError failed) =>
        SendAction(global ? "GUILDS.BOSS.RATINGS.GLOBAL" : "GUILDS.BOSS.RATINGS.RECENT", Mission(missionId), done, failed);
    public static void GetWorldBossGuildRating(string missionId, OnReply done, OnError failed) =>
        SendAction("GUILDS.BOSS.RATINGS.INPUT", Mission(missionId), done, failed);

    /// <param name="token">the token from the reply to the start of this attempt</param>
    public static void WorldBossMissionEnd(string missionId, string token, MissionHp enemies, bool victory, OnReply done, OnError failed) =>
        SendAction("GUILDS.BOSS.END", new()
        {
            ["mission_id"] = missionId,
            ["result"] = Outcome(victory),
            ["data"] = enemies.ToJson(),
            ["token"] = token,
            ["progress"] = enemies.GetLastEnemyDamagePercent(),
        }, done, failed);

    public static void SiegeGetSeasonInfo(OnReply done, OnError failed) => SendAction("EPISODES.SIEGE.LIST", null, done, failed);
    public static void GuildGetEpisodesList(OnReply done, OnError failed) => SendAction("EPISODES.SIEGE.GUILD", null, done, failed);
    public static void SiegeGetRatings(string episodeId, bool global, OnReply done, OnError failed) =>
        SendAction(global ? "EPISODES.SIEGE.RATINGS.GLOBAL" : "EPISODES.SIEGE.RATINGS.GUILD", Episode(episodeId), done, failed);
    public static void SiegeGetEpisodeInfo(string episodeId, OnReply done, OnError failed) =>
        SendAction("EPISODES.SIEGE.EPISODE.INFO", Episode(episodeId), done, failed);
    public static void SiegeStartBattleCheck(string episodeId, OnReply done, OnError failed) =>
        SendAction("EPISODES.SIEGE.BATTLE.START.PRECHECK", Episode(episodeId), done, failed);

    public static void SiegeStartBattle(string episodeId, JsonObject? unitsCheck, OnReply done, OnError failed) =>
        SendAction("EPISODES.SIEGE.BATTLE.START", new() { ["episode_id"] = episodeId, ["units_check"] = Copy(unitsCheck) }, done, failed);

    public static void SiegeEndBattle(string episodeId, double damage, string token, OnReply done, OnError failed) =>
        SendAction("EPISODES.SIEGE.BATTLE.END", new() { ["episode_id"] = episodeId, ["damage"] = damage, ["token"] = token }, done, failed);

    static JsonObject Guild(string guildId) => new() { ["guild_id"] = guildId };
    static JsonObject User(string userId) => new() { ["user_id"] = userId };
    static JsonObject Episode(string episodeId) => new() { ["episode_id"] = episodeId };
}
