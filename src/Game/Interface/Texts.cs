using System.Text.Json;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>The texts that ship with the game, until the client's own localization takes over.</summary>
static class Texts
{
    static readonly Dictionary<string, string> s_Texts = Read();

    public static string Get(string term) => s_Texts.GetValueOrDefault(term, term);

    static Dictionary<string, string> Read()
    {
        using JsonDocument file = JsonDocument.Parse(ContentFolder.ReadText("texts/en.json") ?? "[]");
        return file.RootElement.EnumerateArray().ToDictionary(static entry => entry.GetProperty("key").GetString()!, static entry => entry.GetProperty("value").GetString()!);
    }
}
