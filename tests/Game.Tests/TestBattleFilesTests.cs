using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game.Tests;

/// <summary>Files are written by hand: whatever is wrong with one is told with its name, and nothing else is fought.</summary>
public sealed class TestBattleFilesTests : BattleTest
{
    readonly TemporaryDataFolder m_Folder = new();

    public override void Dispose()
    {
        m_Folder.Dispose();
        Balance.DataStorageManager.Instance.ResetAll();
        base.Dispose();
    }

    [Theory]
    [InlineData("balance", null)]
    [InlineData("balance", "{ \"units\": [")]
    [InlineData("balance", "[]")]
    [InlineData("balance", "{}")]
    [InlineData("mission_test", "{ \"time_limit\": 90, \"stages\": 1, \"squads\": [7] }")]
    [InlineData("player_squads", "null")]
    [InlineData("player_squads", """[{ "reference_id": "wil", "level": "thirty", "rank": 1, "fieldCellIndex": 0, "abilities": [] }]""")]
    public void A_faulty_file_is_named(string faulty, string? text)
    {
        foreach ((string path, string sound) in (ReadOnlySpan<(string, string)>)
            [(Constants.BalanceLocalFilePath, BalanceSource.ExpandText()),
                (TestMissionConfig.FilePath, "{ \"time_limit\": 90, \"stages\": 1, \"squads\": [] }"), (TestArmies.FilePath, "[]")])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (Path.GetFileNameWithoutExtension(path) != faulty) File.WriteAllText(path, sound);
            else if (text is not null) File.WriteAllText(path, text);
        }
        Assert.StartsWith(faulty, Assert.Throws<FormatException>(TestBattleFiles.Read).Message);
    }
}
