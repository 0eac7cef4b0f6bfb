using System.Diagnostics;
using System.Globalization;

namespace Tyrmoria.LocalServer;

/// <summary>
/// A server in a process of its own, as the game needs it: it tells its address and ends with its input. A game that was led
/// to another one's server loses it when that game ends, and starts its own with its next restart.
/// </summary>
public sealed class ServerProcess : IDisposable
{
    readonly Process m_Process;

    ServerProcess(Process process, string address) => (m_Process, Address) = (process, address);

    public string Address { get; }

    /// <param name="folder">Where players and settings lie.</param>
    /// <param name="url">With port 0 the server takes any free one.</param>
    /// <param name="forward">So much time passes in the world at once.</param>
    public static async Task<ServerProcess> Start(string folder, string url = "http://127.0.0.1:0", TimeSpan forward = default)
    {
        string program = typeof(ServerProcess).Assembly.Location;
        Process process = Process.Start(new ProcessStartInfo("dotnet", [program, "--attached", "--urls", url, "--data", folder, "--forward", forward.ToString("c", CultureInfo.InvariantCulture)])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        return await process.StandardOutput.ReadLineAsync() is { } address
            ? new ServerProcess(process, address)
            : throw new InvalidOperationException("The game server did not start");
    }

    /// <summary>At once, in the middle of whatever it does.</summary>
    public void Kill()
    {
        m_Process.Kill();
        m_Process.WaitForExit();
    }

    public bool EndsWithItsInput()
    {
        m_Process.StandardInput.Close();
        return m_Process.WaitForExit(10_000);
    }

    public void Dispose()
    {
        if (!m_Process.HasExited && !EndsWithItsInput()) Kill();
        m_Process.Dispose();
    }
}
