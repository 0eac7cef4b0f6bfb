/*
 * Checks preference files on a real disk, each test in a temporary folder of its own: recovery
 * from damage, two open copies of one file, and saves that must not outlast Save. The last test
 * does the same for SafeFile with many writers at once. A PreferenceFile holds its values in
 * memory, and Save brings them together with what the file contains by then.
 */
namespace Tyrmoria.Core.Tests;

public sealed class PreferenceCopyTests
{
    /// <summary>
    /// The texts are written over the saved file; null stands for a file that is gone altogether.
    /// </summary>
    [Theory, InlineData(""), InlineData("{\n  \"volume\": 7,\n  \"identi"), InlineData("\0\0\0\0"), InlineData(null)]
    public void A_damaged_file_costs_nobody_their_identity(string? left)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("preferences");
        try
        {
            string path = Path.Combine(folder.FullName, "preferences.json");
            PreferenceFile file = new(path);
            file.Set("volume", System.Text.Json.Nodes.JsonValue.Create(7));
            file.Set("identity", System.Text.Json.Nodes.JsonValue.Create("abc"));
            file.Save();
            if (left is null) File.Delete(path);
            else File.WriteAllText(path, left);
            // The first start finds the damage and still knows both values, which can't come from
            // the spoiled path. The second finds nothing wrong, so opening alone has repaired the
            // file.
            for (int start = 0; start < 2; start++)
            {
                PreferenceFile again = new(path);
                Assert.Equal((start == 0, "abc", 7), (again.WasDamaged, again.GetString("identity", null), again.GetInt("volume", 0)));
            }
        }
        finally { folder.Delete(recursive: true); }
    }

    [Fact]
    public void Two_games_of_one_player_keep_what_the_other_has_changed()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("preferences");
        try
        {
            string path = Path.Combine(folder.FullName, "preferences.json");
            // Both are opened before anything is saved, so the second learns of the first one's
            // values only from the file.
            PreferenceFile first = new(path), second = new(path);
            Assert.Equal("castle 1", first.SetIfFirst("identity", "castle 1"));
            first.Set("volume", System.Text.Json.Nodes.JsonValue.Create(7));
            first.Save();
            // The identity already saved wins over the one proposed, and the caller has to go on
            // with what is returned.
            Assert.Equal("castle 1", second.SetIfFirst("identity", "castle 2"));
            second.Set("language", System.Text.Json.Nodes.JsonValue.Create("de"));
            second.Save();
            first.Delete("volume");
            first.Save();
            // Begins anew on purpose, while the other one still knows the old castle.
            Assert.Equal("castle 3", first.SetIfFirst("identity", "castle 3"));
            second.Set("language", System.Text.Json.Nodes.JsonValue.Create("en"));
            // Still remembers castle 1 and perhaps the volume, but may write only its own change:
            // the language becomes en, castle 3 stays and the volume stays deleted.
            second.Save();
            PreferenceFile next = new(path);
            Assert.Equal((false, "castle 3", "en", false),
                (next.WasDamaged, next.GetString("identity", null), next.GetString("language", null), next.Has("volume")));
        }
        finally { folder.Delete(recursive: true); }
    }

    [Fact]
    public void Nothing_comes_back_into_a_folder_that_is_removed_after_the_last_save()
    {
        string root = Directory.CreateTempSubdirectory("preferences").FullName;
        // A late write shows only now and then, so one round would prove little.
        for (int i = 0; i < 200; i++)
        {
            string folder = Path.Combine(root, $"{i}");
            PreferenceFile file = new(Path.Combine(folder, "preferences.json"));
            file.Set("volume", System.Text.Json.Nodes.JsonValue.Create(i));
            FrameLoop.Tick(0);
            // Once this returns, no write may be left that would create the folder again after it
            // is deleted.
            file.Save();
            Directory.Delete(folder, recursive: true);
        }
        // Whatever was on its way has had its turn by then.
        using ManualResetEventSlim isIdle = new();
        ThreadPool.QueueUserWorkItem(_ => isIdle.Set());
        isIdle.Wait(TestContext.Current.CancellationToken);
        Assert.Empty(Directory.GetDirectories(root));
        Directory.Delete(root);
    }

    [Fact]
    public void Two_programs_can_write_one_file_at_once()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("files");
        try
        {
            string path = Path.Combine(folder.FullName, "balance.json");
            // Each writer fills the file with a single letter, number 27 with b for instance, so a
            // mixture of two writers would be seen.
            Parallel.For(0, 64, number => SafeFile.Write(path, new string((char)('a' + number % 26), 100_000)));
            string kept = File.ReadAllText(path);
            // The first letter tells whose text was kept; all 100,000 must be the same, neither
            // mixed nor cut short.
            Assert.Equal(new string(kept[0], 100_000), kept);
            // No helper file may stay behind beside the finished one.
            Assert.Single(folder.GetFiles());
        }
        finally { folder.Delete(recursive: true); }
    }
}
