/*
 * Builds the view of an effect from its id and an optional record. The public Create makes the
 * particle node first, then hands the template of that id, if there is one, to the private Create,
 * which picks a controller by the template's fields and hangs a figure or pictures under the
 * particles. An effect without a usable template gets a plain controller that depends on the
 * record. The templates are read at the first use and shared by later calls.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Creates the view of an effect. Most consist only of particles, the others are described in <c>art/fx.json</c>.</summary>
static class FxTemplates
{
    const string File = "art/fx.json";

    static readonly Lazy<JsonObject> s_Templates = new(static () => ContentFolder.ReadFields(File));

    public static EntityView Create(string effect, BattleViewController scene, VFxData? record)
    {
        EffectNode particles = new(effect, scene.Layers.Field);
        EntityView? view = null;
        try
        {
            // A field of the wrong type, such as a text for "x", throws InvalidOperationException
            // and ends up in the catch below.
            if (s_Templates.Value[effect] is { } template) view = Create(template.AsObject(), particles, scene, record);
        }
        catch (InvalidOperationException fault)
        {
            Log.Warning($"{File}, {effect}: {fault.Message}");
            // Without its entry the effect takes the default below from now on, so the warning
            // comes once per effect and not at each use.
            s_Templates.Value.Remove(effect);
        }
        return particles.Add(view ?? (record?.FxKind == VFxKind.Ability ? new AbilityFxController(particles) : new FxController(particles)));
    }

    /// <summary>Returns null when the template has no known field.</summary>
    static EntityView? Create(JsonObject template, EffectNode particles, BattleViewController scene, VFxData? record)
    {
        // The fields are tried in the order figure, animator, script, so a template with a figure
        // ignores its script.
        if ((string?)template["figure"] is { } figure)
        {
            FigureNode skeleton = MakeFigure(figure, template, particles);
            return record?.FxKind == VFxKind.Compound ? new FxSkeletonCompoundController(particles, skeleton) : new FxSkeletonController(particles, skeleton);
        }
        if ((string?)template["animator"] is { } animator) return new FxAnimatorController(particles, MakePictures(animator, template, particles));
        return (string?)template["script"] switch
        {
            "rain" => new AbilityFxArrowRainController(particles, scene.Layers.Field),
            "arrow" => new AbilityFxArrowController(particles),
            "beam" => new AbilityFxBeamController(particles, scene.Layers.Field, template),
            "quake" => new AbilityFxFireUltimateController(particles, scene.BattleEnvironment.Camera.Shake),
            _ => null,
        };
    }

    static Vector2 PlaceOf(JsonObject template) => new((float?)template["x"] ?? 0, (float?)template["y"] ?? 0);

    static FigureNode MakeFigure(string recipe, JsonObject template, EffectNode particles)
    {
        FigureNode skeleton = new(ArtLibrary.Shared.NewFigure(recipe), particles) { Position = PlaceOf(template), HasShadow = false };
        // A missing or unreadable colour leaves the figure untinted, without a warning.
        if (SKColor.TryParse((string?)template["colour"], out SKColor colour)) skeleton.Add(new SkeletonColorizer { Color = colour });
        return skeleton;
    }

    static Animator MakePictures(string animator, JsonObject template, EffectNode particles)
    {
        Node pictures = new("pictures", particles) { Position = PlaceOf(template) };
        // Without "pictures" the loop has nothing to do; "size" applies to all sprites, as width
        // and height.
        foreach ((string name, JsonNode? drawing) in template["pictures"] as JsonObject ?? [])
            _ = new Sprite(name, pictures) { Drawing = (string?)drawing, Size = new Vector2((float?)template["size"] ?? 100) };
        return pictures.Add(new Animator(animator));
    }
}
