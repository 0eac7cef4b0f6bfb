using System.Security.Cryptography;

namespace Tyrmoria.Core;

/// <summary>Opens a castle on another machine: 128 random bits, which the player writes down. The server keeps only their hash.</summary>
public sealed record CastleKey
{
    const int Length = 32, Group = 4;

    /// <summary>The key in the form in which it is sent.</summary>
    public string Digits { get; }

    CastleKey(string digits) => Digits = digits;

    public static CastleKey New() => new(Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(Length / 2)));

    /// <summary>Reads a key with any case, spaces, hyphens or dots. Null if the text isn't a whole key.</summary>
    public static CastleKey? Read(string text)
    {
        string digits = string.Concat(text.Where(static sign => !char.IsWhiteSpace(sign) && sign is not ('-' or '.'))).ToLowerInvariant();
        return digits.Length == Length && digits.All(char.IsAsciiHexDigit) ? new CastleKey(digits) : null;
    }

    /// <summary>In groups that can be read aloud.</summary>
    public override string ToString() => string.Join(' ', Digits.ToUpperInvariant().Chunk(Group).Select(static group => new string(group)));
}
