using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Fights in the Arena: opponents, tickets, and what a fight changes.</summary>
static class ArenaActions
{
    static PvPData Rules => GameData.Instance.PvPData;

    public static void CheckSeason(ActionContext context)
    {
        if (!context.Player.Campaign.IsCompleted(Rules.RequiredMission, MissionDifficulty.Normal))
            throw new RefusedException(ErrorCode.ArenaClosed, "the Arena is not open to the player yet");
        if (context.Now >= ArenaRules.SeasonAt(context.Now).End) throw new RefusedException(ErrorCode.ArenaPause, "the next season has not begun");
    }

    [Answers("PVP.LIST")]
    public static JsonObject List(ActionContext context)
    {
        CheckSeason(context);
        ArenaAbsence.Settle(context);
        return Opponents(context);
    }

    [Answers("PVP.LIST.REFRESH")]
    public static JsonObject ListOthers(ActionContext context)
    {
        CheckSeason(context);
        ArenaState arena = context.Player.Arena;
        int before = arena.OtherOpponents.Since(Rules.DailyResetTimerId, context.PressedAt);
        context.Player.Purse.SpendCrystals(Rules.GetMatchmakingRefreshPrice(before));
        arena.OtherOpponents.Add(Rules.DailyResetTimerId, context.PressedAt);
        if (before == 0) arena.SentAway.Clear();
        arena.SentAway.UnionWith(arena.Opponents);
        arena.Opponents = Matching.Pick(context, not: arena.Opponents);
        JsonObject told = Opponents(context);
        told["opponents_refreshed"] = true;
        return told;
    }

    static JsonObject Opponents(ActionContext context)
    {
        ArenaState arena = context.Player.Arena;
        if (arena.Opponents.Count == 0) arena.Opponents = Matching.Pick(context, not: []);
        return new JsonObject
        {
            ["pvp_rank"] = arena.Rating ?? -1,
            ["refresh"] = new JsonObject
            {
                ["amount"] = arena.OtherOpponents.Since(Rules.DailyResetTimerId, context.Now), ["timestamp"] = Wire.Time(arena.OtherOpponents.Last)
            },
            ["qualify_progress"] = Math.Min(1, (double)arena.FirstFights / ArenaRules.QualifyingFights),
            ["opponents"] = Wire.List(arena.Opponents, id => PlayerCard.Of(context, context.Other(id))),
        };
    }

    [Answers("PVP.TICKETS")]
    public static JsonObject BuyTickets(ActionContext context)
    {
        ArenaState arena = context.Player.Arena;
        context.Player.Purse.SpendCrystals(Rules.GetTicketsRefreshPrice(arena.TicketPurchases.Since(Rules.DailyResetTimerId, context.PressedAt)));
        arena.TicketPurchases.Add(Rules.DailyResetTimerId, context.PressedAt);
        arena.CountTickets(context.Now);
        arena.Tickets = Rules.PvpTicketsAmount;
        return [];
    }

    [Answers("PVP.BATTLE.START.PRECHECK")]
    public static JsonObject CheckStart(ActionContext context)
    {
        Opponent(context);
        return [];
    }

    [Answers("PVP.BATTLE.REVENGE.PRECHECK")]
    public static JsonObject CheckRevenge(ActionContext context)
    {
        FightHistory.ToAnswer(context);
        return [];
    }

    [Answers("PVP.BATTLE.START")]
    public static JsonObject Start(ActionContext context) => Begin(context, Opponent(context), null);

    [Answers("PVP.BATTLE.REVENGE")]
    public static JsonObject StartRevenge(ActionContext context)
    {
        PastFight fight = FightHistory.ToAnswer(context);
        FightHistory.MarkRevenged(context.Database, fight.Id);
        return Begin(context, fight.OpponentId, fight.Id);
    }

    static string Opponent(ActionContext context)
    {
        CheckSeason(context);
        string id = context.Payload.Text("user_id");
        return context.Player.Arena.Opponents.Contains(id) ? id : throw new RefusedException(ErrorCode.NoSuchOpponent, "this opponent was not offered");
    }

    static JsonObject Begin(ActionContext context, string opponent, string? revenge)
    {
        ArenaState arena = context.Player.Arena;
        // The game never told how the last fight ended: against a real player it is lost.
        if (arena.Fight is { } left && IsReal(context, left)) Decide(context, left, isWon: false, details: null);
        arena.CountTickets(context.Now);
        if (arena.Tickets <= 0) throw RefusedException.OutOfStep("there is no ticket left");
        arena.Tickets--;
        arena.Fight = new ArenaFight(Guid.NewGuid().ToString(), opponent, revenge);
        context.Player.Count(Deed.ArenaEntered);
        return new JsonObject { ["battle_id"] = arena.Fight.Id };
    }

    static bool IsReal(ActionContext context, ArenaFight fight) => !context.World.Neighbours.Ids.Contains(fight.OpponentId);

