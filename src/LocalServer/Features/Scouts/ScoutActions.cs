using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Fights against what scouts have found, alone or together. A player without a guild has no scouts.</summary>
static class ScoutActions
{
    static ScoutData Rules => GameData.Instance.Scout;

    [Answers("SCOUT.LIST")]
    public static JsonObject List(ActionContext context)
    {
        ScoutDays.Settle(context);
        IEnumerable<ScoutFind> own = context.Guild is null ? []
            : context.World.Finds.All.Values.Where(find => find.OwnerId == context.Player.Id && IsOpen(context, find));
        return new JsonObject { ["missions"] = Wire.List(own.OrderBy(static find => find.End), Tell) };
    }

    [Answers("SCOUT.SHARED.LIST")]
    public static JsonObject ListShared(ActionContext context)
    {
        ScoutDays.Settle(context);
        IEnumerable<ScoutFind> shared = context.Guild is not { } guild ? []
            : ScoutDays.InGuild(context, guild).Where(find => find.Shared is not null && find.OwnerId != context.Player.Id && IsOpen(context, find));
        return new JsonObject
        {
            ["missions"] = Wire.List(shared.OrderBy(static find => find.End), find =>
            {
                JsonObject told = Tell(find);
                Person? owner = context.People.Find(find.OwnerId);
                (told["owner_name"], told["owner_avatar"], told["owner_level"], told["rating"]) =
                    (owner?.Name, owner?.AvatarId, owner?.Level ?? 0, owner?.Rating ?? 0);
                return told;
            }),
        };
    }

    static bool IsOpen(ActionContext context, ScoutFind find) => find is { IsBeaten: false, Mission: not null } && find.End > context.Now;

    static JsonObject Tell(ScoutFind find)
    {
        JsonObject told = new()
        {
            ["id"] = find.Id, ["reference_id"] = find.MissionId, ["spawn_id"] = find.SpawnId,
            ["mission_timeout"] = Wire.Time(find.End), ["attempts"] = find.Attempts,
            ["damage"] = find.Damage, ["shared"] = find.Shared is not null,
        };
        TellEnemies(told, find);
        return told;
    }

    static void TellEnemies(JsonObject told, ScoutFind find)
    {
        if (find.Enemies is not null) told["squads"] = find.Enemies.DeepClone();
    }

    /// <summary>The player's own find, or one that a member of the same guild has shared.</summary>
    /// <param name="gone">the error code for a find that isn't there any more</param>
    static ScoutFind Named(ActionContext context, int gone)
    {
        if (context.Guild is not { } guild) throw new RefusedException(ErrorCode.ScoutWithoutGuild, "the player is in no guild");
        ScoutDays.Settle(context);
        ScoutFind? find = context.World.Finds.All.GetValueOrDefault(context.Payload.Text("mission_id"));
        bool isHis = find?.Mission is not null && (find.OwnerId == context.Player.Id || (find.Shared is not null && guild.Members.ContainsKey(find.OwnerId)));
        return isHis ? find! : throw new RefusedException(find is null ? gone : ErrorCode.FindGone, "there is no such find");
    }

    [Answers("SCOUT.MISSION.INFO")]
    public static JsonObject Info(ActionContext context)
    {
        ScoutFind find = Named(context, ErrorCode.FindCompleted);
        if (find.IsBeaten) throw new RefusedException(ErrorCode.FindCompleted, "nothing is left of them");
        JsonObject told = new() { ["damage"] = find.Damage };
        TellEnemies(told, find);
        find.Fight?.TellFighter(told, context);
        return told;
    }

    static ScoutFind Open(ActionContext context, int gone = ErrorCode.FindGone)
    {
        ScoutFind find = Named(context, gone);
        if (find.IsBeaten) throw new RefusedException(ErrorCode.FindBeaten, "nothing is left of them");
        return find.End > context.Now ? find : throw new RefusedException(ErrorCode.FindTooOld, "they have left");
    }

    [Answers("SCOUT.SHARE")]
    public static JsonObject Share(ActionContext context)
    {
        ScoutFind find = Open(context, gone: ErrorCode.FindTooOld);
        if (find.OwnerId != context.Player.Id) throw RefusedException.OutOfStep("only who has found it shares it");
        find.Shared ??= context.Now;
        return [];
    }

