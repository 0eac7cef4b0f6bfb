using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>What neighbours say, a file for each language. Where there is none, they speak English.</summary>
static class Sayings
{
    public const string English = "en";

    static readonly Dictionary<string, Lazy<JsonObject>> s_Files = ContentFolder.Files("server/chat", "*.json")
        .Select(static file => Path.GetFileNameWithoutExtension(file))
        .ToDictionary(static language => language, static language => new Lazy<JsonObject>(() => ServerSource.Read($"chat/{language}")));

    public static bool Has(string language) => s_Files.ContainsKey(language);

    public static JsonObject In(string language) => (s_Files.GetValueOrDefault(language) ?? s_Files[English]).Value;
}
