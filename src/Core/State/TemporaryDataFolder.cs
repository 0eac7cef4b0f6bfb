namespace Tyrmoria.Core;

/// <summary>
/// A temporary <see cref="DataFolder"/> for tests and tools. It is deleted in the end, and the castles and settings of the person who runs them stay
/// unchanged.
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
        // A change may still be on its way to the disk, on a thread that would find the folder half deleted.
        LocalPlayerPrefs.ForceSave();
        Directory.Delete(m_Folder, recursive: true);
        DataFolder.Root = m_Before;
        LocalPlayerPrefs.Reload();
    }
}
