using System.Runtime.InteropServices;
using Tyrmoria.Core;

namespace Tyrmoria.Engine;

/// <summary>
/// Gives sounds by name. What was never rendered is rendered on a worker thread, one sound at a time, and kept in the
/// user's cache folder; until then the answer is "none" and the game goes on in silence.
/// </summary>
public sealed class SoundStore : IDisposable
{
    readonly string m_Folder;
    readonly Lock m_Lock = new();
    readonly Dictionary<string, SoundClip[]> m_Ready = [];
    readonly HashSet<string> m_Asked = [];
    readonly LinkedList<string> m_Queue = [];
    readonly SemaphoreSlim m_Work = new(0);
    readonly CancellationTokenSource m_Ended = new();
    readonly Thread m_Worker;

    public SoundStore(string cacheFolder)
    {
        m_Folder = cacheFolder;
        m_Worker = new Thread(Work) { IsBackground = true, Name = "Sounds", Priority = ThreadPriority.BelowNormal };
        m_Worker.Start();
    }

    /// <summary>Nothing is left to render or read.</summary>
    public bool IsIdle
    {
        get { lock (m_Lock) return m_Asked.Count == m_Ready.Count; }
    }

    /// <summary>Whether it could be heard at once; asking changes nothing.</summary>
    public bool IsReady(string name)
    {
        lock (m_Lock) return m_Ready.TryGetValue(name, out SoundClip[]? clips) && clips.Length > 0;
    }

    /// <summary>All variants of a sound, or none while it is not ready. Asking brings it to the front of the queue.</summary>
    public SoundClip[]? Get(string name)
    {
        lock (m_Lock)
            if (m_Ready.TryGetValue(name, out SoundClip[]? clips)) return clips.Length > 0 ? clips : null;
        Prepare(name, soon: true);
        return null;
    }

    /// <summary>Renders or reads it in the background, so that it is there when it is needed.</summary>
    public void Prepare(string name, bool soon = false)
    {
        lock (m_Lock)
        {
            if (m_Ready.ContainsKey(name)) return;
            bool isNew = m_Asked.Add(name);
            if (!isNew && !(soon && m_Queue.Remove(name))) return;
            if (soon) m_Queue.AddFirst(name);
            else m_Queue.AddLast(name);
            if (isNew) m_Work.Release();
        }
    }

    /// <summary>Every short sound there is; they take a few seconds once and some ten megabytes.</summary>
    public void PrepareSounds()
    {
        foreach (string name in SoundCatalogue.Names)
            if (!SoundCatalogue.IsMusic(name)) Prepare(name);
    }

    /// <summary>Gives back the memory of a piece of music that is not needed for now.</summary>
    public void Forget(string name)
    {
        lock (m_Lock)
            if (m_Ready.Remove(name)) m_Asked.Remove(name);
    }

    public void Dispose()
    {
        m_Ended.Cancel();
        m_Worker.Join();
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
                }
                SoundClip[] clips = Load(name);
                lock (m_Lock) m_Ready[name] = clips;
            }
        }
        catch (OperationCanceledException) { }
    }

    SoundClip[] Load(string name)
    {
        try
        {
            if (!SoundCatalogue.Exists(name))
            {
                Log.Warning($"There is no sound '{name}'");
                return [];
            }
            string fingerprint = SoundCatalogue.Fingerprint(name);
            SoundClip[] clips = new SoundClip[SoundCatalogue.Variants(name)];
            for (int variant = 0; variant < clips.Length; variant++)
            {
                m_Ended.Token.ThrowIfCancellationRequested();
                string file = Path.Combine(m_Folder, $"{name}-{variant}-{fingerprint}.pcm");
                clips[variant] = Read(name, file) ?? RenderAndKeep(name, variant, file);
            }
            return clips;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // A bad recipe is a silent sound, never the end of the game.
            Log.Error($"The sound '{name}' stays silent: {exception.Message}");
            return [];
        }
    }

    static SoundClip? Read(string name, string file)
    {
        try
        {
            if (!File.Exists(file)) return null;
            byte[] bytes = File.ReadAllBytes(file);
            return bytes.Length > 0 && bytes.Length % 4 == 0 ? new SoundClip(name, MemoryMarshal.Cast<byte, short>(bytes).ToArray()) : null;
        }
        catch (IOException) { return null; }
    }

    SoundClip RenderAndKeep(string name, int variant, string file)
    {
        SoundClip clip = SoundCatalogue.Render(name, variant, Math.Max(1, Environment.ProcessorCount / 4));
        try
        {
            Directory.CreateDirectory(m_Folder);
            foreach (string old in Directory.GetFiles(m_Folder, $"{name}-{variant}-*.pcm")) File.Delete(old);
            string unfinished = file + ".new";
            File.WriteAllBytes(unfinished, MemoryMarshal.AsBytes(clip.Samples.AsSpan()));
            File.Move(unfinished, file, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A sound could not be kept for the next start: {exception.Message}");
        }
        return clip;
    }
}
