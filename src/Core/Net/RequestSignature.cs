using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Tyrmoria.Core;

/// <summary>Proves to the server that a request arrives unchanged and in the right order. The player's permissions depend on the token alone.</summary>
public static class RequestSignature
{
    /// <summary>64 upper-case digits.</summary>
    public static string Create(string key, string? token, int seq, string body, string? clientId) =>
        Convert.ToHexString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key),
            Encoding.UTF8.GetBytes($"{token}{seq.ToString(CultureInfo.InvariantCulture)}{body}{clientId}")));
}
