namespace Tyrmoria.Engine;

/// <summary>
/// Provides sounds by name. Sounds that were never rendered are rendered in the background, several at a
/// time, and kept in the user's cache folder; until then the result is null and the game goes on in
/// silence. Of a piece of music the opening is rendered first, and played until the rest is there.
/// </summary>
public sealed class SoundStore : IDisposable
{
    /// <summary>How long closing the game waits for a worker thread: rendering a piece of music takes seconds, and the player must not wait for that.</summary>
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

    /// <summary>At most half of the CPU's cores, because the game itself starts at the same time.</summary>
    static int WorkersFor(int cores) => Math.Clamp(cores / 2, 1, 4);

    /// <param name="workshop">renders the sounds in a second process; null renders them in this one</param>
    public SoundStore(string cacheFolder, SoundWorkshop? workshop = null)
    {
        m_Folder = new(cacheFolder);
        m_Workshop = workshop;
        m_Workers = [.. Enumerable.Range(0, WorkersFor(Environment.ProcessorCount))
            .Select(_ => new Thread(Work) { IsBackground = true, Name = "Sounds", Priority = ThreadPriority.BelowNormal })];
        foreach (Thread worker in m_Workers) worker.Start();
    }

    /// <summary>Whether nothing is left to render or read.</summary>
    public bool IsIdle
    {
        get { lock (m_Lock) return m_Asked.Count == m_Ready.Count; }
    }

    /// <summary>Whether the sound can be played at once. Unlike <see cref="Get"/>, this doesn't request it.</summary>
    public bool IsReady(string name)
    {
        lock (m_Lock) return Find(name) is { Length: > 0 };
    }

    /// <summary>All variants of a sound, or null while it is not ready. Each request moves it to the front of the queue.</summary>
    public SoundClip[]? Get(string name)
    {
        lock (m_Lock)
            if (Find(name) is { } clips) return clips.Length > 0 ? clips : null;
        Prepare(name, soon: true);
        return null;
    }

    SoundClip[]? Find(string name) => m_Ready.GetValueOrDefault(name) ?? m_Openings.GetValueOrDefault(name);

    /// <summary>The whole piece that the clip is the opening of, if it is there by now; otherwise the clip itself.</summary>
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

    /// <summary>Prepares all short sounds, or those of one kind; all together take a few seconds once and some ten megabytes.</summary>
    public void PrepareSounds(SoundBus? kind = null)
    {
        foreach (string name in SoundCatalogue.Names)
            if (SoundKind.Of(name).Bus is var own && own != SoundBus.Music && (kind ?? own) == own) Prepare(name);
    }

    /// <summary>Releases the memory of a piece of music that is not needed for now.</summary>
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
                        // Forget may have been called for the sound meanwhile.
                        if (m_Asked.Contains(name)) m_Ready[name] = clips;
                    }
                    if (--m_Busy == 0 && m_Queue.Count == 0) m_Workshop?.Rest();
                }
            }
        }
        catch (OperationCanceledException) { }
    }

    /// <summary>Reads or renders a sound. Returns null if only the opening of a piece was made: the rest waits until all other sounds are done.</summary>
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
            // A faulty recipe only makes its sound silent, it never ends the game. When the store is
            // closed, its second process is stopped in the middle of a sound; that is no error.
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
