using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Benchmarks;

/// <summary>
/// One action after another through the client's whole line to a server process that stores each of them. The player owns a lot.
/// </summary>
static class SignedActions
{
    const int WarmUp = 500, Actions = 3000, Heroes = 150, Items = 300;
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(30);

    static string[] s_Heroes = [], s_Items = [];

    public static readonly Measurement Small = Row("signed action, stored, over loopback: median and 99 %", "HEROES.POWER.POST", i => new() { ["power"] = i });
    public static readonly Measurement Hero = Row("signed action that raises one of 150 heroes",
        "UNIT.AWARD.LEVEL", i => new() { ["unitUUID"] = s_Heroes[i % Heroes], ["howMuch"] = 1 });
    public static readonly Measurement Item = Row("signed action that puts on one of 300 items",
        "EQUIP.SET", i => new() { ["unit_id"] = s_Heroes[i % Heroes], ["equip_id"] = s_Items[i % Items] });

    static Measurement Row(string what, string action, Func<int, JsonObject> payload) => new(what, "1 ms, 5 ms", () =>
    {
        using ServerProcess server = Begin();
        double[] times = new double[WarmUp + Actions];
        for (int i = 0; i < times.Length; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Wait(done => GameRequest.SendAction(action, payload(i), _ => done()));
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times, WarmUp, Actions);
        return string.Create(CultureInfo.InvariantCulture, $"{times[WarmUp + Actions / 2]:0.00} ms, {times[WarmUp + Actions * 99 / 100]:0.00} ms");
    });

    /// <summary>All rows have the same player, made by the first one.</summary>
    static ServerProcess Begin()
    {
        string folder = Path.GetDirectoryName(GameConfig.LocalServerFile)!;
        if (s_Heroes.Length == 0)
        {
            Enter(folder).Dispose();
            MakeRich(folder).GetAwaiter().GetResult();
        }
        return Enter(folder);
    }

    static ServerProcess Enter(string folder)
    {
        ServerProcess server = ServerProcess.Start(folder).GetAwaiter().GetResult();
        GameConfig.UseLocalServer(server.Address);
        // The guest is known again by the name of the server.
        LocalGameState.CurrentGameServerInfo = new GameServerInfo("benchmark", new JsonObject { ["direct"] = server.Address, ["proxy"] = server.Address });
        Wait(static done => Authenticator.Instance.AuthenticateWithGuest(done, null, skipCentralSave: true));
        // From here on the server counts the actions anew.
        Wait(static done => RequestsManager.Instance.SendInOrder(ServerAPI.ProfileLite(RequestsManager.Instance.Token, _ => done(), null)));
        return server;
    }

    static async Task MakeRich(string folder)
    {
        await using GameServer server = GameServer.Create(new ServerOptions { Url = "http://127.0.0.1:0", DataFolder = folder });
        GameWorld world = server.World;
        world.Transact(() =>
        {
            PlayerState player = world.Player((string)world.Database.Scalar("select id from players")!);
            player.Purse.AddGold(int.MaxValue);
            player.Purse.AddToStack(MaterialsDataStorage.Instance.UnitLevelingDust!, int.MaxValue);
            List<UnitData> units = UnitsDataStorage.Instance.GetData();
            List<EquipmentData> items = EquipmentDataStorage.Instance.GetData();
            while (player.Heroes.Owned.Count < Heroes)
                player.Heroes.Add(units[player.Heroes.Owned.Count % units.Count].Id, 1, GameData.Instance.Global.MaxUnitRank);
            while (player.Items.Equipment.Count < Items) player.Items.Add(NewItem.Make(items[player.Items.Equipment.Count % items.Count], Random.Shared));
            foreach (HeroState hero in player.Heroes.Owned.Values.ToArray()) hero.Rank = GameData.Instance.Global.MaxUnitRank;
            (s_Heroes, s_Items) = ([.. player.Heroes.Owned.Keys], [.. player.Items.Equipment.Keys]);
            return true;
        });
    }

    static void Wait(Action<Action> begin)
    {
        bool isDone = false;
        begin(() => isDone = true);
        if (!FrameLoop.RunUntil(() => isDone, s_Patience)) throw new TimeoutException("The server does not answer");
    }
}
