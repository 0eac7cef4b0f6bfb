using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// The files of <c>content/server</c>: what a game server adds to the world around its players. They are written like the sources of the balance, and here
/// names are replaced by the ids that the balance gives them.
/// </summary>
public static class ServerSource
{
    public static JsonObject Read(string name) => SourceFile.ParseWithIds($"server/{name}.json");

    /// <summary>The loots of all offers. The balance needs a table for each of them, because the client looks them up there.</summary>
    internal static IEnumerable<string> LootsOfOffers() =>
        from offer in SourceFile.Parse("server/offers.json")
        from loot in offer.Value.Record().List("loot")
        from words in loot is JsonArray turns ? turns.Select(static turn => (string)turn!) : [(string)loot!]
        select words;

    /// <summary>The record that a letter of <c>letters.json</c> gets in the balance.</summary>
    public static string LetterId(string name) => $"letter_{name}";

    /// <summary>
    /// The letters that have texts of their own. A letter that names a kind uses the text of that kind instead. Some letters only bring a gift.
    /// </summary>
    internal static IEnumerable<(string Id, bool IsOnlyGift)> OwnLetters() =>
        from letter in SourceFile.Parse("server/letters.json").Part("letters")
        let line = letter.Value.Record()
        where !line.Has("kind")
        select (LetterId(letter.Key), line.Has("reward") && !line.Has("to_read"));
}
