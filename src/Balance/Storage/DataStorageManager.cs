namespace Tyrmoria.Balance;

/// <summary>All storages that were used so far, so that a new balance can be read into empty ones.</summary>
public sealed class DataStorageManager
{
    static DataStorageManager? m_Instance;

    readonly List<IDataStorage> m_Storages = [];

    public static DataStorageManager Instance => m_Instance ??= new DataStorageManager();

    public void AddStorage(IDataStorage storage) => m_Storages.Add(storage);

    public void ResetAll()
    {
        foreach (IDataStorage storage in m_Storages) storage.Reset();
    }
}
