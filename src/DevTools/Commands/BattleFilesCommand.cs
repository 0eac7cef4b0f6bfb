using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tyrmoria.Battle;

namespace Tyrmoria.DevTools;

/// <summary>Writes a mission and an army as the files that the game fights with "--battle files", together with the balance of the sources.</summary>
static partial class BattleFilesCommand
{
    static readonly JsonSerializerOptions s_Readable = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static int Run(string[] words) => BattleCommand.On(words, static (mission, options) =>
    {
        // Without a revision, so that the game downloads its own balance again, and the texts with it.
        Write(Constants.BalanceLocalFilePath, Revision().Replace(BalanceSource.ExpandText(), "$1:0"));
        Write(TestArmies.FilePath, TestArmies.Source(options.Army)!.ToJsonString(s_Readable));
        Write(TestMissionConfig.FilePath, Describe(new CampaignMissionConfig(mission, options.Difficulty)).ToJsonString(s_Readable));
    });

    [GeneratedRegex("""("revision"):\d+""")]
    private static partial Regex Revision();

    static void Write(string path, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        Console.WriteLine(path);
    }

    static JsonObject Describe(CampaignMissionConfig mission)
    {
        JsonArray squads = [];
        for (int stage = 1; stage <= mission.MaxStages(); stage++)
            foreach (SquadData enemy in (mission.GetEnemies(stage) ?? []).Cast<SquadData>())
                squads.Add(new JsonObject
                {
                    ["id"] = enemy.Id, ["hero_id"] = enemy.HeroId, ["sector_num"] = enemy.SectorNum, ["hero_lvl"] = enemy.HeroLevel, ["stage"] = stage
                });
        return new JsonObject
        {
            ["time_limit"] = mission.StageTimeLimit(1),
            ["background"] = mission.FieldBackground().ToString(),
            ["stages"] = mission.MaxStages(),
            ["auto_battle"] = false,
            ["squads"] = squads,
        };
    }
}
