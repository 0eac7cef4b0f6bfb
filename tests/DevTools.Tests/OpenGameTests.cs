/*
 * Plays the client's code against a server in the same process, whose clock the tests move by
 * hand. Three tests carry an open session over the end of a week or a day, and one compares the
 * player's own view of the defence with the view that others get. The pattern is to change
 * something, let the requests settle and note what the client believes. A new Begin then loads the
 * server's state, and both have to agree. The client lives in singletons, so whatever is noted
 * after Begin is no longer the open game's own knowledge.
 */
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools.Tests;

/// <summary>Days and seasons end while a game stays open. Game and server go by one clock, as on a player's machine.</summary>
public sealed class OpenGameTests : IDisposable
{
    /// <summary>
    /// A Friday at 20:00 UTC, so two days and four hours later the week ends, at midnight between
    /// Sunday and Monday.
    /// </summary>
    static readonly DateTimeOffset s_Friday = new(2026, 3, 13, 20, 0, 0, TimeSpan.Zero);

    readonly ClockedServer m_Server = new(s_Friday);
    readonly Session m_Session = new();
    /// <summary>
    /// The fixed seed keeps the dice the same from run to run.
    /// </summary>
    readonly Random m_Dice = new(1);

    public OpenGameTests() => m_Session.Begin(m_Server.Address);

    static PlayerProfile Player => PlayerProfile.Instance;

    /// <summary>
    /// Acts like a player who comes back to the window later. The clock moves before the focus
    /// returns, so that whatever the return sets off already meets the new time.
    /// </summary>
    void Sleep(DateTimeOffset until)
    {
        m_Server.Clock.Set(until);
        FrameLoop.Focus(true);
        m_Session.Settle();
        m_Session.SetClock();
    }

    /// <summary>Nobody can look into the Arena in its pause, but the castle goes on asking for letters.</summary>
    [Fact, Slow]
    public void The_rating_is_known_also_while_the_Arena_is_closed()
    {
        m_Session.Wait(done => GameRequest.SendAction(DevActions.ReachAction, new() { ["mission"] = 12, ["difficulty"] = 0 }, _ => done()));
        // The reply to the action is ignored, so it takes a new session for the client to learn
        // what has changed on the server.
        m_Session.Begin(m_Server.Address);
        ArenaMoves arena = new();
        while (!Player.IsQualified()) Assert.True(arena.FightInArena(m_Dice));
        PlayerArmyInfo defence = Player.GetArmy(PlayerArmyType.Defense)!;
        // Nobody attacks whoever has never changed the defence.
        int free = Enumerable.Range(0, Constants.CellsInArmy).First(cell => !defence.m_Squads.Exists(squad => squad.m_SquadIndex == cell));
        // One hero on another cell is change enough. With squads on cells 0, 1 and 3 the first
        // free cell is 2. First throws if the army is full.
        defence.ChangeSquadIndex(defence.m_Squads[0].m_Hero.m_DbId!, free);
        defence.Save();
        m_Session.Settle();
        int before = Player.PvpRank;

        // Sunday at 21:00 and Monday at 09:00, one stop on either side of the week's end.
        foreach (DateTimeOffset time in (DateTimeOffset[])[s_Friday.AddDays(2).AddHours(1), s_Friday.AddDays(2).AddHours(13)])
        {
            Sleep(time);
            // Nothing here asks for the Arena. What comes with this check of the mail, or with the
            // return before it, has to be enough to know rank and league.
            MailManager.Instance.UpdateUnreadCounter(force: true);
            m_Session.Settle();
            (int, int) known = (Player.PvpRank, Player.MaxPvpLeague);
            m_Session.Begin(m_Server.Address);
            Assert.Equal((Player.PvpRank, Player.MaxPvpLeague), known);
        }
        // Without this the test would also pass if the rating had stayed the same all the time.
        Assert.NotEqual(before, Player.PvpRank);
    }

    /// <summary>The player's Arena showed two heroes, and a friend met five.</summary>
    [Fact, Slow]
    public void A_player_sees_the_defence_that_others_see()
    {
        m_Session.Wait(done => GameRequest.SendAction(DevActions.GiveAction, new() { ["what"] = "saril x1, maren x1" }, _ => done()));
        m_Session.Begin(m_Server.Address);
        PlayerArmyInfo squad = Player.GetArmy(PlayerArmyType.Default)!, defence = Player.GetArmy(PlayerArmyType.Defense)!;
        // The steps below take the first two of these heroes and the first two free cells, so the
        // squad needs that much room and that many heroes outside it.
        UnitInfo[] others = [.. Player.PlayerHeroes.Values.Where(hero => !squad.HasUnit(hero))];
        int[] free = [.. Enumerable.Range(0, Constants.CellsInArmy).Where(cell => !squad.m_Squads.Exists(one => one.m_SquadIndex == cell))];
        Compare(2);
        squad.AddToArmy(others[0], free[0]);
        squad.Save();
        // The defence hasn't been arranged yet and follows the squad from two heroes to three.
        // After FillLike and Save it stays at three, though the squad grows to four.
        Compare(3);
        // Once the player arranges the defence, the squad goes on without it.
        defence.FillLike(squad);
        defence.Save();
        Compare(3);
        squad.AddToArmy(others[1], free[1]);
        squad.Save();
        Compare(3);
        m_Session.Begin(m_Server.Address);
        Compare(3);

        void Compare(int heroes)
        {
            // A save may still be on its way, and the card would then show the army from before
            // it.
            m_Session.Settle();
            PvpOpponentInfo? seen = null;
            m_Session.Wait(done => GameRequest.SendAction("PROFILE.CARD", new() { ["user_id"] = Player.ProfileId }, card =>
            {
                seen = new PvpOpponentInfo(card);
                done();
            }));
            Assert.Equal(heroes, seen!.m_Squads.Count);
            // Compares hero and cell in sequence, so the same heroes in another order fail as
            // well.
            Assert.Equal(Player.Defenders!.m_Squads.Select(static one => (one.m_Hero.m_DbId, one.m_SquadIndex)),
                seen.m_Squads.Select(static one => (one.m_Hero.m_DbId, one.m_SquadIndex)));
        }
    }

