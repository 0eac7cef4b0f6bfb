/*
 * Gives a test class a fresh client by replacing the static parts of the game: folders, platform,
 * clock, configuration and log. The constructor sets them up and ends in Restart, and Dispose puts
 * shared ones back. Because this state is static, two such tests must not run at the same time.
 */
using Microsoft.Extensions.Time.Testing;

namespace Tyrmoria.Core.Tests;

/// <summary>A client of its own: an empty data folder, a clock that stands still, and a machine that speaks English.</summary>
public class TestGame : IDisposable
{
    public sealed class Machine : QuietPlatform
    {
        public string Language = "en-GB";
        public string? OpenedUrl;
        public override string LanguageTag => Language;
        public List<string> Alerts { get; } = [];
        public override void ShowAlert(string title, string message, string button) => Alerts.Add(message);
        public override void OpenUrl(string url) => OpenedUrl = url;
    }

    const LogLevel Silence = LogLevel.Error + 1;

    readonly TemporaryDataFolder m_Folder = new();
    /// <summary>
    /// Field initialisers run before the constructor's body, so this still catches the real folder,
    /// to be restored in Dispose.
    /// </summary>
    readonly string m_Content = ContentFolder.Root;

    protected Machine Device { get; } = new();
    /// <summary>
    /// Stands at noon UTC until a test moves it; TimeTests counts on that start.
    /// </summary>
    protected FakeTimeProvider Clock { get; } = new(new DateTimeOffset(2026, 5, 1, 12, 0, 0, TimeSpan.Zero));
    protected List<string> Logged { get; } = [];

    protected TestGame()
    {
        FrameLoop.Reset();
        ContentFolder.Root = DataFolder.File("content");
        PlatformPlugins.Current = Device;
        ServerTime.Clock = Clock;
        ServerTime.Reset();
        GameConfig.Instance = new GameConfig { m_ClientSecret = "key", m_ClientId = "client", m_SupportEmail = "help@example.org" };
        Log.Written += Hear;
        // Lies above the highest level used here, yet Hear still receives the lines through
        // Log.Written.
        Log.Least = Silence;
        Restart();
    }

    /// <summary>As if the program had ended and begun again.</summary>
    protected static void Restart()
    {
        // Saving has to come before Reload, or settings not yet on disk would be lost, unlike at a
        // proper end of the program.
        LocalPlayerPrefs.ForceSave();
        LocalPlayerPrefs.Reload();
        FrameLoop.Reset();
        LocalGameState.Reset();
        LocalGameState.ReadSwitches();
    }

    public virtual void Dispose()
    {
        FrameLoop.Reset();
        LocalGameState.Reset();
        Log.Written -= Hear;
        Log.Least = LogLevel.Info;
        ServerTime.Clock = TimeProvider.System;
        // The root is put back before the temporary folder it points into is removed.
        ContentFolder.Root = m_Content;
        m_Folder.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static void WriteContent(string path, string text)
    {
        string file = Path.Combine(ContentFolder.Root, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    protected static GameServerInfo Server(string id, string entry = "{}") => new(id, Helper.ParseJson(entry));

    void Hear(LogLevel level, string text) => Logged.Add(text);
}
