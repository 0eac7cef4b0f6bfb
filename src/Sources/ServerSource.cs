using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// The files of <c>content/server</c>: what a game server brings to the world around its players. They speak like the sources of
/// the balance; here names become the ids that the balance gives them.
/// </summary>
public static class ServerSource
{
    public static JsonObject Read(string name) => SourceFile.ParseWithIds($"server/{name}.json");

    /// <summary>What offers hold; the client looks it up in the balance.</summary>
    internal static IEnumerable<string> LootsOfOffers() =>
        from offer in SourceFile.Parse("server/offers.json")
        from loot in offer.Value.Record().List("loot")
        from words in loot is JsonArray turns ? turns.Select(static turn => (string)turn!) : [(string)loot!]
        select words;

    /// <summary>The record that a letter of <c>letters.json</c> gets in the balance.</summary>
    public static string LetterId(string name) => $"letter_{name}";

    /// <summary>Those with words of their own; whatever names a kind has the words of that kind. Some are only there for their gift.</summary>
    internal static IEnumerable<(string Id, bool IsOnlyGift)> OwnLetters() =>
        from letter in SourceFile.Parse("server/letters.json").Part("letters")
        let line = letter.Value.Record()
        where !line.Has("kind")
        select (LetterId(letter.Key), line.Has("reward") && !line.Has("to_read"));
}