    /// <summary>The find that the payload names. The request is refused while another member fights it.</summary>
    static ScoutFind Free(ActionContext context)
    {
        ScoutFind find = Open(context);
        return find.Fight?.IsInTheWayOf(context) != true ? find : throw new RefusedException(ErrorCode.FindTaken, "somebody else fights now");
    }

    [Answers("SCOUT.MISSION.START.PRECHECK")]
    public static JsonObject Check(ActionContext context)
    {
        _ = Free(context);
        return [];
    }

    [Answers("SCOUT.MISSION.START")]
    public static JsonObject Start(ActionContext context)
    {
        ScoutFind find = Free(context);
        MissionActions.CheckUnits(context, context.Payload.Object("units_check"));
        bool isOwn = find.OwnerId == context.Player.Id;
        int price = isOwn ? PayOwn(context, find) : PayHelp(context);
        context.Player.Count(Deed.ScoutStarted);
        if (!isOwn) context.Player.Count(Deed.ScoutHelped);
        // The member whose fight has taken too long gets its price back.
        if (find.Fight is { } late && late.PlayerId != context.Player.Id) GiveBack(find, context.FindOther(late.PlayerId));
        find.Fight = GuildFight.Begin(context, find.Mission!.TimeLimit * find.Mission.GetStagesAmount(), price);
        JsonObject told = new() { ["token"] = find.Fight.Token };
        TellEnemies(told, find);
        return told;
    }

    /// <summary>Gives back the player's try and its price when the fight was interrupted because the game was closed: it has hurt nobody.</summary>
    public static void GiveBack(ActionContext context)
    {
        foreach (ScoutFind find in context.World.Finds.All.Values)
            if (find.Fight?.PlayerId == context.Player.Id) GiveBack(find, context.Player);
    }

    public static void GiveBack(ScoutFind find, PlayerState? fighter)
    {
        GuildFight fight = find.Fight!;
        find.Fight = null;
        if (find.OwnerId == fight.PlayerId) find.Attempts = Math.Max(0, find.Attempts - 1);
        else fighter?.Scouts.Helps.TakeBack();
        fighter?.Purse.AddCrystals(fight.Price);
    }

    static int PayOwn(ActionContext context, ScoutFind find)
    {
        int price = find.Attempts >= Rules.FreeAttemtsPerMission ? Rules.GetAttemptPrice(find.Attempts - Rules.FreeAttemtsPerMission) : 0;
        if (price > 0) context.Player.Purse.SpendCrystals(price);
        find.Attempts++;
        return price;
    }

    static int PayHelp(ActionContext context)
    {
        Uses helps = context.Player.Scouts.Helps;
        int given = helps.Since(Rules.HelpAttemptsResetTimerId, context.Now);
        int price = given >= Rules.FreeHelpAttempts ? Rules.GetHelpAttemptPrice(given - Rules.FreeHelpAttempts) : 0;
        if (price > 0) context.Player.Purse.SpendCrystals(price);
        helps.Add(Rules.HelpAttemptsResetTimerId, context.Now);
        return price;
    }

    /// <summary>
    /// A fight that was begun in time counts, even if the enemies should have left meanwhile, unless another member has begun a fight in its place. The player
    /// who beats the last enemies gets the reward at once, all others get theirs by letter.
    /// </summary>
    [Answers("SCOUT.MISSION.END")]
    public static JsonObject End(ActionContext context)
    {
        string token = context.Payload.Text("token");
        ScoutFind? find = context.World.Finds.All.GetValueOrDefault(context.Payload.Text("mission_id"));
        if (find?.Fight?.Token != token) throw GuildFight.TooLate(context, ErrorCode.FindFightTooLate);
        MissionHp left = find.ReadEnemies().ReadLeft(context.Payload.Object("squads").ToObject())
            ?? throw RefusedException.NotUnderstood("these are not the enemies of this fight");
        find.Fight = null;
        find.Until = context.Now;
        find.Fighters.Add(context.Player.Id);
        find.Keep(left);
        if (!find.IsBeaten) return [];

        Reward reward = new() { Gold = find.Mission!.Gold };
        if (LootboxesDataStorage.Instance.GetById(find.Mission.LootboxId) is { } chest) LootRoll.Open(chest, reward, context.Dice);
        JsonObject told = reward.Give(context.Player);
        context.Player.Count(Deed.ScoutMissionWon);
        GuildRules.Bring(context, "scout");
        ScoutDays.Thank(context, find, context.Now, winner: context.Player.Id);
        return new JsonObject { ["reward"] = told };
    }
}
