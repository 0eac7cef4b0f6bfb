using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The sample player, with a scripted server for raising and equipping heroes and buying room for more.</summary>
static class SampleHeroes
{
    static JsonObject Nothing(JsonObject payload) => [];

    public static PlayerProfile Enter(Action<JsonObject>? change = null)
    {
        ScriptedLine.Use(("UNIT.EXPAND_SLOTS", Nothing), ("EQUIP.SET", Nothing),
            ("EQUIP.SWAP", Nothing), ("EQUIP.UNSET", Nothing), ("NOTIFICATIONS.DELETE", Nothing),
            ("UNIT.AWARD.LEVEL", static _ => new() { ["gold_sync"] = PlayerProfile.Instance.Gold, ["dust_sync"] = HeroTraining.Dust }));
        return SamplePlayer.Enter(change);
    }
}
