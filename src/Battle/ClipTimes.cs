using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>
/// How long the clips of our figures take and when they hit, read from the art files without drawing anything. A battle
/// without a window is so the same as the one that a player sees.
/// </summary>
public static class ClipTimes
{
    static readonly JsonDocumentOptions s_Art = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly ConcurrentDictionary<string, JsonObject?> s_Known = new();

    /// <summary>The animation data of the unit's figure; null when it has none. Everybody gets the same object, to read only.</summary>
    public static JsonObject? Load(UnitData unit) => unit.TemplateName is { } template ? s_Known.GetOrAdd(template, Load) : null;

    static JsonObject? Load(string recipeName)
    {
        if (Read("recipes", recipeName) is not { } recipe) return null;
        string rigName = recipe["rig"].AsText() ?? "humanoid";
        if (Read("rigs", rigName) is not { } rig || Read("clips", rig["clips"].AsText() ?? rigName) is not { } clips) return null;

        JsonArray animations = [];
        string stance = "_" + recipe["stance"].AsText();
        string[] plain = [.. clips.Select(clip => clip.Key).Where(name => !name.StartsWith("stance_", StringComparison.Ordinal) && !IsForOneStance(clips, name))];
        foreach (string name in plain)
        {
            // "attack_range_gun" is how somebody with a gun does "attack_range".
            JsonNode clip = clips[name + stance] ?? clips[name]!;
            Add(name, clip);
            // Getting up takes as long as falling.
            if (name == UnitAnimationName.Death) Add(UnitAnimationName.Resurrect, clip);
        }
        float scale = recipe["scale"].AsFloat(1) * rig["unit"].AsFloat(1) * Measures.FigureScale / Measures.BattleUnitX;
        return new JsonObject { ["animations"] = animations, ["step_speed"] = StepSpeed(clips[UnitAnimationName.Walking]) * scale };

        void Add(string name, JsonNode clip) =>
            animations.Add(new JsonObject { ["name"] = name, ["time"] = clip["len"].AsFloat(0), ["hit"] = clip["hit"].AsFloat(-1) });
    }

    static bool IsForOneStance(JsonObject clips, string name) =>
        name.LastIndexOf('_') is > 0 and int end && clips.ContainsKey("stance" + name[end..]) && clips.ContainsKey(name[..end]);

    /// <summary>A foot is on the ground for half of the walk, and carries the body as far as it swings.</summary>
    static float StepSpeed(JsonNode? walking)
    {
        float length = walking?["len"].AsFloat(0) ?? 0;
        if (length <= 0 || walking!["keys"] is not JsonObject keys) return 0;
        float stride = 0;
        foreach ((string channel, JsonNode? values) in keys)
        {
            if (!channel.TrimStart('+').StartsWith("foot", StringComparison.Ordinal) || !channel.EndsWith(".x", StringComparison.Ordinal)) continue;
            float[] places = [.. values!.AsArray().Where((_, index) => index % 2 == 1).Select(value => value.AsFloat(0))];
            stride = Math.Max(stride, places.Max() - places.Min());
        }
        return stride / (length / 2);
    }

    static JsonObject? Read(string folder, string name) =>
        ContentFolder.ReadText($"art/{folder}/{name}.json") is { } text ? JsonNode.Parse(text, documentOptions: s_Art) as JsonObject : null;
}
