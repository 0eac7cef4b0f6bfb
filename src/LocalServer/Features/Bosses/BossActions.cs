using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What a guild does against a great one. Who is in none sees none.</summary>
static class BossActions
{
    static GuildData Rules => GameData.Instance.GuildData;

    [Answers("GUILDS.BOSS.LIST")]
    public static JsonObject List(ActionContext context)
    {
        if (context.Guild is not { } guild) return new JsonObject { ["world_bosses"] = new JsonArray(), ["own_guild"] = "" };
        BossDays.Settle(context, guild);
        return new JsonObject
        {
            ["own_guild"] = guild.Id,
            ["world_bosses"] = Wire.List(Hunts(context, guild), hunt => new JsonObject
            {
                ["mission_id"] = hunt.Id, ["reference_id"] = hunt.BossId, ["stage"] = hunt.Stage,
                ["attempts"] = hunt.Attempts.GetValueOrDefault(context.Player.Id),
                ["progress"] = hunt.Progress, ["spawn_id"] = hunt.SpawnId, ["mission_end"] = Wire.Time(hunt.End),
            }),
        };
    }

    /// <summary>Of the bosses that are there now.</summary>
    static IEnumerable<BossHunt> Hunts(ActionContext context, Guild guild) =>
        BossRules.Sectors.Select(sector => context.World.Bosses.Hunts.GetValueOrDefault(BossDays.KeyOf(guild, sector.Id)))
            .OfType<BossHunt>().Where(hunt => hunt.End > context.Now);

    static BossHunt Named(ActionContext context, int gone)
    {
        Guild guild = context.Guild ?? throw new RefusedException(ErrorCode.BossWithoutGuild, "the player is in no guild");
        BossDays.Settle(context, guild);
        string id = context.Payload.Text("mission_id");
        return Hunts(context, guild).FirstOrDefault(hunt => hunt.Id == id) ?? throw new RefusedException(gone, "this boss has left");
    }

    static JsonObject Tell(BossHunt hunt)
    {
        JsonObject told = new() { ["stage"] = hunt.Stage, ["progress"] = hunt.Progress };
        if (hunt.Enemies is not null) told["data"] = hunt.Enemies.DeepClone();
        return told;
    }

    [Answers("GUILDS.BOSS.INFO")]
    public static JsonObject Info(ActionContext context)
    {
        BossHunt hunt = Named(context, ErrorCode.NoSuchBoss);
        JsonObject told = new() { ["world_boss"] = Tell(hunt) };
        hunt.Fight?.TellFighter(told, context);
        return told;
    }

    [Answers("GUILDS.BOSS.START.PRECHECK")]
    public static JsonObject Check(ActionContext context)
    {
        _ = Open(context);
        return [];
    }

    /// <summary>One fights at a time.</summary>
    static BossHunt Open(ActionContext context)
    {
        BossHunt hunt = Named(context, ErrorCode.BossGone);
        if (hunt.IsBeaten) throw new RefusedException(ErrorCode.BossBeaten, "this boss doesn't get up any more");
        return hunt.Fight?.IsInTheWayOf(context) != true ? hunt : throw new RefusedException(ErrorCode.BossTaken, "somebody else fights now");
    }

    [Answers("GUILDS.BOSS.START")]
    public static JsonObject Start(ActionContext context)
    {
        BossHunt hunt = Open(context);
        MissionActions.CheckUnits(context, context.Payload.Object("units_check"));
        int attempts = hunt.Attempts.GetValueOrDefault(context.Player.Id), price = Rules.GetWorldBossFightPrice(attempts);
        if (price > 0) context.Player.Purse.SpendCrystals(price);
        hunt.Attempts[context.Player.Id] = attempts + 1;
        // Who has slept over his own fight doesn't pay for it.
        if (hunt.Fight is { } late && late.PlayerId != context.Player.Id) GiveBack(hunt, context.FindOther(late.PlayerId));
        int seconds = WorldBossMissionsDataStorage.Instance.GetById(hunt.BossId)!.TimeLimit;
        hunt.Fight = GuildFight.Begin(context, seconds, price);
        context.Player.Count(Deed.BossAttacked);
        return new JsonObject { ["token"] = hunt.Fight.Token, ["world_boss"] = Tell(hunt) };
    }

    /// <summary>A fight that ended with its game has hurt nobody: its try and its price come back.</summary>
    public static void GiveBack(ActionContext context)
    {
        foreach (BossHunt hunt in context.World.Bosses.Hunts.Values)
            if (hunt.Fight?.PlayerId == context.Player.Id) GiveBack(hunt, context.Player);
    }

    public static void GiveBack(BossHunt hunt, PlayerState? fighter)
    {
        GuildFight fight = hunt.Fight!;
        hunt.Fight = null;
        hunt.Attempts[fight.PlayerId] = Math.Max(0, hunt.Attempts.GetValueOrDefault(fight.PlayerId) - 1);
        fighter?.Purse.AddCrystals(fight.Price);
    }

    /// <summary>A fight that was begun in time counts, even if the boss has packed meanwhile, unless somebody has taken its place.</summary>
    [Answers("GUILDS.BOSS.END")]
    public static JsonObject End(ActionContext context)
    {
        string token = context.Payload.Text("token"), id = context.Payload.Text("mission_id");
        BossHunt hunt = context.World.Bosses.Hunts.Values.FirstOrDefault(hunt => hunt.Id == id && hunt.Fight?.Token == token)
            ?? throw GuildFight.TooLate(context, ErrorCode.BossFightTooLate);
        MissionHp left = hunt.ReadEnemies().ReadLeft(context.Payload.Object("data").ToObject())
            ?? throw RefusedException.NotUnderstood("these are not the enemies of this fight");
        hunt.Fight = null;
        // The neighbours have all waited for this fight, and go on from now.
        if (context.Now < hunt.End) hunt.Until = context.Now;
        int stage = hunt.Stage;
        hunt.Keep(left, context.Player.Id, context.Now);
        context.World.Bosses.Tell(hunt);
        if (hunt.Stage > stage || hunt.IsBeaten) BossDays.Celebrate(context, hunt);
        GuildRules.Bring(context, "boss");
        return BossRules.TellGain(hunt);
    }
}
