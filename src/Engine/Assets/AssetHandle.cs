namespace Tyrmoria.Engine;

/// <summary>One use of an asset that was asked for by address. It stays in memory until its last user has released it.</summary>
public sealed class AssetHandle<T> where T : class
{
    readonly LoadedAsset<T> m_Entry;

    internal AssetHandle(LoadedAsset<T> entry) => m_Entry = entry;

    /// <summary>null while the asset is loading, if it is missing, and after the release.</summary>
    public T? Asset => IsReleased ? null : m_Entry.Asset;

    /// <summary>Loaded, or known to be missing.</summary>
    public bool IsDone => m_Entry.IsDone;

    public bool IsReleased { get; private set; }

    public void Release()
    {
        if (IsReleased) return;
        IsReleased = true;
        m_Entry.Release();
    }
}
