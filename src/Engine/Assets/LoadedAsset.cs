namespace Tyrmoria.Engine;

/// <summary>An asset with its users, shared by everybody who asks for the same name.</summary>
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

    /// <summary>It was under way when the game began anew, and never arrives.</summary>
    public bool IsLost => !IsDone && m_Beginning != FrameLoop.Beginnings;

    public AssetHandle<T> Use(Action<T?>? done)
    {
        m_Uses++;
        AssetHandle<T> handle = new(this);
        if (done is null) return handle;
        // Told even after its release, with none: somebody may be counting the answers.
        void Tell() => done(handle.Asset);
        // Always in a later frame, so that callers need not expect an answer while they are still asking.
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
