using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>
/// How long the clips of our figures take and when they hit, read from the art files without drawing anything.
/// So a battle without a window runs exactly like one that a player sees. A unit without a readable figure gets
/// the times of a human, because it is shown as a dummy; the code that draws it reports the errors in the files.
/// </summary>
public static class ClipTimes
{
    const string Man = "humanoid";

    /// <summary>A missing clip is shown as a short one in which nothing moves. Without the clips named here a unit couldn't fight at all.</summary>
    const float StillSeconds = 0.5f;
    static readonly string[] s_Needed = [UnitAnimationName.Walking, UnitAnimationName.AttackMelee, UnitAnimationName.AttackRange];

    static readonly ConcurrentDictionary<string, JsonObject> s_Known = new();

    /// <summary>The animation data of the unit's figure; null for a unit that names none. All callers share the same object and must only read it.</summary>
    public static JsonObject? Load(UnitData unit) => unit.TemplateName is { } template ? s_Known.GetOrAdd(template, Load) : null;

    static JsonObject Load(string recipeName)
    {
        JsonObject recipe = Read("recipes", recipeName);
        string rigName = recipe["rig"].AsText() ?? Man;
        JsonObject rig = Read("rigs", rigName), clips = Read("clips", rig.Count == 0 ? Man : rig["clips"].AsText() ?? rigName);

        JsonArray animations = [];
        string stance = "_" + recipe["stance"].AsText();
        string[] plain =
            [.. clips.Select(clip => clip.Key).Where(name => !name.StartsWith("stance_", StringComparison.Ordinal) && !IsForOneStance(clips, name))];
        foreach (string name in plain)
        {
            // A figure with the stance "gun" uses "attack_range_gun" in place of "attack_range".
            JsonObject? clip = (clips[name + stance] ?? clips[name]) as JsonObject;
            Add(name, clip);
            // Getting up takes as long as falling.
            if (name == UnitAnimationName.Death) Add(UnitAnimationName.Resurrect, clip);
        }
        foreach (string name in s_Needed)
            if (!plain.Contains(name)) Add(name, null);
        float scale = recipe["scale"].AsFloat(1) * rig["unit"].AsFloat(1) * Measures.FigureScale / Measures.BattleUnitX;
        return new JsonObject { ["animations"] = animations, ["step_speed"] = StepSpeed(clips[UnitAnimationName.Walking] as JsonObject) * scale };

        void Add(string name, JsonObject? clip)
        {
            bool isReadable = clip?["len"].AsFloat(0) > 0;
            animations.Add(new JsonObject
            {
                ["name"] = name,
                // The clip of a victory is repeated: its own length is too short for the celebration.
                ["time"] = isReadable ? clip!["len"].AsFloat(0) * clip["rounds"].AsFloat(1) : StillSeconds,
                ["hit"] = isReadable ? clip!["hit"].AsFloat(-1) : StillSeconds / 2,
            });
        }
    }

    static bool IsForOneStance(JsonObject clips, string name) =>
        name.LastIndexOf('_') is > 0 and int end && clips.ContainsKey("stance" + name[end..]) && clips.ContainsKey(name[..end]);

    /// <summary>A foot is on the ground for half of the walk, and carries the body as far as it swings.</summary>
    static float StepSpeed(JsonObject? walking)
    {
        float length = walking?["len"].AsFloat(0) ?? 0;
        if (length <= 0 || walking!["keys"] is not JsonObject keys) return 0;
        float stride = 0;
        foreach ((string channel, JsonNode? values) in keys)
        {
            if (!channel.TrimStart('+').StartsWith("foot", StringComparison.Ordinal) || !channel.EndsWith(".x", StringComparison.Ordinal)) continue;
            float[] places = [.. (values as JsonArray ?? []).Where((_, index) => index % 2 == 1).Select(value => value.AsFloat(0))];
            if (places.Length > 0) stride = Math.Max(stride, places.Max() - places.Min());
        }
        return stride / (length / 2);
    }

    static JsonObject Read(string folder, string name) => ContentFolder.ReadFields($"art/{folder}/{name}.json", isQuiet: true);
}
