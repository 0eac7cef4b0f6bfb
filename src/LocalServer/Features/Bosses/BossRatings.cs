using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>How far guilds have come against a great boss, and how much each member of the player's own guild has done.</summary>
static class BossRatings
{
    const int Shown = 100;

    [Answers("GUILDS.BOSS.RATINGS.GLOBAL")]
    public static JsonObject EverBest(ActionContext context) => Rate(context, static (fame, _) => fame.Best);

    [Answers("GUILDS.BOSS.RATINGS.RECENT")]
    public static JsonObject LastVisit(ActionContext context) => Rate(context, static (fame, last) => fame.LastVisit == last ? fame.Last : 0);

    static JsonObject Rate(ActionContext context, Func<BossFame, DateTime, double> height)
    {
        string boss = context.Payload.Text("mission_id");
        if (WorldBossMissionsDataStorage.Instance.GetById(boss) is null) throw new RefusedException(ErrorCode.NoBossRatings, "there is no such boss");
        BossDays.SettleAll(context);
        Dictionary<string, BossFame> fame = context.World.Bosses.Fame.GetValueOrDefault(boss) ?? [];
        DateTime last = fame.Count == 0 ? default : fame.Values.Max(static one => one.LastVisit);
        // A guild that hasn't hurt the boss is at the first stage and gets no place.
        List<(Guild Guild, double Height)> places =
        [
            .. fame.Where(one => context.World.Guilds.All.ContainsKey(one.Key)).Select(one => (context.World.Guilds.All[one.Key], height(one.Value, last)))
                .Where(static one => one.Item2 > 1).OrderByDescending(static one => one.Item2)
                .ThenBy(static one => one.Item1.Name, StringComparer.OrdinalIgnoreCase).Take(Shown),
        ];
        JsonArray leaders = [.. places.Select(static (place, i) => (JsonNode)Row(place.Guild, i + 1, (int)place.Height))];
        if (context.Guild is { } own && !places.Exists(place => place.Guild == own)) leaders.Add((JsonNode)Row(own, -1, 0));
        return new JsonObject { ["leaders"] = leaders };
    }

    static JsonObject Row(Guild guild, int rank, int stage) => new()
    {
        ["rank"] = rank, ["stage"] = Math.Min(stage, BossRules.LastStage), ["name"] = guild.Name, ["avatar_id"] = guild.EmblemId, ["guild_id"] = guild.Id,
    };

    /// <summary>What each member has done, stage by stage.</summary>
    [Answers("GUILDS.BOSS.RATINGS.INPUT")]
    public static JsonObject Members(ActionContext context)
    {
        if (context.Guild is not { } guild) throw new RefusedException(ErrorCode.BossWithoutGuild, "the player is in no guild");
        BossDays.Settle(context, guild);
        string id = context.Payload.Text("mission_id");
        BossHunt? hunt = context.World.Bosses.Hunts.Values.FirstOrDefault(hunt => hunt.GuildId == guild.Id && hunt.Id == id);
        return new JsonObject
        {
            ["stages"] = Wire.List((hunt?.Shares ?? []).Index(), stage => new JsonObject
            {
                ["stage"] = stage.Index + hunt!.FirstStage,
                ["players"] = Wire.List(stage.Item.Select(share => (Person: context.People.Find(share.Key), Percent: share.Value))
                    .Where(static share => share.Person is not null), static share => new JsonObject
                    {
                        ["progress"] = share.Percent, ["player_name"] = share.Person!.Name, ["id"] = share.Person.Id,
                        ["rating"] = share.Person.Rating, ["avatar_id"] = share.Person.AvatarId,
                    }),
            }),
        };
    }
}
