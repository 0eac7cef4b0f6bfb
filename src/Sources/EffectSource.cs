using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// Visual effects and projectiles, taken from the effects that the artists drew. Their files are called ELEMENT_KIND and hold their own length and the moment
/// of the hit. Each element has an effect of every kind. An effect whose file is missing or faulty is replaced by a short one, so that a mistake in a drawing
/// never makes a fight impossible.
/// </summary>
sealed class EffectSource
{
    const string Folder = "art/effects";
    const double ShotSpeed = 12;

    /// <summary>Seconds for which the last sparks of a shot are still seen after its hit.</summary>
    const double BurnsOut = 0.25;

    /// <summary>The bones to which effects are attached. Every figure has them.</summary>
    const string Chest = "hit_effect", Head = "fx_head";

    /// <summary>Elements that sound alike share a sound.</summary>
    static readonly Dictionary<string, string> s_Sounds = new()
    {
        ["fire"] = "fire", ["frost"] = "frost", ["leaf"] = "nature", ["venom"] = "nature", ["stone"] = "metal", ["steel"] = "metal", ["storm"] = "star",
        ["light"] = "light", ["shadow"] = "shadow", ["blood"] = "shadow", ["spirit"] = "spirit", ["dream"] = "spirit"
    };

    static readonly string[] s_Kinds = ["aura", "cast", "ground", "hit", "shot"];

    static readonly Lazy<HashSet<string>> s_Abilities =
        new(static () => [.. SourceFile.Read("abilities").SelectMany(static unit => unit.Value.Record()).Select(static ability => ability.Key)]);

    public JsonArray Effects { get; } = [];
    public JsonArray Projectiles { get; } = SourceFile.Read("projectiles").ToRows();

    public EffectSource()
    {
        SortedDictionary<string, JsonObject> files = new(StringComparer.Ordinal);
        foreach (string path in ContentFolder.Files(Folder, "*.json")) files[Path.GetFileNameWithoutExtension(path)] = Read(path);
        foreach (string element in s_Sounds.Keys)
            foreach (string kind in s_Kinds) files.TryAdd($"{element}_{kind}", Undrawn());

        foreach ((string name, JsonObject file) in files)
        {
            if (name.EndsWith("_shot", StringComparison.Ordinal))
                Projectiles.Add(new JsonObject { ["id"] = name, ["prefab"] = name, ["speed"] = ShotSpeed, ["flip"] = true, ["destroy_delay"] = BurnsOut });
            else Effects.Add(Effect(name, name, file));
        }
        foreach ((string id, JsonNode? name) in SourceFile.Read("visual_effects"))
            Effects.Add(Effect(id, (string)name!, files.GetValueOrDefault((string)name!) ?? Undrawn()));
    }

    static JsonObject Undrawn() => new() { ["len"] = 0.5, ["hit"] = 0.25 };

    /// <summary>Faults aren't reported here, because the code that draws the effect does it.</summary>
    static JsonObject Read(string path)
    {
        try
        {
            JsonObject file = SourceFile.Parse(path);
            // Reads all values that a record needs, so that a value of the wrong type throws an exception here.
            _ = ((double?)file["hit"], (bool?)file["loop"], (string?)file["at"], (string?)file["sound"], (string?)file["animation"]);
            return (double?)file["len"] > 0 ? file : Undrawn();
        }
        catch (Exception fault) when (fault is BalanceSourceException or InvalidOperationException) { return Undrawn(); }
    }

    /// <summary>The sound of an element, when it is cast or when it hits; null for a word that is no element.</summary>
    public static string? Sound(string element, string kind) => s_Sounds.TryGetValue(element, out string? sound) ? $"{sound}_{kind}" : null;

    /// <summary>An effect that is called like an ability belongs to it, and the ability strikes when the effect does.</summary>
    public static bool IsOfAbility(string name) => s_Abilities.Value.Contains(name);

    static JsonObject Effect(string id, string name, JsonObject file)
    {
        // Effects of no element ("burn") have one word, or words that mean nothing here.
        string element = name.Split('_')[0], kind = name[(name.LastIndexOf('_') + 1)..];
        bool lasts = (bool?)file["loop"] == true, isGround = kind == "ground" || (string?)file["at"] == "target";
        JsonObject effect = new()
        {
            ["id"] = id, ["prefab"] = name, ["duration"] = file["len"]!.DeepClone(), ["hit"] = file["hit"]?.DeepClone() ?? 0,
            ["effect_type"] = (int)(isGround ? VFxType.Ground : VFxType.Unit),
            ["effect_kind"] = (int)(kind == "ground" || IsOfAbility(name) ? VFxKind.Ability : lasts ? VFxKind.Compound : VFxKind.Simple)
        };
        if (kind == "hit" || element == "hit") effect["socket"] = Chest;
        else if ((string?)file["at"] == "head") effect["socket"] = Head;
        if ((string?)file["animation"] is { } animation) effect["animation"] = animation;
        string? ofElement = lasts ? null : Sound(element, kind == "cast" ? "cast" : "hit");
        if (((string?)file["sound"] ?? ofElement) is { } sound) effect["sound"] = sound;
        return effect;
    }
}
