using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Tyrmoria.Core;

/// <summary>
/// Removes tokens, login identities and keys from everything that may leave the game in a report, a mail or a copied text. Errors and the request log clean
/// their data here as soon as they get it, so nothing that reads them later can leak.
/// </summary>
public static partial class Redaction
{
    public const string Mark = "***";

    /// <summary>In login calls the plain "id" is the identity that logs in.</summary>
    public static bool IsLogin(Uri address) => address.AbsolutePath.Contains("/auth/", StringComparison.Ordinal);

    /// <summary>Cleans JSON, or any text that contains pieces of JSON or addresses.</summary>
    public static string Text(string text, bool isLogin = false)
    {
        if (text.AsSpan().TrimStart() is ['{' or '[', ..])
        {
            try
            {
                JsonNode node = JsonNode.Parse(text)!;
                Clean(node, isLogin);
                return Helper.WriteJson(node);
            }
            catch (Exception exception) when (exception is System.Text.Json.JsonException or ArgumentException or InvalidOperationException) { }
        }
        text = SecretMember().Replace(text, $"$1\"{Mark}\"");
        if (isLogin) text = IdMember().Replace(text, $"$1\"{Mark}\"");
        return InvitationCode().Replace(SecretQuery().Replace(text, $"$1{Mark}"), $"#{Mark}");
    }

    public static JsonObject Json(JsonObject obj)
    {
        JsonObject copy = (JsonObject)obj.DeepClone();
        Clean(copy, false);
        return copy;
    }

    static void Clean(JsonNode? node, bool isLogin)
    {
        if (node is JsonArray array)
        {
            for (int i = 0; i < array.Count; i++)
            {
                if (Inner(array[i], isLogin) is { } clean) array[i] = clean;
                else Clean(array[i], isLogin);
            }
        }
        if (node is not JsonObject obj) return;
        foreach ((string key, JsonNode? value) in obj.ToArray())
        {
            if (SecretKey().IsMatch(key) || (isLogin && key == "id")) obj[key] = value is null ? null : Mark;
            else if (Inner(value, isLogin) is { } clean) obj[key] = clean;
            else Clean(value, isLogin);
        }
    }

    /// <summary>Texts may hold JSON or addresses of their own: request bodies in a log, for example.</summary>
    static string? Inner(JsonNode? value, bool isLogin) =>
        value is JsonValue leaf && leaf.TryGetValue(out string? text) ? Text(text, isLogin) : null;

    const string Secrets =
        "token|hmac|access_key|accessKey|monkeyBusiness|uniteKey|unite_key|identity\\w*|old_identities|"
        + "\\w*Identity|\\w*_secret|signing_key|password|invitation|pass|authCode|facebookEmail";

    [GeneratedRegex($"^(?:{Secrets})$")]
    private static partial Regex SecretKey();

    [GeneratedRegex($$"""("(?:{{Secrets}})\\*"\s*:\s*)(?:"(?:[^"\\]|\\.)*(?:"|$)|\{[^{}]*(?:\}|$)|[^,}\]\s]+)""")]
    private static partial Regex SecretMember();

    [GeneratedRegex("""("id\\*"\s*:\s*)(?:"[^"]*(?:"|$)|[^,}\]\s]+)""")]
    private static partial Regex IdMember();

    /// <summary>The part behind the # of an invitation.</summary>
    [GeneratedRegex("#[0-9a-fA-F.]{32,}")]
    private static partial Regex InvitationCode();

    [GeneratedRegex($"((?:^|[?&])(?:{Secrets})=)[^&\\s\"]*")]
    private static partial Regex SecretQuery();
}
