/*
 * Holds the damage factors, free attempts, reset timer and token price of the siege, all filled by
 * ReadSiege.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed partial class GlobalData
{
    /// <summary>The damage factor by the number of episodes under attack, 1 first.</summary>
    public float[] SiegeDamageScalings { get; private set; } = [];

    public int SiegeFreeAttemptsAmount { get; private set; }
    public string? SiegeDailyAttemptsTimer { get; private set; }

    /// <summary>Tokens for each battle after the free ones.</summary>
    public int SiegeBattleTokenPrice { get; private set; }

    public string SiegeTokenId { get; private set; } = "";

    /// <summary>
    /// One episode under attack reads index 0, three read index 2. An empty list has no factor to
    /// give, so it is handled first and results in 1, which leaves the damage as it is.
    /// </summary>
    public float GetSiegeDamageScaleFactor(int numberOfEpisodesUnderAttack) =>
        SiegeDamageScalings.Length == 0 ? 1 : SiegeDamageScalings.At(numberOfEpisodesUnderAttack - 1);

    void ReadSiege(JsonElement json)
    {
        SiegeDamageScalings = json.Objects("damage_scaling", static element => element.GetFloat("factor"));
        SiegeFreeAttemptsAmount = json.GetInt("free_battle_attempts");
        SiegeDailyAttemptsTimer = json.TextOrNone("daily_attempts_timer");
        // Without 'battle_material_price' the price is 0; the number of free attempts above has no
        // such fallback.
        SiegeBattleTokenPrice = json.GetInt("battle_material_price", 0);
        SiegeTokenId = json.TextOrEmpty("battle_material_id");
    }
}
