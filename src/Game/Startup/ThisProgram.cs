using System.Diagnostics;

namespace Tyrmoria.Game;

/// <summary>Starts the game's program a second time, for work that must not share its memory: the server, and the making of sounds.</summary>
static class ThisProgram
{
    public static ProcessStartInfo Again(params string[] arguments)
    {
        // If the program was started through "dotnet", its own path is the first argument.
        string program = Environment.ProcessPath!;
        string[] own = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        return new ProcessStartInfo(program, [.. own, .. arguments]);
    }
}
