/*
 * Checks how assets are found by address, shared and freed, and how an address file is read. The
 * constructor gives the static Assets a small address book and registers Load as the loader for
 * Thing. The tests then ask for addresses and let the host run frames until the callbacks have
 * come. Because FrameLoop and Assets are static, FrameLoop is reset before and after a test, and
 * the addresses are set anew.
 */
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class AssetTests : IDisposable
{
    /// <summary>Stands for something with native memory.</summary>
    sealed class Thing(string name)
    {
        public string Name => name;
        public bool IsFreed { get; set; }
    }

    readonly OffscreenHost m_Host = new();
    /// <summary>
    /// Open from the start, so loading waits only in a test that calls Reset on it first.
    /// </summary>
    readonly ManualResetEventSlim m_MayLoad = new(true);
    int m_Loads;

    public AssetTests()
    {
        FrameLoop.Reset();
        // The exact line wins over the pattern before it. Units/old.unit and Units/new.unit
        // therefore both lead to things/new, which lets a test reach one asset by two addresses.
        Assets.Addresses = new("Units/*.unit = things/*\nUnits/old.unit = things/new", "test", _ => { });
        Assets.Register(Load, static thing => thing.IsFreed = true);
    }

    public void Dispose()
    {
        // Opened first, so that a loader still waiting can finish while the host is taken down.
        m_MayLoad.Set();
        m_Host.Dispose();
        FrameLoop.Reset();
    }

    Thing? Load(string name)
    {
        // The limit keeps a gate that nobody opens from hanging the run. Loading goes on after it
        // either way.
        m_MayLoad.Wait(TimeSpan.FromSeconds(10));
        Interlocked.Increment(ref m_Loads);
        // The name is the translated one: Units/broken.unit arrives as things/broken.
        if (name.EndsWith("broken")) throw new FormatException("on purpose");
        return name.EndsWith("missing") ? null : new(name);
    }

    [Fact]
    public void An_asset_is_loaded_once_and_lives_until_its_last_user_lets_go()
    {
        List<string?> told = [];
        AssetHandle<Thing> first = Assets.LoadAsync<Thing>("Units/old.unit", thing => told.Add(thing?.Name));
        AssetHandle<Thing> second = Assets.LoadAsync<Thing>("Units/new.unit", thing => told.Add(thing?.Name));
        Assert.Null(first.Asset);
        Assert.True(m_Host.RunUntil(() => told.Count == 2));
        Assert.Equal(["things/new", "things/new"], told);
        Assert.Equal(1, m_Loads);

        Thing thing = first.Asset!;
        first.Release();
        // Letting go twice through one handle counts once. Otherwise the thing would be freed here
        // while the second handle still uses it.
        first.Release();
        Assert.False(thing.IsFreed);
        Assert.Same(thing, second.Asset);
        second.Release();
        Assert.True(thing.IsFreed);

        // The next user gets a new one.
        AssetHandle<Thing> third = Assets.LoadAsync<Thing>("Units/new.unit");
        Assert.True(m_Host.RunUntil(() => third.IsDone));
        Assert.NotSame(thing, third.Asset);
    }

    [Fact]
    public void Missing_faulty_and_released_assets_still_call_back()
    {
        int answers = 0;
        m_MayLoad.Reset();
        // The gate is shut, so these handles are released before their loading can end. Even
        // "left", which Load could deliver, must call back with null.
        foreach (string name in (string[])["missing", "broken", "left"])
            Assets.LoadAsync<Thing>($"Units/{name}.unit", thing => { Assert.Null(thing); answers++; }).Release();
        AssetHandle<Thing> kept = Assets.LoadAsync<Thing>("Units/missing.unit", _ => answers++);
        m_MayLoad.Set();
        // Three answers come from the released handles and one from the kept one.
        Assert.True(m_Host.RunUntil(() => answers == 4));
        Assert.True(kept.IsDone);
        Assert.Null(Assets.Load<Thing>("Units/broken.unit"));
    }

    [Fact]
    public void The_games_own_addresses_lead_to_its_art()
    {
        // Assert.Fail receives the complaints, so a faulty line in the real file fails the test.
        Assets.Addresses = new(ContentFolder.ReadText("addresses.txt")!, "addresses.txt", Assert.Fail);
        Assert.Equal("i_race_elf", Assets.Load<Drawing>("Art/icon/Races/elf_light")?.Name);
        Assert.Equal("i_role_warrior", Assets.Load<Drawing>("Art/icon/Roles/dd light")?.Name);
        Assert.Null(Assets.Load<Drawing>("Art/icon/Races/goblin"));
        AssetHandle<FigureTemplate> hero = Assets.LoadAsync<FigureTemplate>("Assets/Prefabs/Units/maren.prefab"),
            nobody = Assets.LoadAsync<FigureTemplate>("Assets/Prefabs/Units/nobody.prefab");
        Assert.True(m_Host.RunUntil(() => hero.IsDone && nobody.IsDone));
        Assert.Null(nobody.Asset);
        Assert.True(hero.Asset!.Create().Figure.HasClip("idle"));
    }

    [Fact]
    public void Paths_cannot_leave_the_folder()
    {
        // A valid path must give a text first, or the nulls below would prove nothing about the
        // paths.
        Assert.NotNull(Assets.Load<string>(TextsFile.English));
        foreach (string path in (string[])["../global.json", "/etc/hostname", "texts/../../README.md", "a\0b", ""])
            Assert.Null(Assets.Load<string>(path));
    }

    [Fact]
    public void Faulty_lines_of_the_address_file_are_named()
    {
        List<string> complaints = [];
        AddressBook book = new("# a comment\nA/* = a/*.xml\nno sense\nB/x = b\nB/x = c\nC/*/* = d\nA/one = two", "addresses.txt", complaints.Add);
        // "addresses.txt:3" has 15 characters, so the cut leaves just file and line.
        Assert.Equal(["addresses.txt:3", "addresses.txt:5", "addresses.txt:6"], complaints.Select(line => line[..15]));
        // A/any goes through the pattern, A/one through its own line, B/x keeps its first meaning,
        // and an unknown address comes back unchanged.
        Assert.Equal(["a/any.xml", "two", "b", "else"], ((string[])["A/any", "A/one", "B/x", "else"]).Select(book.NameOf));
    }
}
