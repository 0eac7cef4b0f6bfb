namespace Tyrmoria.Core;

/// <summary>
/// For tests and tools: a <see cref="DataFolder"/> of their own that is removed in the end, so that the players of whoever runs them stay as they are.
/// </summary>
public sealed class TemporaryDataFolder : IDisposable
{
    readonly string m_Before = DataFolder.Root;
    readonly string m_Folder = Directory.CreateTempSubdirectory("tyrmoria").FullName;

    public TemporaryDataFolder()
    {
        DataFolder.Root = m_Folder;
        LocalPlayerPrefs.Reload();
    }

    public void Dispose()
    {
        // A change may still be on its way to the disk, and would find the folder half gone.
        LocalPlayerPrefs.ForceSave();
        Directory.Delete(m_Folder, recursive: true);
        DataFolder.Root = m_Before;
        LocalPlayerPrefs.Reload();
    }
}
