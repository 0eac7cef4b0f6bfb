namespace Tyrmoria.Engine;

/// <summary>
/// Gives sounds by name. What was never rendered is rendered beside the game, several sounds at a time, and kept in the
/// user's cache folder; until then the answer is "none" and the game goes on in silence. Of a piece of music the opening
/// comes first and is heard until the rest is there.
/// </summary>
public sealed class SoundStore : IDisposable
{
    /// <summary>A piece of music takes seconds to render, and a game that is closed waits for nothing.</summary>
    static readonly TimeSpan s_LongestFarewell = TimeSpan.FromSeconds(0.2);

    readonly SoundFolder m_Folder;
    readonly SoundWorkshop? m_Workshop;
    readonly Lock m_Lock = new();
    readonly Dictionary<string, SoundClip[]> m_Ready = [], m_Openings = [];
    readonly HashSet<string> m_Asked = [];
    readonly LinkedList<string> m_Queue = [];
    readonly SemaphoreSlim m_Work = new(0);
    readonly CancellationTokenSource m_Ended = new();
    readonly Thread[] m_Workers;
    int m_Busy;

    /// <summary>Half of the machine at most: the game itself begins at the same time.</summary>
    static int WorkersFor(int cores) => Math.Clamp(cores / 2, 1, 4);

    /// <param name="workshop">renders instead of this program</param>
    public SoundStore(string cacheFolder, SoundWorkshop? workshop = null)
    {
        m_Folder = new(cacheFolder);
        m_Workshop = workshop;
        m_Workers = [.. Enumerable.Range(0, WorkersFor(Environment.ProcessorCount))
            .Select(_ => new Thread(Work) { IsBackground = true, Name = "Sounds", Priority = ThreadPriority.BelowNormal })];
        foreach (Thread worker in m_Workers) worker.Start();
    }

    /// <summary>Nothing is left to render or read.</summary>
    public bool IsIdle
    {
        get { lock (m_Lock) return m_Asked.Count == m_Ready.Count; }
    }

    /// <summary>Whether it could be heard at once; asking changes nothing.</summary>
    public bool IsReady(string name)
    {
        lock (m_Lock) return Find(name) is { Length: > 0 };
    }

    /// <summary>All variants of a sound, or none while it is not ready. Asking brings it to the front of the queue.</summary>
    public SoundClip[]? Get(string name)
    {
        lock (m_Lock)
            if (Find(name) is { } clips) return clips.Length > 0 ? clips : null;
        Prepare(name, soon: true);
        return null;
    }

    SoundClip[]? Find(string name) => m_Ready.GetValueOrDefault(name) ?? m_Openings.GetValueOrDefault(name);

    /// <summary>The piece of which this is the opening, if it is there by now; else the same again.</summary>
    public SoundClip WholeOf(SoundClip clip)
    {
        lock (m_Lock) return m_Ready.GetValueOrDefault(SoundCatalogue.WholeOf(clip.Name)) is [var whole, ..] ? whole : clip;
    }

    /// <summary>Renders or reads it in the background, so that it is there when it is needed.</summary>
    public void Prepare(string name, bool soon = false)
    {
        lock (m_Lock)
        {
            if (m_Ready.ContainsKey(name)) return;
            bool isNew = m_Asked.Add(name);
            if (!isNew && !(soon && !m_Openings.ContainsKey(name) && m_Queue.Remove(name))) return;
            if (soon) m_Queue.AddFirst(name);
            else m_Queue.AddLast(name);
            if (isNew) m_Work.Release();
        }
    }

    /// <summary>Every short sound there is, or those of one kind; all together take a few seconds once and some ten megabytes.</summary>
    public void PrepareSounds(SoundBus? kind = null)
    {
        foreach (string name in SoundCatalogue.Names)
            if (SoundKind.Of(name).Bus is var own && own != SoundBus.Music && (kind ?? own) == own) Prepare(name);
    }

    /// <summary>Gives back the memory of a piece of music that is not needed for now.</summary>
    public void Forget(string name)
    {
        lock (m_Lock)
        {
            m_Ready.Remove(name);
            m_Openings.Remove(name);
            m_Asked.Remove(name);
        }
    }

    public void Dispose()
    {
        m_Ended.Cancel();
        m_Workshop?.Dispose();
        foreach (Thread worker in m_Workers)
            if (!worker.Join(s_LongestFarewell)) return;
        m_Work.Dispose();
        m_Ended.Dispose();
    }

    void Work()
    {
        try
        {
            while (true)
            {
                m_Work.Wait(m_Ended.Token);
                string name;
                lock (m_Lock)
                {
                    name = m_Queue.First!.Value;
                    m_Queue.RemoveFirst();
                    m_Busy++;
                }
                SoundClip[]? clips = Load(name);
                lock (m_Lock)
                {
                    if (clips is null)
                    {
                        m_Queue.AddLast(name);
                        m_Work.Release();
                    }
                    else
                    {
                        m_Openings.Remove(name);
                        // Whoever asked for the sound may have stopped waiting for it.
                        if (m_Asked.Contains(name)) m_Ready[name] = clips;
                    }
                    if (--m_Busy == 0 && m_Queue.Count == 0) m_Workshop?.Rest();
                }
            }
        }
        catch (OperationCanceledException) { }
    }

    /// <summary>None when only the opening was made: the rest waits until all others have been served.</summary>
    SoundClip[]? Load(string name)
    {
        try
        {
            if (!SoundCatalogue.Exists(name))
            {
                Log.Warning($"There is no sound '{name}'");
                return [];
            }
            return SoundCatalogue.IsMusic(name) ? LoadMusic(name) : m_Folder.Read(name) ?? Make(name);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // A bad recipe is a silent sound, never the end of the game. Whoever closes the store stops its program in the
            // middle of a sound, and that is no fault.
            if (!m_Ended.IsCancellationRequested) Log.Error($"The sound '{name}' stays silent: {exception.Message}");
            return [];
        }
    }

    SoundClip[]? LoadMusic(string name)
    {
        string opening = SoundCatalogue.OpeningOf(name);
        SoundClip[]? whole = m_Folder.Read(name);
        if (whole is null && !IsReady(name))
        {
            SoundClip[] first = m_Folder.Read(opening) ?? Make(opening);
            lock (m_Lock) m_Openings[name] = first;
            return null;
        }
        whole ??= Make(name);
        m_Folder.Drop(opening);
        return whole;
    }

    SoundClip[] Make(string name)
    {
        if (m_Workshop?.Make(name) == true && m_Folder.Read(name) is { } made) return made;
        m_Ended.Token.ThrowIfCancellationRequested();
        return m_Folder.Make(name, m_Ended.Token);
    }
}
