using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

/// <summary>Each impact as abilities.json writes it. A new one gets a line here, and all tests of this folder that try whatever there is try it too.</summary>
static class EveryImpact
{
    /// <summary>None lasts longer than four seconds.</summary>
    public static readonly string[] Sentences =
    [
        "Damage 1", "Heal 1", "Burn 0.3 x4 (2)", "Regen 0.3 x4 (2)", "Stun 1s", "Silence 2s", "Fear 2s", "Sleep 3s", "Taunt 2s",
        "Block 2s", "Dodge 2s", "Leap", "Shield 20%", "Guard 50% 3s", "Drain 40% 3s", "Resurrect 40%", "Counter 1 3s",
        "Immune bad 2s", "Immune damage 1s", "Cleanse good", "Cleanse bad", "Summon fighter x2 4s", "Gift lent thorns 3s",
        "+60% attack 3s (3)", "-60% attack 3s (3)", "Double mana 3s", "-60% pace 3s (3)", "+60% speed 3s (3)", "-60% accuracy 3s (3)"
    ];

    public static AbilityImpactData Read(string sentence)
    {
        JsonObject effect = AbilitySentence.Read($"→ foe: {sentence}").Effects[0].ToJson(AbilityGrowth.None);
        return AbilityImpactData.Create(JsonSerializer.SerializeToElement(effect["impacts"]![0]))!;
    }
}
