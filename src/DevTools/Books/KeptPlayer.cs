using Tyrmoria.LocalServer;

namespace Tyrmoria.DevTools;

/// <summary>The player whom "live --keep" has left in a folder. This class works on a copy, so the kept player doesn't change.</summary>
sealed class KeptPlayer : IDisposable
{
    readonly TemporaryDataFolder m_Folder = new();
    readonly ServerProcess m_Server;

    public KeptPlayer(string kept)
    {
        string server = Path.GetDirectoryName(GameConfig.LocalServerFile)!, own = Path.Combine(Path.GetFullPath(kept), "Tyrmoria");
        foreach (string file in Directory.EnumerateFiles(own, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(DataFolder.Root, Path.GetRelativePath(own, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        LocalPlayerPrefs.Reload();
        m_Server = Task.Run(() => ServerProcess.Start(server)).GetAwaiter().GetResult();
        new Session().Begin(m_Server.Address);
    }

    public void Dispose()
    {
        m_Server.Dispose();
        m_Folder.Dispose();
    }
}
