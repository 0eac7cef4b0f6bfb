using System.Diagnostics;
using System.Globalization;

namespace Tyrmoria.LocalServer;

/// <summary>
/// A server in a process of its own, as a game starts it: it prints its address, and ends when its standard input closes. If the server of another game already
/// works in the folder, it prints that server's address and ends at once.
/// </summary>
public sealed class ServerProcess : IDisposable
{
    static readonly TimeSpan s_UsualPatience = TimeSpan.FromSeconds(10);

    readonly Process m_Process;
    bool m_IsDisposed;

    ServerProcess(Process process, string firstLine)
    {
        string[] words = firstLine.Split(' ');
        (m_Process, Address) = (process, words[0]);
        if (words.Length > 1) Replacement = new Replacement(TimeSpan.TryParse(words[1], CultureInfo.InvariantCulture, out TimeSpan age) ? age : null);
    }

    /// <summary>
    /// The line that the process prints first: the address and, if the players' file could not be read, the age of the copy that replaced it.
    /// </summary>
    internal static string FirstLine(GameServer server) =>
        server.Replacement is { } instead ? $"{server.Address} {instead.Age?.ToString("c", CultureInfo.InvariantCulture) ?? "new"}" : server.Address;

    public string Address { get; }

    /// <inheritdoc cref="GameServer.Replacement"/>
    public Replacement? Replacement { get; }

    internal int Id => m_Process.Id;

    public bool HasEnded => m_Process.HasExited;

    /// <summary>Whether <see cref="Address"/> belongs to the server of another game. This process has ended then.</summary>
    public bool WasLedToAnother => m_Process.HasExited && m_Process.ExitCode == ServerProgram.LedToAnother;

    /// <summary>Starts the server as a program of its own, for tools and tests.</summary>
    /// <param name="folder">where players and settings are stored</param>
    /// <param name="url">with port 0 the server takes any free one</param>
    /// <param name="forward">how far the world's time is moved forward at the start</param>
    public static Task<ServerProcess> Start(string folder, string url = "http://127.0.0.1:0", TimeSpan forward = default) =>
        Start(new ProcessStartInfo("dotnet", [typeof(ServerProcess).Assembly.Location]), folder, url, forward);

    /// <inheritdoc cref="Start(string, string, TimeSpan)"/>
    /// <param name="program">calls <see cref="ServerProgram.Run"/> with the arguments that are added to its own</param>
    /// <param name="givenUp">kills the server if it has not printed its address yet</param>
    public static async Task<ServerProcess> Start(ProcessStartInfo program, string folder,
        string url = "http://127.0.0.1:0", TimeSpan forward = default, CancellationToken givenUp = default)
    {
        foreach (string word in (string[])["--attached", "--urls", url, "--data", folder]) program.ArgumentList.Add(word);
        if (forward != default) foreach (string word in (string[])["--forward", forward.ToString("c", CultureInfo.InvariantCulture)])
            program.ArgumentList.Add(word);
        program.RedirectStandardInput = program.RedirectStandardOutput = true;
        Process process = Process.Start(program)!;
        using (givenUp.Register(process.Kill))
            if (await process.StandardOutput.ReadLineAsync(CancellationToken.None) is { } address) return new ServerProcess(process, address);
        await process.WaitForExitAsync(CancellationToken.None);
        int reason = process.ExitCode;
        process.Dispose();
        throw reason switch
        {
            ServerProgram.TooOld => new NewerFileException("The game server is too old for the players' file"),
            ServerProgram.OtherVersion => new OtherVersionException("A game of another version is open"),
            _ => new InvalidOperationException("The game server did not start"),
        };
    }

    /// <summary>Ends the process at once, even in the middle of a request.</summary>
    public void Kill()
    {
        m_Process.Kill();
        m_Process.WaitForExit();
    }

    public void Dispose() => End(s_UsualPatience);

    /// <summary>
    /// Lets the server finish its work and end. After the given time it is killed, which does no harm: a request is saved completely or not at all.
    /// </summary>
    public void End(TimeSpan longest)
    {
        if (m_IsDisposed) return;
        m_IsDisposed = true;
        if (!m_Process.HasExited)
        {
            m_Process.StandardInput.Close();
            if (!m_Process.WaitForExit(longest)) Kill();
        }
        m_Process.Dispose();
    }
}
