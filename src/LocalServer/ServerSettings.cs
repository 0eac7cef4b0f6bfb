using System.Security.Cryptography;
using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The key that signs requests and the identifier of the client that may send them. Made at the first start; the file
/// is readable by its owner only, and the game on the same machine reads it from there.
/// </summary>
/// <param name="ServerId">A game uses it to keep the accounts of different servers apart. The first servers all had the same id.</param>
public sealed record ServerSettings(string SigningKey, string ClientId, string ServerId = "local")
{
    public const string FileName = "settings.json";

    static readonly JsonSerializerOptions s_Json = new() { PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower, WriteIndented = true };

    public static ServerSettings LoadOrCreate(string folder)
    {
        string file = Path.Combine(folder, FileName);
        if (File.Exists(file))
        {
            try
            {
                if (JsonSerializer.Deserialize<ServerSettings>(File.ReadAllText(file), s_Json) is { SigningKey.Length: > 0, ClientId.Length: 40 } stored)
                    return stored;
            }
            catch (JsonException) { }
            Log.Warning($"'{file}' cannot be read and is made anew");
        }
        ServerSettings made = new(Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32)), Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(20)),
            $"local-{Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(4))}");
        SafeFile.Write(file, JsonSerializer.Serialize(made, s_Json), isPrivate: true);
        return made;
    }
}
