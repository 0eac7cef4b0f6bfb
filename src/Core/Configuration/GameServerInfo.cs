using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>One server of the endpoint document.</summary>
public sealed class GameServerInfo
{
    public GameServerInfo(string id, JsonObject entry)
    {
        m_Id = id;
        m_Name = entry.GetString("name", null);
        m_IsDefault = entry.GetBool("default", false);
        m_Hide = entry.GetBool("hide", false);
        m_ClosedTo = entry.GetString("closed_to", null) is { Length: > 0 } other ? GameConfig.Instance.NameOf(other) : null;
        m_ApiProxy = SafeAddress(entry.GetString("proxy", null));
        m_ApiDirect = SafeAddress(entry.GetString("direct", null));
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

    /// <summary>Tokens and keys are sent to a server, so its address must use HTTPS. Plain HTTP is allowed only within this machine.</summary>
    public static bool IsSafe(Uri address) => address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// <summary>Removes the slash at the end. Null if there is no address, or if it isn't secure, which is logged.</summary>
    public static string? SafeAddress(string? url)
    {
        url = ValidateUrl(url);
        if (string.IsNullOrEmpty(url)) return null;
        if (Uri.TryCreate(url, UriKind.Absolute, out Uri? address) && IsSafe(address)) return url;
        Log.Warning($"'{url}' is no secure address of a server and is not used");
        return null;
    }

    static string[] Lowered(JsonObject entry, string key) =>
        [.. (entry.Get<JsonArray>(key) ?? []).Select(item => item?.ToString().ToLowerInvariant() ?? "")];
}
