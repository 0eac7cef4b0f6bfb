using System.Diagnostics;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools.Tests;

/// <summary>A game server in a program and a folder of its own. The game goes by the same clock, as on a player's machine.</summary>
sealed class ClockedServer : IDisposable
{
    readonly TemporaryDataFolder m_Folder = new();
    readonly ServerProcess m_Server;

    public ClockedServer(DateTimeOffset now)
    {
        string folder = Directory.CreateDirectory(Path.GetDirectoryName(GameConfig.LocalServerFile)!).FullName;
        string time = Path.Combine(folder, "time");
        Clock = new SharedClock(time);
        Clock.Set(now);
        ServerTime.Clock = Clock;
        ProcessStartInfo program = new("dotnet", [typeof(DevActions).Assembly.Location, "--serve", "--clock", time, "--seed", "1"]);
        m_Server = Task.Run(() => ServerProcess.Start(program, folder)).GetAwaiter().GetResult();
    }

    public SharedClock Clock { get; }
    public string Address => m_Server.Address;

    public void Dispose()
    {
        m_Server.Dispose();
        ServerTime.Clock = TimeProvider.System;
        Clock.Dispose();
        m_Folder.Dispose();
    }
}
