using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Four values that a balance must hold although no battle reads them any more.</summary>
public sealed class BattleGameData() : GameDataBase("battle")
{
    public float MaxUnoccupiedUnitDistFactor { get; private set; }
    public float MaxUnoccupiedEnemyUnitDistFactor { get; private set; }
    public float SecondLineOffset { get; private set; }
    public float UnitDeactivateTimeout { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        MaxUnoccupiedUnitDistFactor = json.GetFloat("max_unoccupied_unit_dist_factor");
        MaxUnoccupiedEnemyUnitDistFactor = json.GetFloat("max_unoccupied_enemy_unit_dist_factor");
        SecondLineOffset = json.GetFloat("second_line_offset");
        UnitDeactivateTimeout = json.GetFloat("unit_deactivate_timeout");
    }
}
