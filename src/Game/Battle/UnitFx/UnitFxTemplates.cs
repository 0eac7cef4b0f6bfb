using System.Numerics;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>
/// Creates the effects that belong to a unit, from <c>art/unit_fx.json</c>: a root whose
/// first child holds one node for each effect. The node's name says when the effect is shown.
/// </summary>
static class UnitFxTemplates
{
    const string File = "art/unit_fx.json";

    static readonly Lazy<JsonObject> s_Units = new(static () => ContentFolder.ReadFields(File));

    /// <summary>Returns null for a unit without effects of its own, or with a faulty template.</summary>
    public static UnitAnimationFxController? Create(string unit, Node parent)
    {
        if (s_Units.Value[unit] is not { } template) return null;
        Node root = new("animation effects", parent);
        try { return Create(template.AsObject(), root); }
        catch (InvalidOperationException fault)
        {
            Log.Warning($"{File}, {unit}: {fault.Message}");
            root.Destroy();
            // The template is removed, so that the next unit of this kind doesn't report the same fault.
            s_Units.Value.Remove(unit);
            return null;
        }
    }

    public static UnitAnimationFxController Create(JsonObject template, Node root)
    {
        root.SetActive(false);
        Node effects = new("effects", root);
        foreach ((string name, JsonNode? value) in template)
            if (name is not ("script" or "parts")) Add(name, value, effects);
        JsonObject parts = template["parts"] as JsonObject ?? [];
        return root.Add((string?)template["script"] switch
        {
            "haste" => new UnitAnimationFxHasteController { Haste = Many(parts["haste"], root) },
            "axe" => new UnitAnimationFxAxeController { Axe = Many(parts["axe"], root) },
            "smoke" => new UnitAnimationFxSmokeController
            {
                DeathSmoke = One("death", parts, root), FrontSmoke = One("front", parts, root),
                RearSmoke = One("rear", parts, root), CloseSmoke = One("close", parts, root),
            },
            _ => new UnitAnimationFxController(),
        });
    }

    /// <summary>A list describes an effect in stages, with a node for each.</summary>
    static void Add(string name, JsonNode? value, Node parent)
    {
        if (value is not JsonArray stages)
        {
            Make(name, value, parent);
            return;
        }
        Node group = new(name, parent);
        for (int i = 0; i < stages.Count; i++) Make($"stage{i + 1}", stages[i], group);
    }

    static Node[] Many(JsonNode? list, Node root) => [.. (list as JsonArray ?? []).Select(value => Make("step", value, root))];
    static EffectNode? One(string name, JsonObject parts, Node root) => parts[name] is { } look ? Make(name, look, root) : null;

    static EffectNode Make(string name, JsonNode? value, Node parent)
    {
        JsonObject look = value as JsonObject ?? [];
        EffectNode effect = new((string?)look["effect"] ?? (value as JsonValue)?.ToString() ?? "", parent)
        {
            Name = name,
            Scale = new Vector2((float?)look["scale"] ?? 1),
            Position = new Vector2((float?)look["x"] ?? 0, (float?)look["y"] ?? 0),
        };
        effect.SetActive(false);
        if ((string?)look["bone"] is { } bone) effect.Add(new BoneFollower { Bone = bone });
        return effect;
    }
}
