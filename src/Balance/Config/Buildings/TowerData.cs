/*
 * Holds the energy limit, energy prices, entry level and season timer of the tower, which OnInit
 * reads from the section 'the_tower'.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class TowerData() : GameDataBase("the_tower")
{
    /// <summary>The timer that ends a season.</summary>
    public string? ResetTimerId { get; private set; }

    public int MaxEnergy { get; private set; }
    public int EnergyRegenPerHour { get; private set; }
    public int BuyEnergyAmount { get; private set; }
    public int BuyEnergyCost { get; private set; }
    public int AvailableFromLevel { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        // The explicit check makes a missing timer stop the load: GameDataBase.Init catches the
        // FormatException and throws a BalanceException that names 'the_tower'.
        ResetTimerId = json.Has("reset_on_timer") ? json.TextOrNone("reset_on_timer") : throw new FormatException("'reset_on_timer' is missing");
        MaxEnergy = json.GetInt("energy_limit");
        EnergyRegenPerHour = json.GetInt("energy_regen_every_h");
        BuyEnergyAmount = json.GetInt("energy_buy_amount");
        BuyEnergyCost = json.GetInt("energy_buy_cost_crystals");
        AvailableFromLevel = json.GetInt("available_from_level");
    }
}
