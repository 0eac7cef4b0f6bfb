using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Tyrmoria.LocalServer;

static class Seeds
{
    /// <summary>
    /// Dice that always fall the same way for the same player, place and time, so that asking twice gives the same answer.
    /// </summary>
    public static Random Dice(params ReadOnlySpan<string> of) =>
        new(BinaryPrimitives.ReadInt32LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes(string.Join('\n', of)))));
}
