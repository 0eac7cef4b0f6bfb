/*
 * Reads the whole battle in the constructor: first the required numbers, then the optional
 * settings, then the squads, sorted into one list per stage. After that the methods only return
 * what was stored.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>
/// A battle that a tester has described in a file. An exception names what is wrong in it: otherwise the tester would see a different battle.
/// </summary>
public sealed class TestMissionConfig : MissionConfig
{
    /// <summary>The file in which a tester describes the battle.</summary>
    public static string FilePath => DataFolder.File(Path.Combine("_test_configs", "mission_test.json"));

    readonly int _timeLimit;
    readonly BattleBackgroundType _background;
    readonly List<SquadData>?[] _squads;

    public TestMissionConfig(JsonObject data)
    {
        _timeLimit = Required("time_limit");
        int stages = Required("stages");
        if (stages is < 1 or > 100) throw new FormatException("'stages' must lie between 1 and 100");
        ForceAutoBattle = data["auto_battle"].AsBool(false);
        // TryParse also accepts a number as text, even one without a background, so IsDefined has
        // to check it. Missing or unknown text gives the default.
        _background = Enum.TryParse(data["background"].AsText(), true, out BattleBackgroundType background) && Enum.IsDefined(background)
            ? background : BattleBackgroundType.Default;

        // A stage without squads keeps a null entry, and GetEnemies then returns null for it.
        _squads = new List<SquadData>?[stages];
        foreach (JsonNode? entry in data["squads"] as JsonArray ?? throw new FormatException("'squads' is missing"))
        {
            SquadData squad = new();
            squad.Init(JsonSerializer.SerializeToElement(entry));
            // Stages count from 1. The cast turns a negative index into a huge number, so one
            // comparison refuses both stage 0 and a stage above the last; such squads are left
            // out.
            if ((uint)(squad.StageNum - 1) < (uint)stages) (_squads[squad.StageNum - 1] ??= []).Add(squad);
        }

        // Fractions are cut off: 2.9 becomes 2.
        int Required(string key) => data[key].AsDouble() is double number ? (int)number : throw new FormatException($"'{key}' is missing or no number");
    }

    public bool ForceAutoBattle { get; }

    public override BattleMode Mode() => BattleMode.Test;
    public override BattleBackgroundType FieldBackground() => _background;
    public override int MaxStages() => _squads.Length;
    public override float StageTimeLimit(int stageNumber) => _timeLimit;
    public override IReadOnlyList<ISquad>? GetEnemies(int stage) => Stage(_squads, stage);
}