    /// <summary>The server counts by the week in which it hears of a deed, and that may be the next one.</summary>
    [Fact, Slow]
    public void What_is_on_its_way_at_the_end_of_a_week_counts_for_the_next_one()
    {
        m_Session.Wait(done => GameRequest.SendAction(DevActions.GiveAction, new() { ["what"] = "gold x100000, crystals x10000" }, _ => done()));
        m_Session.Begin(m_Server.Address);
        // 3.99 hours after Sunday 20:00 is 23:59:24, which leaves 36 seconds of the week.
        Sleep(s_Friday.AddDays(2).AddHours(3.99));
        MarketManager market = MarketManager.Instance;
        market.TryUpdateAssortment(MarketViewMode.Default);
        m_Session.Settle();
        Buy();

        // Now it is Monday, 00:00:36. The first purchase hasn't been settled before this jump, so
        // the server may hear of it in the new week. That is why two purchases are expected below,
        // not one.
        m_Server.Clock.Set(s_Friday.AddDays(2).AddHours(4.01));
        market.TryUpdateAssortment(MarketViewMode.Default);
        m_Session.Settle();
        QuestsManager.Instance.TryRefreshTimers();
        // Before the client hears what the server has counted.
        Buy();
        m_Session.Settle();
        string[] known = Steps();
        m_Session.Begin(m_Server.Address);
        Assert.Equal(Steps(), known);
        Assert.Contains("PurchaseMarketLot 2", known);

        // Takes the first lot that costs no advertisement and that the player can pay for. If
        // there is none, First throws and the test ends there.
        void Buy() => Assert.True(market.TryBuy(MarketViewMode.Default, market.GetAssortment(MarketViewMode.Default)!
            .First(static lot => lot is { m_IsAdPrice: false } && MarketManager.Instance.CanPurchase(lot, redirectToShopOnFail: false))!, static _ => { }));

        // Gives lines such as "PurchaseMarketLot 2", the goal and the steps done, so that quests
        // can be compared as plain text.
        static string[] Steps() => [.. QuestsManager.Instance.WeeklyQuestsSystem.Quests
            .Select(static quest => $"{((RepetitiveQuestData)quest.Data).Goal} {quest.GetActualQuestVariant()?.StepsDone}")];
    }

    [Fact, Slow]
    public void A_dungeon_that_is_bought_at_the_end_of_a_day_is_open_on_the_next_one()
    {
        m_Session.Wait(done => GameRequest.SendAction(DevActions.ReachAction, new() { ["mission"] = 30, ["difficulty"] = 0 }, _ => done()));
        m_Session.Wait(done => GameRequest.SendAction(DevActions.GiveAction, new() { ["what"] = "crystals x10000" }, _ => done()));
        m_Session.Begin(m_Server.Address);
        DungeonsManager dungeons = DungeonsManager.Instance;
        // Read before the time moves, because both jumps are measured from it: 30 seconds before
        // the refresh and 30 seconds after.
        DateTime midnight = dungeons.NextRefreshTime;
        Sleep(midnight.AddSeconds(-30));
        DungeonInfo closed = DungeonsDataStorage.Instance.Records.Select(dungeon => dungeons.GetDungeonById(dungeon.Id)!)
            .First(static dungeon => !dungeon.IsAvailable());
        // UnlockDungeon is given no price, so the gems are spent in a step of their own before it.
        Assert.True(PlayerProfile.Instance.TrySpendGems(GameData.Instance.Dungeons.UnlockDungeonPrice));
        dungeons.UnlockDungeon(closed);
        Assert.True(dungeons.BuyAttempt());

        // Neither the unlocking nor the bought attempt has been settled when the day changes. The
        // client refreshes its dungeons first and settles afterwards, and still has to arrive at
        // the server's result.
        m_Server.Clock.Set(midnight.AddSeconds(30));
        dungeons.TryRefreshDungeons();
        m_Session.Settle();
        (int, int, bool) known = Told();
        m_Session.Begin(m_Server.Address);
        Assert.Equal(Told(), known);
        // The comparison above would also hold if both sides said that the dungeon is closed.
        Assert.True(known.Item3);

        (int, int, bool) Told() =>
            (dungeons.GetAvailableAttempts(), dungeons.GetBuyAttemptsPrice(), dungeons.GetDungeonById(closed.Data!.Id)!.IsAvailable());
    }

    public void Dispose() => m_Server.Dispose();
}