    /// <summary>
    /// Ends a fight that was interrupted because the game was closed. Against a neighbour the ticket comes back, and a revenge may be taken again. Against a
    /// real player the fight is lost: otherwise players would close the game before each defeat.
    /// </summary>
    public static void EndOpenFight(ActionContext context)
    {
        ArenaState arena = context.Player.Arena;
        if (arena.Fight is not { } fight) return;
        if (IsReal(context, fight))
        {
            Decide(context, fight, isWon: false, details: null);
            return;
        }
        arena.Fight = null;
        arena.CountTickets(context.Now);
        arena.Tickets = Math.Min(arena.Tickets + 1, Rules.PvpTicketsAmount);
        if (fight.Revenge is { } past) FightHistory.MarkRevenged(context.Database, past, false);
    }

    /// <summary>Answers in the pause between two seasons as well: a fight that was begun in time may be ended.</summary>
    [Answers("PVP.BATTLE.END")]
    public static JsonObject End(ActionContext context)
    {
        ArenaState arena = context.Player.Arena;
        string result = context.Payload.Text("result");
        if (result is not ("victory" or "defeat")) throw RefusedException.NotUnderstood("a battle ends in victory or defeat");
        string battle = context.Payload.Text("battle_id");
        if (FriendActions.IsRealPlayer(context, battle))
        {
            FriendActions.TellOfPractice(context, battle, result == "victory");
            return [];
        }
        if (arena.Fight is not { } fight || fight.Id != battle) throw RefusedException.OutOfStep("this fight was never started");
        return Decide(context, fight, result == "victory",
            context.Payload.Has("details") ? FightHistory.Shorten(context.Payload.Object("details").Json.GetRawText()) : null);
    }

    static JsonObject Decide(ActionContext context, ArenaFight fight, bool isWon, string? details)
    {
        ArenaState arena = context.Player.Arena;
        arena.Fight = null;
        bool wasQualified = arena.Rating is not null;

        PlayerState opponent = context.Other(fight.OpponentId);
        ArenaState defender = opponent.Arena;
        (int league, int theirLeague, int? theirs) = (arena.HighestLeague, defender.HighestLeague, defender.Rating);
        int change = Book(arena, defender, isWon);
        ArenaAbsence.GiveChests(context, context.Player, league);
        PastFight past = new(fight.Id, context.Now, HasAttacked: true, isWon, change, wasQualified, fight.OpponentId, false,
            ArenaRules.SeasonAt(context.Now).Id, details);
        FightHistory.Add(context.Database, context.Player.Id, past);
        // A real opponent finds the fight in the history later, and may take revenge. An opponent who has won may have reached a new league.
        if (IsReal(context, fight))
        {
            ArenaAbsence.GiveChests(context, opponent, theirLeague);
            FightHistory.Add(context.Database, fight.OpponentId, past with
            {
                Id = Guid.NewGuid().ToString(), HasAttacked = false, IsWon = !isWon,
                Rating = (defender.Rating ?? 0) - (theirs ?? 0), IsQualified = theirs is not null, OpponentId = context.Player.Id,
            });
        }

        JsonObject told = new() { ["pvp_rank"] = arena.Rating ?? -1, ["rating"] = change };
        if (isWon) told["materials"] = Victory(context, fight);
        else context.Player.CountDefeat();
        return told;
    }

    /// <summary>Counts the victory and gives its prizes.</summary>
    static JsonArray Victory(ActionContext context, ArenaFight fight)
    {
        context.Player.Celebrate("arena victory");
        if (fight.Revenge is null) context.Player.Arena.Opponents = [];
        context.Player.Count(Deed.ArenaWon);
        GuildRules.Bring(context, "arena");
        Reward reward = new();
        foreach (string words in ArenaRules.File.Texts("victory")) reward.Add(words, context.Dice);
        JsonArray materials = (JsonArray)reward.Give(context.Player)["materials"]!.DeepClone();
        // The client reads only the materials of this reply, so gold is sent as a material.
        if (reward.Gold > 0) materials.Add((JsonNode)new JsonObject { ["id"] = MaterialsDataStorage.Instance.Gold!.Id, ["amount"] = reward.Gold });
        return materials;
    }

    /// <summary>Changes both ratings after an attack. Returns the attacker's change.</summary>
    public static int Book(ArenaState attacker, ArenaState defender, bool isWon)
    {
        int theirs = defender.Rating ?? ArenaRules.FirstRating(0);
        if (attacker.Rating is not { } rating)
        {
            attacker.FirstFights++;
            if (isWon) attacker.FirstWins++;
            if (attacker.FirstFights >= ArenaRules.QualifyingFights) attacker.SetRating(ArenaRules.FirstRating(attacker.FirstWins));
            return 0;
        }
        int change = isWon ? ArenaRules.Stake(rating, theirs) : -ArenaRules.DefeatStake(rating, theirs);
        attacker.SetRating(rating + change);
        if (defender.Rating is not null) defender.SetRating(theirs - change);
        return attacker.Rating.Value - rating;
    }
}
