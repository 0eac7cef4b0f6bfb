/*
 * Puts a delegate of its own in place of the database's flush and checks what clients are told
 * while the disk is slow or broken. The clients log in before the delegate is set, so the flushes
 * for their logins are neither held back nor counted. One test stops each flush with semaphores
 * and looks at who is still waiting for an answer. The other throws from the flush and then
 * repeats the same request until it gets through.
 */
using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

/// <summary>After a power cut players have what they were told that they have.</summary>
public class FlushTests
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(20);

    static JsonObject Badge(string id) => new() { ["ids"] = new JsonArray(id), ["type"] = "NewHeroes" };

    [Fact]
    public async Task Nobody_is_told_anything_before_it_is_on_the_disk_and_all_who_wait_share_a_flush()
    {
        await using TestServer server = await TestServer.Start();
        TestClient[] crowd = [.. await Task.WhenAll(Enumerable.Range(0, 6).Select(_ => TestClient.LogIn(server)))];
        using SemaphoreSlim begun = new(0), disk = new(0);
        int flushes = 0;
        // Each flush announces itself through begun and then waits for one permit from disk, so
        // the test decides when it ends.
        server.Server.World.Database.Flush = journal =>
        {
            flushes++;
            begun.Release();
            disk.Wait(s_Patience);
            RandomAccess.FlushToDisk(journal);
        };

        Task<JsonObject> first = crowd[0].Act("NOTIFICATIONS.CREATE", Badge("a"));
        Assert.True(await begun.WaitAsync(s_Patience));
        // They are answered in the books while the disk is busy, and what they see may be as new as that.
        Task<JsonObject>[] others = [.. crowd[1..].Select(static client => client.Act("NOTIFICATIONS.LIST"))];
        // All six must be in the books before the first flush may end, or a late one could need a
        // third.
        while (server.Server.World.Transact(() => crowd.Count(client => server.Server.World.Store.ReadSequence(client.PlayerId) == 0)) > 0)
            await Task.Delay(10);
        Task<JsonObject> looking = crowd[0].Get($"/status/time?token={crowd[0].Token}");
        await Task.Delay(300);
        Assert.DoesNotContain([first, looking, .. others], static answer => answer.IsCompleted);

        disk.Release();
        Assert.Null((await first.WaitAsync(s_Patience))["code"]);
        // The first flush began before the others were written, so it can't answer them; the five
        // share this second one.
        Assert.True(await begun.WaitAsync(s_Patience));
        Assert.DoesNotContain(others, static answer => answer.IsCompleted);
        disk.Release(10);
        foreach (Task<JsonObject> answer in others) Assert.Null((await answer.WaitAsync(s_Patience))["code"]);
        await looking.WaitAsync(s_Patience);
        Assert.Equal(2, flushes);
        foreach (TestClient client in crowd) client.Dispose();
    }

    [Fact]
    public async Task What_the_disk_did_not_take_is_no_success_and_counts_once_when_it_is_asked_for_again()
    {
        await using TestServer server = await TestServer.Start();
        using TestClient client = await TestClient.LogIn(server);
        int failures = 2;
        server.Server.World.Database.Flush = journal =>
        {
            // Throws while the counter reads 2 and 1, and lets the third flush through at 0.
            if (failures-- > 0) throw new IOException("the disk is broken");
            RandomAccess.FlushToDisk(journal);
        };
        JsonObject levelUp = new() { ["unitUUID"] = client.Ask(static context => context.Player.Heroes.Owned.Keys.First()), ["howMuch"] = 1 };
        for (int i = 0; i < 2; i++)
            Assert.Equal(ServerErrorCode.HardLock, (int)(await client.Send(0, "UNIT.AWARD.LEVEL", (JsonObject)levelUp.DeepClone()))["code"]!);
        Assert.Null((await client.Send(0, "UNIT.AWARD.LEVEL", (JsonObject)levelUp.DeepClone()))["code"]);
        // Three requests asked for one level each, yet the hero stops at 2.
        Assert.Equal(2, client.Ask(static context => context.Player.Heroes.Owned.Values.First().Level));
    }
}
