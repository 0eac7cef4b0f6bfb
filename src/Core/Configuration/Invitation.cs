using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Tyrmoria.Core;

/// <summary>
/// One line that brings a friend's game to a server: where it is, how its certificate is known, and a code that is good once. What stands
/// behind the # is never sent with an address.
/// </summary>
/// <param name="Fingerprint">SHA-256 of the certificate that the server has made itself; none where the system's own checks vouch for one</param>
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

    /// <summary>Messengers put words and quotation marks around it.</summary>
    [GeneratedRegex("""(?<address>https://[^\s#"'<>?]+)#(?:(?<fingerprint>[0-9a-fA-F]{64})\.)?(?<code>[0-9a-fA-F]{32})(?![0-9a-fA-F.])""")]
    private static partial Regex Line();
}

/// <summary>What opens a server's door: it goes with each call to that server, and to no other one.</summary>
public static class DoorPass
{
    public const int Length = 64;

    public static string New() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(Length / 2));

    /// <summary>The games of the machine that the server works on show this one: the signing key itself is never sent.</summary>
    public static string OfHost(string signingKey) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(signingKey), "door"u8));
}
