/*
 * Measures how fast a server with 5,000 stored players answers while some of them play at once.
 * Row fills a data folder if there is none, starts a server process on it and has Play send
 * requests for eight seconds. Play signs its players in by the identities that Fill stored, then
 * lets each send signed actions one after another. The sorted times of all answers give the rate,
 * the median and the 99 % mark.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Benchmarks;

/// <summary>Many people on one server: some play at once, each as soon as the server answers, and all others only stand in its lists.</summary>
static class Crowd
{
    const int Players = 5000;
    static readonly TimeSpan s_Time = TimeSpan.FromSeconds(8);

    public static readonly Measurement AtOnce = Row("500 players at once: answers a second, median and 99 %", "1000, 0.5 s, 1 s", 500,
        [("HEROES.POWER.POST", """{"power":7}"""), ("NOTIFICATIONS.LIST", "{}"), ("MAIL.LIST", "{}")]);

    public static readonly Measurement InLists = Row("50 players look into lists of 5,000: the same", "150, 0.3 s, 1 s", 50,
        [("PVP.LIST.REFRESH", "{}"), ("RATINGS.SEASON.XP", "{}"), ("RATINGS.SEASON.PVP", "{}"), ("HEROES.POWER.POST", """{"power":7}""")]);

    /// <summary>
    /// The count of answers is divided by the eight seconds: 8,000 answers make 1,000 a second. The
    /// work is asynchronous but a measurement is not, so it is waited for here.
    /// </summary>
    static Measurement Row(string what, string wanted, int active, (string Type, string Payload)[] actions) => new(what, wanted, () =>
    {
        string folder = DataFolder.File("crowd");
        // A folder that exists is used as it stands, so a change in Fill shows only once the
        // folder is gone.
        if (!Directory.Exists(folder)) Fill(folder).GetAwaiter().GetResult();
        using ServerProcess server = ServerProcess.Start(folder).GetAwaiter().GetResult();
        // The settings come from the server's own folder, so the requests are signed with the key
        // the server reads there.
        double[] times = Task.Run(() => Play(server.Address, ServerSettings.LoadOrCreate(folder), active, actions)).GetAwaiter().GetResult();
        return string.Create(CultureInfo.InvariantCulture,
            $"{times.Length / s_Time.TotalSeconds:0}, {times[times.Length / 2]:0.00} s, {times[times.Length * 99 / 100]:0.00} s");
    });

    /// <summary>
    /// Fill stores this as the identity and Play sends it as the guest's id. Both must use the same
    /// text, or Play would not sign in as the players that were filled in.
    /// </summary>
    static string IdentityOf(int player) => $"crowd {player}";

    /// <summary>Everybody has been to the Arena, has a defence, and has collected something in this season.</summary>
    static async Task Fill(string folder)
    {
        // This server is made only for its World, through which the players are written. Port 0
        // leaves the choice of a port to the system.
        await using GameServer server = GameServer.Create(new ServerOptions { Url = "http://127.0.0.1:0", DataFolder = folder });
        GameWorld world = server.World;
        MissionData[] won = [.. MissionsDataStorage.Instance.GetData().Where(static mission => mission.GetMissionNumber() is > 0 and <= 12)];
        // A fixed seed gives the same powers, ratings and renown in each new folder.
        Random dice = new(1);
        // Fifty players share one transaction, which makes 100 transactions instead of 5,000.
        foreach (int[] some in Enumerable.Range(0, Players).Chunk(50))
            world.Transact(() =>
            {
                foreach (int i in some)
                {
                    PlayerState player = world.Ledgers.Add(Guid.NewGuid().ToString(), IdentityOf(i));
                    player.Account.HeroesPower = dice.Next(500, 5000);
                    player.Purse.AddCrystals(1_000_000);
                    foreach (MissionData mission in won) player.Campaign.Complete(mission, MissionDifficulty.Normal);
                    player.Arena.SetRating(dice.Next(600, 1800));
                    player.Arena.HasDefence = true;
                    player.Renown.Add(dice.Next(1, 5000), world.Now);
                }
                return true;
            });
    }

    /// <summary>The seconds of each answer, the shortest first.</summary>
    static async Task<double[]> Play(string address, ServerSettings settings, int active, (string Type, string Payload)[] actions)
    {
        using System.Net.Http.HttpClient line = new() { BaseAddress = new Uri(address) };
        line.DefaultRequestHeaders.Authorization = new("Bearer", DoorPass.OfHost(settings.SigningKey));
        string[] tokens = new string[active];
        // Signing in happens one by one and before the clock starts, so it counts neither in the
        // time nor in the answers.
        for (int i = 0; i < active; i++)
        {
            using System.Net.Http.HttpResponseMessage reply = await line.PostAsync("/auth/guest",
                new System.Net.Http.StringContent(new JsonObject { ["id"] = IdentityOf(i) }.ToJsonString()));
            tokens[i] = (string)JsonNode.Parse(await reply.Content.ReadAsStringAsync())!["token"]!;
            // As each game does at its start. What the server settles once a day, or once for each player, is over then.
            await line.GetStringAsync($"/profile?token={tokens[i]}");
        }
        long start = Stopwatch.GetTimestamp();
        // Each player collects times in a list of his own, so the tasks need no lock. Players
        // start at different actions: with three of them, player 4 begins with the second.
        List<double>[] times = await Task.WhenAll(tokens.Select((token, first) => Task.Run(async () =>
        {
            List<double> own = [];
            // The sequence starts at 0 for each player and rises by one with each request. The
            // time is checked only before sending, so an answer that arrives after the eight
            // seconds still counts.
            for (int sequence = 0; Stopwatch.GetElapsedTime(start) < s_Time; sequence++)
            {
                (string type, string payload) = actions[(first + sequence) % actions.Length];
                long begun = Stopwatch.GetTimestamp();
                // With three dollar signs only triple braces are filled in, which leaves the
                // braces of the JSON as they are.
                await Act(line, settings, token, sequence, $$$"""{"meta":{"token":"{{{token}}}"},"type":"{{{type}}}","payload":{{{payload}}}}""");
                own.Add(Stopwatch.GetElapsedTime(begun).TotalSeconds);
            }
            return own;
        })));
        // Row picks the median and the 99 % by index, so the order matters.
        return [.. times.SelectMany(static own => own).Order()];
    }

    static async Task Act(System.Net.Http.HttpClient line, ServerSettings settings, string token, int sequence, string body)
    {
        using System.Net.Http.HttpRequestMessage request = new(System.Net.Http.HttpMethod.Post, "/action")
        {
            Content = new System.Net.Http.StringContent(body)
        };
        request.Headers.Add("seq", sequence.ToString(CultureInfo.InvariantCulture));
        // The signature covers the token, the sequence and the body. The sequence must equal the
        // one in the header, and the body the very text that is sent.
        request.Headers.Add("hmac", RequestSignature.Create(settings.SigningKey, token, sequence, body, settings.ClientId));
        using System.Net.Http.HttpResponseMessage reply = await line.SendAsync(request);
        // A refusal throws and ends the measurement, so quick errors cannot pass for quick
        // answers.
        reply.EnsureSuccessStatusCode();
    }
}
