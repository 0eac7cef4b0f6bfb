using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.Sources;

/// <summary>Every recipe of a sound gets a record of the same name, so that a unit or an effect can refer to it.</summary>
static class SoundSource
{
    public static JsonArray Sounds() =>
        new([.. ContentFolder.Files("sounds/recipes", "*.sound").Select(static path => Sound(Path.GetFileNameWithoutExtension(path)))]);

    static JsonObject Sound(string name) => new() { ["id"] = name, ["file"] = $"Sounds/Battle/{name}" };
}
