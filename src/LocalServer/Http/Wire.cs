using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>How times and lists are written in replies.</summary>
static class Wire
{
    /// <summary>Writes a time as UTC, with a "Z" that says so.</summary>
    public static string Time(DateTime utc) => utc.ToString("yyyy-MM-dd'T'HH:mm:ss.fff'Z'", CultureInfo.InvariantCulture);

    public static JsonArray Texts(IEnumerable<string> texts) => new([.. texts.Select(text => (JsonNode?)text)]);

    public static JsonArray List<T>(IEnumerable<T> items, Func<T, JsonObject> write) => new([.. items.Select(item => (JsonNode?)write(item))]);
}
