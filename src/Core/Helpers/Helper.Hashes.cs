using System.Security.Cryptography;
using System.Text;

namespace Tyrmoria.Core;

public static partial class Helper
{
    /// <summary>32 lower-case digits. Tells whether two texts are the same; it protects nothing.</summary>
    public static string CalculateMD5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public static string CalculateSHA256(string text, bool upperCase)
    {
        byte[] hash = SHA256.HashData(Encoding.UTF8.GetBytes(text));
        return upperCase ? Convert.ToHexString(hash) : Convert.ToHexStringLower(hash);
    }

    /// <summary>For a value in an address's query; blanks become %20.</summary>
    public static string EscapeUrl(string? text) => Uri.EscapeDataString(text ?? "");
}
