using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>A player who keeps separate books, by the same formulas, as the game does.</summary>
public class LongPlayTests
{
    const int Actions = 10_000;

    readonly Random m_Dice = new(7);
    readonly Dictionary<string, (int Level, int Rank)> m_Heroes = [];
    readonly Dictionary<string, int> m_Materials = [];
    readonly HashSet<string> m_Items = [], m_Badges = [];
    int m_Gold, m_Crystals;
    MissionData? m_Next;

    [Fact, Slow]
    public async Task Ten_thousand_actions_leave_equal_books()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        JsonObject start = await client.Profile();
        (m_Gold, m_Crystals, m_Next) = ((int)start["gold"]!, (int)start["crystals"]!, MissionWays.FirstMission());
        foreach (JsonNode? hero in start["units"]!.AsArray()) m_Heroes[(string)hero!["id"]!] = ((int)hero["level"]!, (int)hero["rank"]!);
        foreach (JsonNode? material in start["inventory"]!["materials"]!.AsArray()) m_Materials[(string)material!["id"]!] = (int)material["amount"]!;

        LogLevel least = Log.Least;
        Log.Least = LogLevel.Error;
        while (client.Sequence < Actions)
        {
            if (m_Dice.Next(20) == 0) await WinMission(client);
            else if (m_Dice.Next(2) == 0) await RaiseHero(client);
            else await MarkBadge(client);
        }
        Log.Least = least;

        // What the last victory may have left would come with the next profile, and these books know nothing of it.
        client.Ask(static context => context.Player.Campaign.BonusToken = null);
        JsonObject badges = await client.Act("NOTIFICATIONS.LIST"), end = await client.Profile();
        Assert.Equal((m_Gold, m_Crystals), ((int)end["gold"]!, (int)end["crystals"]!));
        Assert.Equal(m_Heroes.Select(hero => $"{hero.Key} {hero.Value.Level}"), end["units"]!.AsArray().Select(hero => $"{hero!["id"]} {hero["level"]}"));
        Assert.Equal(m_Materials.Where(one => one.Value > 0).Select(one => $"{one.Key} {one.Value}").Order(),
            end["inventory"]!["materials"]!.AsArray().Select(one => $"{one!["id"]} {one["amount"]}").Order());
        Assert.Equal(m_Items.Order(), end["inventory"]!["equipment"]!.AsArray().Select(item => (string)item!["id"]!).Order());
        Assert.Equal(m_Badges.Order(), badges["NewHeroes"]!.AsArray().Select(id => (string)id!).Order());
    }

    async Task WinMission(TestClient client)
    {
        if (m_Next is not { } mission) return;
        JsonObject Payload() => new() { ["mission_id"] = mission.Id, ["difficulty"] = 0 };
        await client.Act("MAP.MISSION.START", Payload());
        JsonObject victory = Payload();
        (victory["result"], victory["stage"]) = ("victory", 1);
        JsonNode reward = (await client.Act("MAP.MISSION.END", victory))["reward"]!;
        m_Gold += (int)reward["gold"]! + mission.GetDefaultGoldReward(MissionDifficulty.Normal);
        m_Crystals += (int)reward["crystals"]!;
        foreach (JsonNode? item in reward["equipment"]!.AsArray()) m_Items.Add((string)item!["id"]!);
        foreach (JsonNode? material in reward["materials"]!.AsArray())
            m_Materials[(string)material!["id"]!] = m_Materials.GetValueOrDefault((string)material["id"]!) + (int)material["amount"]!;
        m_Next = mission.GetNextMissionData();
    }

    /// <summary>One level, or a refusal exactly when these books say that it cannot be.</summary>
    async Task RaiseHero(TestClient client)
    {
        (string id, (int level, int rank)) = m_Heroes.ElementAt(m_Dice.Next(m_Heroes.Count));
        string dust = MaterialsDataStorage.Instance.UnitLevelingDust!.Id;
        int gold = FormulaHelper.CalculateGoldForUnitLevelUp(level, rank), dustNeeded = FormulaHelper.CalculateUnitLevelingDustAmount(gold);
        bool canPay = gold <= m_Gold && dustNeeded <= m_Materials.GetValueOrDefault(dust) && level < GameData.Instance.Global.GetUnitMaxLevel(rank);
        JsonObject reply = await client.Act("UNIT.AWARD.LEVEL", new JsonObject { ["unitUUID"] = id, ["howMuch"] = 1 });
        Assert.Equal(canPay, !reply.ContainsKey("code"));
        if (!canPay) return;
        m_Gold -= gold;
        m_Materials[dust] = m_Materials.GetValueOrDefault(dust) - dustNeeded;
        m_Heroes[id] = (level + 1, rank);
    }

    async Task MarkBadge(TestClient client)
    {
        string id = $"hero {m_Dice.Next(100)}";
        if (m_Badges.Remove(id)) await client.Act("NOTIFICATIONS.DELETE", new JsonObject { ["ids"] = new JsonArray(id) });
        else
        {
            m_Badges.Add(id);
            await client.Act("NOTIFICATIONS.CREATE", new JsonObject { ["ids"] = new JsonArray(id), ["type"] = "NewHeroes" });
        }
    }
}
