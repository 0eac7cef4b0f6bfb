using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Chests of the castle for previews and tests, in the format of the server's replies.</summary>
static class SampleChests
{
    public static JsonArray Of(params string[] chests) => [.. chests.Select(static (chest, place) => (JsonNode)Chest(chest, place))];

    /// <param name="words">"frosty_chest closed", or with the minutes until it opens: "frosty_chest 12.5"</param>
    public static JsonObject Chest(string words, int place)
    {
        string[] parts = words.Split(' ');
        JsonObject chest = new() { ["id"] = $"{place}", ["slot"] = place, ["reference_id"] = FixedIds.Of(parts[0]) };
        if (double.TryParse(parts[1], CultureInfo.InvariantCulture, out double minutes))
            chest["open_end_time"] = ServerTime.UtcNow.AddMinutes(minutes).ToString("O");
        return chest;
    }
}
