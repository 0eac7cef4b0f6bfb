using System.IO.Compression;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The balance and the texts, packed for the clients and read into the server's own tables.</summary>
sealed class Archives
{
    readonly Lazy<byte[]> m_Balance;
    readonly Dictionary<string, string> m_TextFiles = [];
    readonly Dictionary<string, Lazy<Dictionary<string, string>>> m_Texts = [];
    readonly string m_Version;
    readonly string m_Hash;
    readonly int m_Revision;

    public Archives(string folder)
    {
        (string text, m_Hash) = KeptBalance.Read(folder);
        using JsonDocument balance = JsonDocument.Parse(text);
        BalanceLoader.Load(balance.RootElement);
        JsonElement meta = balance.RootElement.GetProperty("meta");
        m_Version = meta.GetProperty("version").GetString()!;
        m_Revision = meta.GetProperty("revision").GetInt32();
        m_Balance = new(() => Pack(text));
        foreach (string file in TextsFile.Shipped)
        {
            string language = Path.GetFileNameWithoutExtension(file);
            m_TextFiles[$"texts_{language}-{Archive}"] = file;
            // A new player keeps the name that comes from these texts. So if the file has a mistake, the request fails until it is mended.
            m_Texts[language] = new(() => TextsFile.Fault(file) is { } mistake ? throw new InvalidDataException(mistake) : TextsFile.Read(file),
                LazyThreadSafetyMode.PublicationOnly);
        }
    }

    string Archive => $"{m_Version}-{m_Revision}.json.zip";

    /// <summary>Packs a text in the form that clients unpack.</summary>
    public static byte[] Pack(string text)
    {
        using MemoryStream packed = new();
        using (ZLibStream stream = new(packed, CompressionLevel.Optimal)) stream.Write(Encoding.UTF8.GetBytes(text));
        return packed.ToArray();
    }

    /// <summary>The version of the current balance.</summary>
    public JsonObject Name() => new() { ["version"] = m_Version, ["revision"] = m_Revision };

    /// <summary>The version of the current balance, and the address from which it can be loaded.</summary>
    public Reply Export(GameWorld world, Visitor visitor, string? token, string address)
    {
        world.Transact(() => world.Logins.Require(visitor, token));
        JsonObject told = Name();
        told["static"] = address + "/static/balance";
        return Reply.Json(told);
    }

    /// <summary>
    /// Whether the client has the current balance: with another one it would compute different results. A client that names none is accepted.
    /// </summary>
    public bool IsCurrent(string? hash) => string.IsNullOrEmpty(hash) || hash == m_Hash;

    /// <summary>Reads texts from the disk for each request, so that a player who has mended a mistake in them can go on at once.</summary>
    public Reply File(string name) => name == Archive ? Reply.File(m_Balance.Value)
        : m_TextFiles.TryGetValue(name, out string? file) ? Reply.File(Pack(ContentFolder.ReadText(file)!))
        : Reply.Error(ErrorCode.Unanswered, 404);

    string? TextOf(string term, string language) => m_Texts.GetValueOrDefault(language)?.Value.GetValueOrDefault(term);

    /// <summary>What the server itself says, in the player's language or in English.</summary>
    public string Say(string term, string language) => TextOf(term, language) is { Length: > 0 } text ? text : TextOf(term, "en") ?? term;

    /// <summary>The requested texts, by their terms and then by language.</summary>
    public Reply Translate(string terms, string languages)
    {
        JsonObject reply = [];
        foreach (string term in terms.Split(',', StringSplitOptions.RemoveEmptyEntries).Distinct().Take(500))
        {
            JsonObject texts = [];
            foreach (string language in languages.Split(',', StringSplitOptions.RemoveEmptyEntries).Distinct().Take(20))
                if (TextOf(term, language) is { } text) texts[language] = text;
            if (texts.Count > 0) reply[term] = texts;
        }
        return Reply.Json(reply);
    }
}
