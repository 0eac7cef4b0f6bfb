namespace Tyrmoria.Engine;

/// <summary>How one kind of asset is loaded, and the assets of this kind that are in memory.</summary>
sealed class AssetKind<T>(Func<string, T?> load, Action<T>? free) where T : class
{
    readonly Dictionary<string, LoadedAsset<T>> m_Loaded = [];

    /// <summary>May run on any thread. Returns null if there is no such asset.</summary>
    public Func<string, T?> Load => load;
    public Action<T>? Free => free;

    public LoadedAsset<T> Get(string name) => m_Loaded.TryGetValue(name, out LoadedAsset<T>? entry) && !entry.IsLost ? entry : m_Loaded[name] = new(this, name);

    public void Forget(string name, LoadedAsset<T> entry)
    {
        if (m_Loaded.GetValueOrDefault(name) == entry) m_Loaded.Remove(name);
    }
}
