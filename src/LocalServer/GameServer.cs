using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;

namespace Tyrmoria.LocalServer;

/// <summary>Another server works in the folder. Two would each overwrite what the other one wrote.</summary>
public sealed class FolderInUseException(string folder) : IOException($"another server already works in '{folder}'");

/// <summary>The whole server: players' books, the balance that it reckons with, and the routes over both.</summary>
public sealed class GameServer : IAsyncDisposable
{
    const int LargestBody = 1 << 20;

    readonly WebApplication m_Application;
    readonly GameWorld m_World;
    readonly FileStream m_Lock;
    readonly string m_AddressFile;
    Task m_Aside = Task.CompletedTask;

    public ServerSettings Settings => m_World.Settings;
    public string Address { get; private set; } = "";

    /// <summary>The players' file could not be read, and this goes on instead.</summary>
    public Replacement? Replacement => m_World.Database.Replacement;

    /// <summary>With the balance that it plays by.</summary>
    internal GameWorld World
    {
        get
        {
            _ = m_World.Archives;
            return m_World;
        }
    }

    /// <summary>Every action that is answered.</summary>
    public static IEnumerable<string> Actions => FeatureCatalogue.Actions.Keys;

    GameServer(WebApplication application, GameWorld world, FileStream folderLock, string addressFile) =>
        (m_Application, m_World, m_Lock, m_AddressFile) = (application, world, folderLock, addressFile);

    public static GameServer Create(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        FileStream folderLock = SafeFile.TryLock(Path.Combine(options.DataFolder, "lock")) ?? throw new FolderInUseException(options.DataFolder);
        string addressFile = AddressFile(options.DataFolder);
        File.Delete(addressFile);
        // What doesn't need each other gets ready side by side. Only calls that need the balance wait for it.
        Task<Archives> reading = Task.Run(() => new Archives(options.DataFolder));
        Task<WebApplication> building = Task.Run(() => Build(options));
        GameWorld world = new(options, reading);
        WebApplication application = building.GetAwaiter().GetResult();
        Routes.Map(application, world, options.Clock);
        return new GameServer(application, world, folderLock, addressFile);
    }

    static WebApplication Build(ServerOptions options)
    {
        // Empty: others read the environment and settings files, and watch these with what the system may have run out of.
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = options.DataFolder });
        builder.WebHost.UseKestrelCore();
        builder.Services.AddSingleton<IHostLifetime, EndedByProgram>();
        builder.WebHost.UseUrls(options.Url);
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = LargestBody;
            kestrel.AddServerHeader = false;
        });
        return builder.Build();
    }

    static string AddressFile(string folder) => Path.Combine(folder, "address");

    /// <summary>Where the server listens that works in this folder; none before it is ready and once it ends.</summary>
    public static string? ReadAddress(string folder) => ReadNote(folder)[0] is { Length: > 0 } address ? address : null;

    /// <summary>The server that works in this folder hangs, and the game that began it may be gone: nobody else could end it.</summary>
    public static void EndWhoeverWorksIn(string folder)
    {
        if (ReadNote(folder) is not [_, var id]) return;
        try
        {
            using Process other = Process.GetProcessById(int.Parse(id, CultureInfo.InvariantCulture));
            // The system gives the numbers of ended processes to new ones.
            if (other.StartTime.ToUniversalTime() < File.GetLastWriteTimeUtc(AddressFile(folder))) other.Kill();
        }
        catch (Exception reason) when (reason is ArgumentException or InvalidOperationException or Win32Exception)
        {
            Log.Warning($"It could not be ended: {reason.Message}");
        }
    }

    /// <summary>The address and the number of the process.</summary>
    static string[] ReadNote(string folder)
    {
        try { return File.ReadAllText(AddressFile(folder)).Split(' '); }
        catch (FileNotFoundException) { return [""]; }
    }

    public async Task Start()
    {
        await m_Application.StartAsync();
        Address = m_Application.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First().TrimEnd('/');
        TellAddress();
        m_Aside = Task.WhenAll(Task.Run(m_World.Database.KeepCopy), m_World.ReadAhead());
        m_Application.Lifetime.ApplicationStopping.Register(ForgetAddress);
        Log.Info($"The game server listens at {Address}");
    }

    /// <summary>Whole or not at all, but nobody waits for the disk: after a power cut there is no server either.</summary>
    void TellAddress()
    {
        ServerVersion.Tell(Path.GetDirectoryName(m_AddressFile)!);
        string unfinished = m_AddressFile + ".new";
        File.WriteAllText(unfinished, string.Create(CultureInfo.InvariantCulture, $"{Address} {Environment.ProcessId}"));
        File.Move(unfinished, m_AddressFile, overwrite: true);
    }

    /// <summary>The folder may be gone by now.</summary>
    void ForgetAddress()
    {
        if (File.Exists(m_AddressFile)) File.Delete(m_AddressFile);
    }

    /// <summary>Serves until the given task or the process is asked to end.</summary>
    public async Task RunUntil(Task end)
    {
        await Task.WhenAny(end, m_Application.WaitForShutdownAsync());
        await m_Application.StopAsync();
    }

    public async ValueTask DisposeAsync()
    {
        await m_Application.DisposeAsync();
        await m_Aside;
        m_World.Dispose();
        m_Lock.Dispose();
    }
}
