namespace Tyrmoria.Core.Tests;

public sealed class PreferenceCopyTests
{
    [Theory, InlineData(""), InlineData("{\n  \"volume\": 7,\n  \"identi"), InlineData("\0\0\0\0"), InlineData(null)]
    public void A_damaged_file_costs_nobody_his_identity(string? left)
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
            for (int start = 0; start < 2; start++)
            {
                PreferenceFile again = new(path);
                Assert.Equal((start == 0, "abc", 7), (again.WasDamaged, again.GetString("identity", null), again.GetInt("volume", 0)));
            }
        }
        finally { folder.Delete(recursive: true); }
    }
}
