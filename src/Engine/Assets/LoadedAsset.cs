namespace Tyrmoria.Engine;

/// <summary>An asset and the number of its users. All requests for the same name share it.</summary>
sealed class LoadedAsset<T> where T : class
{
    readonly AssetKind<T> m_Kind;
    readonly string m_Name;
    readonly List<Action> m_Waiting = [];
    readonly int m_Beginning = FrameLoop.Beginnings;
    int m_Uses;

    public LoadedAsset(AssetKind<T> kind, string name)
    {
        m_Kind = kind;
        m_Name = name;
        BackgroundWork.Start(() => kind.Load(name), Finish);
    }

    public T? Asset { get; private set; }
    public bool IsDone { get; private set; }

    /// <summary>Whether the game was restarted while the asset was loading: it never arrives then.</summary>
    public bool IsLost => !IsDone && m_Beginning != FrameLoop.Beginnings;

    public AssetHandle<T> Use(Action<T?>? done)
    {
        m_Uses++;
        AssetHandle<T> handle = new(this);
        if (done is null) return handle;
        // The callback runs even after the handle's release, with null: the caller may be counting the answers.
        void Tell() => done(handle.Asset);
        // Always in a later frame, so that the callback never runs inside of the call that requests the asset.
        if (IsDone) FrameLoop.Post(Tell);
        else m_Waiting.Add(Tell);
        return handle;
    }

    public void Release()
    {
        if (--m_Uses > 0) return;
        m_Kind.Forget(m_Name, this);
        if (IsDone) Free();
    }

    void Finish(T? asset, Exception? failure)
    {
        if (failure is not null) Log.Warning($"{m_Name} could not be loaded: {failure.Message}");
        Asset = asset;
        IsDone = true;
        foreach (Action tell in m_Waiting) FrameLoop.Post(tell);
        m_Waiting.Clear();
        if (m_Uses == 0) Free();
    }

    void Free()
    {
        if (Asset is { } asset) m_Kind.Free?.Invoke(asset);
        Asset = null;
    }
}
