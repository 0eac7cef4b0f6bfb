using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

/// <summary>The records that the rules of the battle are tested with. Their numbers are round and belong to nobody else.</summary>
static class ArenaRecords
{
    /// <summary>1000 health, 100 attack, no defence. It can walk and cast, but has no way to attack.</summary>
    public const string Dummy = "dummy";

    /// <summary>The same with a blow each second, which lands after half of it.</summary>
    public const string Fighter = "fighter";

    /// <summary>The same with arrows that fly 10 a second.</summary>
    public const string Archer = "marksman";

    static readonly JsonDocumentOptions s_Notes = new() { CommentHandling = JsonCommentHandling.Skip };

    public static void Load()
    {
        JsonObject balance = JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "small_balance.json")), null, s_Notes)!.AsObject();
        JsonArray units = balance["units"]!.AsArray();
        units.Add(Unit(Dummy));
        units.Add(Unit(Fighter));
        units.Add(Unit(Archer, ("attack_type", 1), ("projectile_id", "arrow")));
        balance["abilities"]!.AsArray().Add(Record("lent_thorns", "every 2s → foe: Damage 1"));

        JsonArray effects = balance["visual_effects"]!.AsArray();
        effects.Add(new JsonObject { ["id"] = "flash", ["duration"] = 0.5 });
        effects.Add(new JsonObject { ["id"] = "glow", ["effect_kind"] = (int)VFxKind.Compound, ["duration"] = 0.5 });
        effects.Add(new JsonObject { ["id"] = "meteor", ["effect_kind"] = (int)VFxKind.Ability, ["duration"] = 1, ["hit"] = 0.5 });
        effects.Add(new JsonObject { ["id"] = "lightning", ["effect_kind"] = (int)VFxKind.Ability, ["duration"] = 0.5, ["hit"] = 0.5 });
        effects.Add(new JsonObject { ["id"] = "comet", ["effect_kind"] = (int)VFxKind.Ability, ["duration"] = 0.5, ["hit"] = 2 });
        BalanceLoader.Load(JsonSerializer.SerializeToElement(balance));
    }

    /// <summary>An ability from its sentence, with more keys where a sentence has no word for something.</summary>
    public static AbilityData Ability(string sentence, Action<JsonObject>? change = null)
    {
        JsonObject json = Record("tested", sentence);
        change?.Invoke(json);
        AbilityData data = new();
        data.Init(JsonSerializer.SerializeToElement(json));
        return data;
    }

    static JsonObject Record(string id, string sentence)
    {
        AbilitySentence read = AbilitySentence.Read(sentence);
        return AbilitySource.Ability(id, read.IsUltimate ? AbilityType.Ultimate : AbilityType.Cast0, read, LevelGrowth.OfHeroes);
    }

    public static JsonObject Unit(string id, params ReadOnlySpan<(string Key, JsonNode Value)> more)
    {
        JsonObject unit = new()
        {
            ["id"] = id, ["prefab"] = id, ["unit_kind"] = (int)UnitKind.Hero, ["rank"] = 1, ["height_factor"] = 1, ["ms"] = 2, ["hp"] = 1000,
            ["base_atk"] = 100, ["base_aa_dmg"] = new JsonArray(1), ["def"] = 0, ["fort"] = 0, ["as"] = 1, ["acc"] = 1, ["crit"] = 0, ["xcrit"] = 1,
            ["abilities"] = new JsonArray()
        };
        foreach ((string key, JsonNode value) in more) unit[key] = value;
        return unit;
    }
}

/// <summary>Every figure has the same few clips.</summary>
sealed class ArenaGame : SilentGameService
{
    static readonly string[] s_Attacks = [UnitAnimationName.AttackMelee, UnitAnimationName.AttackRange];

    public override JsonObject? LoadUnitAnimationsData(UnitData unitData)
    {
        JsonArray clips = [Clip(UnitAnimationName.Idle), Clip(UnitAnimationName.Walking), Clip(UnitAnimationName.Death), Clip("cast_0", 0.5), Clip("cast_1"),
            Clip(UnitAnimationName.CastUltimate, 0.5)];
        if (unitData.Id != ArenaRecords.Dummy)
            foreach (string attack in s_Attacks) clips.Add(Clip(attack, 0.5));
        return new JsonObject { ["animations"] = clips, ["step_speed"] = 2 };
    }

    static JsonObject Clip(string name, double hit = -1) => new() { ["name"] = name, ["time"] = 1, ["hit"] = hit };
}
