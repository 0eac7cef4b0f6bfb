using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.Sources;

/// <summary>Sets enemies up on their half of the field and collects them for the table of squads.</summary>
sealed class SquadSource
{
    // Cells are numbered from 1: three in front, three in the middle, three at the back; the middle one of each is taken first.
    static readonly int[] s_FromFront = [2, 1, 3, 5, 4, 6, 8, 7, 9], s_FromBack = [8, 7, 9, 5, 4, 6, 2, 1, 3], s_FromMiddle = [5, 2, 8];

    readonly JsonObject m_Units = SourceFile.Read("units");

    public JsonArray Table { get; } = [];

    /// <summary>Adds the enemies of one stage and gives their squads' ids.</summary>
    /// <param name="level">
    /// may be between two levels: with 50.3 three tenths of the enemies have level 51. Above 50, a whole level more for all of them would be too hard.
    /// </param>
    public IEnumerable<string> Stage(string mission, MissionDifficulty difficulty, int stage, double level, IReadOnlyCollection<string> enemies)
    {
        int lower = (int)level, higher = (int)Math.Round((level - lower) * enemies.Count);
        HashSet<int> taken = [];
        List<string> ids = [];
        foreach (string enemy in enemies)
        {
            int cell = Cells(enemy, mission).First(taken.Add);
            string id = $"{mission}_{(int)difficulty}_{stage}_{cell}";
            Table.Add(new JsonObject
            {
                ["id"] = id, ["hero_id"] = enemy, ["sector_num"] = cell, ["hero_lvl"] = ids.Count < higher ? lower + 1 : lower,
                ["stage"] = stage, ["difficulty"] = difficulty.ToString()
            });
            ids.Add(id);
        }
        return ids;
    }

    int[] Cells(string enemy, string mission)
    {
        foreach (UnitKind kind in Enum.GetValues<UnitKind>())
            if (m_Units.Part(kind.ToString())[enemy] is JsonObject unit)
                return kind is UnitKind.BossEnemy or UnitKind.BigBoss ? s_FromMiddle
                    : unit.Word<BattleRole>("role") is BattleRole.Warrior or BattleRole.Tank ? s_FromFront : s_FromBack;
        throw new BalanceSourceException(mission, $"no unit is called '{enemy}'");
    }
}
