using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>The server of this folder was started by another version of the game, which may have different rules.</summary>
public sealed class OtherVersionException(string message) : Exception(message);

/// <summary>Which build of the server works in a folder. It changes with every change of the code that client and server share.</summary>
static class ServerVersion
{
    static string Own => string.Join(' ', ((Type[])[typeof(GameServer), typeof(ServerSource), typeof(UnitData), typeof(Log)])
        .Select(static type => type.Module.ModuleVersionId).Distinct());

    static string FileIn(string folder) => Path.Combine(folder, "version");

    public static void Tell(string folder) => File.WriteAllText(FileIn(folder), Own);

    /// <summary>Whether the server of this folder is the same build as this one. Older versions wrote no such file.</summary>
    public static bool IsOurs(string folder) => File.Exists(FileIn(folder)) && File.ReadAllText(FileIn(folder)) == Own;
}
