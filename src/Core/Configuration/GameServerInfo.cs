using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>One server of the endpoint document.</summary>
public sealed class GameServerInfo
{
    /// <param name="isSecure">Addresses without encryption are left out: the session's token travels to them.</param>
    public GameServerInfo(string id, JsonObject entry, bool isSecure = false)
    {
        m_Id = id;
        m_Name = entry.GetString("name", null);
        m_IsDefault = entry.GetBool("default", false);
        m_Hide = entry.GetBool("hide", false);
        m_ClosedTo = entry.GetString("closed_to", null);
        m_ApiProxy = Address(entry, "proxy", isSecure);
        m_ApiDirect = Address(entry, "direct", isSecure);
        m_TargetCountries = Lowered(entry, "countries");
        m_TargetContinents = Lowered(entry, "continents");
    }

    public string m_Id { get; }
    public string? m_Name { get; }
    public bool m_IsDefault { get; }
    /// <summary>Left out of the list that players choose from.</summary>
    public bool m_Hide { get; }
    /// <summary>The server that this one's players were moved to.</summary>
    public string? m_ClosedTo { get; }
    public string? m_ApiProxy { get; }
    public string? m_ApiDirect { get; }
    public IReadOnlyList<string> m_TargetCountries { get; }
    public IReadOnlyList<string> m_TargetContinents { get; }

    public string? GetApiPath(ServerConnectionType connectionType) =>
        connectionType == ServerConnectionType.Direct ? m_ApiDirect : m_ApiProxy;

    /// <summary>Routes begin with a slash, so the address ends without one.</summary>
    public static string? ValidateUrl(string? url) => url is { Length: > 0 } && url[^1] == '/' ? url[..^1] : url;

    static string? Address(JsonObject entry, string key, bool isSecure)
    {
        string? url = ValidateUrl(entry.GetString(key, null));
        if (string.IsNullOrEmpty(url)) return null;
        bool isUsable = Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && (address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && !isSecure));
        if (!isUsable) Log.Warning($"'{url}' is no {(isSecure ? "secure " : "")}address of a server and is not used");
        return isUsable ? url : null;
    }

    static string[] Lowered(JsonObject entry, string key) =>
        [.. (entry.Get<JsonArray>(key) ?? []).Select(item => item?.ToString().ToLowerInvariant() ?? "")];
}
