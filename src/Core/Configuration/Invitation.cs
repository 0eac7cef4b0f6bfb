using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Tyrmoria.Core;

/// <summary>
/// A line of text that brings a friend's game to a server: the address, the fingerprint of the certificate, and a code. The part behind the # is never sent
/// when somebody opens the address in a browser.
/// </summary>
/// <param name="Fingerprint">SHA-256 of the certificate that the server has made itself; null if the system can verify the certificate</param>
public sealed partial record Invitation(string Address, string? Fingerprint, string Code)
{
    public static Invitation? Read(string text)
    {
        if (Line().Match(text) is not { Success: true } line) return null;
        string address = GameServerInfo.ValidateUrl(line.Groups["address"].Value)!;
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) || uri.Host.Length == 0 || uri.UserInfo.Length > 0) return null;
        string fingerprint = line.Groups["fingerprint"].Value;
        return new Invitation(address, fingerprint.Length > 0 ? fingerprint.ToLowerInvariant() : null, line.Groups["code"].Value.ToLowerInvariant());
    }

    public override string ToString() => Fingerprint is null ? $"{Address}#{Code}" : $"{Address}#{Fingerprint}.{Code}";

    /// <summary>Messengers may put words and quotation marks around the line.</summary>
    [GeneratedRegex("""(?<address>https://[^\s#"'<>?]+)#(?:(?<fingerprint>[0-9a-fA-F]{64})\.)?(?<code>[0-9a-fA-F]{32})(?![0-9a-fA-F.])""")]
    private static partial Regex Line();
}

/// <summary>The pass that lets a game in at a server. It is sent with each request to that server, and to no other one.</summary>
public static class DoorPass
{
    public const int Length = 64;

    public static string New() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(Length / 2));

    /// <summary>The pass for games on the server's own machine. It is derived from the signing key, because the key itself is never sent.</summary>
    public static string OfHost(string signingKey) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(signingKey), "door"u8));
}
