/*
 * Answers the client's dungeon calls: it lists the dungeons, sells attempts and entry, and begins
 * and ends fights. Start spends an attempt and stores a DungeonFight with a new token in the
 * player's DungeonsState; End pays only for that token and then forgets the fight. List, Unlock
 * and Start fetch the state through State, which first brings the day's attempts up to date, while
 * BuyAttempt does so for the moment of the press.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Dungeons: fought by the client stage by stage, rewarded here at the end of the fight.</summary>
static class DungeonActions
{
    /// <summary>A call may arrive this much later, or the player may spend this time choosing heroes.</summary>
    static readonly TimeSpan s_Leeway = TimeSpan.FromMinutes(5);

    static DungeonsConfigData Rules => GameData.Instance.Dungeons;

    [Answers("DUNGEONS.LIST")]
    public static JsonObject List(ActionContext context)
    {
        DungeonsState state = State(context);
        return new JsonObject
        {
            ["dungeons"] = Wire.List(DungeonsDataStorage.Instance.Records, dungeon => Tell(state, dungeon)),
            ["attempts"] = state.Attempts,
            ["buy_attempts_price"] = state.Price,
        };
    }

    static JsonObject Tell(DungeonsState state, DungeonData dungeon)
    {
        JsonObject told = new() { ["id"] = dungeon.Id, ["max_order"] = state.Finished.GetValueOrDefault(dungeon.Id), ["done"] = true };
        if (state.OpenUntil.TryGetValue(dungeon.Id, out DateTime until)) told["paid_aval_ends"] = Wire.Time(until);
        return told;
    }

    [Answers("DUNGEONS.BUY.ATTEMPT")]
    public static JsonObject BuyAttempt(ActionContext context)
    {
        DungeonsState state = context.Player.Dungeons;
        // This comes before the price is read, because a new day sets Bought back to 0 and the
        // price with it. Within a day the third attempt costs the default price plus two
        // increments.
        state.CountAttempts(context.PressedAt);
        context.Player.Purse.SpendCrystals(state.Price);
        state.Attempts++;
        state.Bought++;
        return [];
    }

    [Answers("DUNGEONS.UNLOCK")]
    public static JsonObject Unlock(ActionContext context)
    {
        DungeonsState state = State(context);
        DungeonData dungeon = DungeonsDataStorage.Instance.GetById(context.Payload.Text("dungeon_id"))
            ?? throw RefusedException.NotUnderstood("there is no such dungeon");
        // If the dungeon has just opened by itself, the client has already taken the price.
        if (state.IsOpen(dungeon, context.Now) && state.IsOpen(dungeon, context.Now - s_Leeway)) throw RefusedException.OutOfStep("the dungeon is open");
        context.Player.Purse.SpendCrystals(Rules.UnlockDungeonPrice);
        state.OpenUntil[dungeon.Id] = Helper.ParseGameTimer(Rules.ResetTimer!, context.Now);
        // The bonus is added to today's attempts, so State must have run before: a later reset for
        // the same day would overwrite the sum.
        state.Attempts += DungeonsConfigData.BonusAttemptsOnUnlock;
        return [];
    }

    [Answers("DUNGEONS.MISSION.START")]
    public static JsonObject Start(ActionContext context)
    {
        DungeonsState state = State(context);
        DungeonMissionData level = DungeonMissionsDataStorage.Instance.GetById(context.Payload.Text("mission_id"))
            ?? throw RefusedException.NotUnderstood("there is no such level");
        DungeonData dungeon = DungeonsDataStorage.Instance.GetById(level.DungeonId)!;
        // A player who was still choosing heroes when the dungeon closed may fight.
        if (!state.IsOpen(dungeon, context.Now) && !state.IsOpen(dungeon, context.Now - s_Leeway))
            throw new RefusedException(ErrorCode.DungeonClosed, "the dungeon is closed today");
        // A dungeon without a finished level counts as 0, so only level 1 can be fought at first.
        // With 3 finished, level 4 is allowed and 5 is refused.
        if (level.LevelNumber > state.Finished.GetValueOrDefault(dungeon.Id) + 1)
            throw new RefusedException(ErrorCode.DungeonLevelClosed, "the level above is not finished");
        if (state.Attempts <= 0) throw new RefusedException(ErrorCode.NoDungeonAttempt, "there is no attempt left");
        MissionActions.CheckUnits(context, context.Payload.Object("units_check"));
        // The attempt is taken only after all the checks, so a refused start costs nothing. The
        // new fight replaces an interrupted one, whose token End then no longer accepts.
        state.Attempts--;
        state.Fight = new DungeonFight(Guid.NewGuid().ToString(), level.Id);
        context.Player.Count(Deed.DungeonEntered);
        return new JsonObject { ["token"] = state.Fight.Token };
    }

    /// <summary>Every finished stage has its reward, also in a fight that was lost. Giving up an interrupted one brings nothing and is never refused.</summary>
    [Answers("DUNGEONS.MISSION.END")]
    public static JsonObject End(ActionContext context)
    {
        DungeonsState state = context.Player.Dungeons;
        bool isCurrent = state.Fight?.Token == context.Payload.Text("token");
        if (context.Payload.Bool("no_reward"))
        {
            if (isCurrent) state.Fight = null;
            return [];
        }
        if (!isCurrent || DungeonMissionsDataStorage.Instance.GetById(state.Fight!.LevelId) is not { } level)
            throw RefusedException.OutOfStep("this fight was never started");
        // The fight is cleared before the reward is given, so a repeated call with the same token
        // is refused instead of paid twice.
        state.Fight = null;
        int stages = level.GetStagesAmount();
        bool isFinished = context.Payload.Bool("floor_done");
        // Stages are numbered from 0, and the number sent is how many were cleared. In a level of
        // 5 stages, a fight lost with stage 3 pays for 0, 1 and 2; a finished one pays for all
        // five.
        int cleared = isFinished ? stages : context.Payload.Int("stage", 0, stages - 1);

        Reward reward = new();
        for (int stage = 0; stage < cleared; stage++) Add(level.GetRewardForStage(stage), reward, context.Dice);
        JsonObject told = reward.Give(context.Player);
        if (isFinished)
        {
            // Repeating an easier level must not lower the record: after level 7, winning level 2
            // again leaves 7.
            state.Finished[level.DungeonId!] = Math.Max(state.Finished.GetValueOrDefault(level.DungeonId!), level.LevelNumber);
            context.Player.Count(Deed.DungeonLevelWon(level.LevelNumber));
        }
        return new JsonObject { ["reward"] = told };
    }

    static void Add(DungeonReward? found, Reward reward, Random dice)
    {
        // A stage may have no reward and then adds nothing. Gold, material and chest do not
        // exclude each other.
        if (found is null) return;
        reward.Gold += found.m_Gold;
        if (found.GetRewardMaterial() is { } material) reward.Add(material, found.m_MaterialAmount);
        if (found.GetRewardLootbox() is { } chest) LootRoll.Open(chest, reward, dice);
    }

    static DungeonsState State(ActionContext context)
    {
        context.Player.Dungeons.CountAttempts(context.Now);
        return context.Player.Dungeons;
    }
}
