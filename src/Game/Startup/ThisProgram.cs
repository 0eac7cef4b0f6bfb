using System.Diagnostics;

namespace Tyrmoria.Game;

/// <summary>The game starts itself a second time for what must not share its memory: the server, and the making of sounds.</summary>
static class ThisProgram
{
    public static ProcessStartInfo Again(params string[] arguments)
    {
        // Started through "dotnet", the program is that one's first argument.
        string program = Environment.ProcessPath!;
        string[] own = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        return new ProcessStartInfo(program, [.. own, .. arguments]);
    }
}
