using System.ComponentModel;
using System.Diagnostics;

namespace Tyrmoria.Engine;

/// <summary>
/// Runs the game's program as a second process that only renders sounds. Rendering takes ten times the memory of the result, and
/// in the game's own process each garbage collection would delay the frames. The second process reads names line by line,
/// renders several sounds at once, answers each name when its files are there, and ends when its input is closed.
/// </summary>
/// <param name="program">the program to start, which has to call <see cref="Serve"/></param>
public sealed class SoundWorkshop(ProcessStartInfo program) : IDisposable
{
    /// <summary>A whole piece of music takes more than a hundred megabytes and all the cores it may have, so there is one at a time.</summary>
    static readonly Lock s_Piece = new();

    readonly Lock m_Speaking = new();
    readonly object m_Gate = new();
    readonly List<string> m_Made = [];
    Process? m_Process;
    bool m_IsClosed;

    /// <summary>The work of the second process: renders sounds until its input is closed.</summary>
    public static int Serve(string folder)
    {
        SoundFolder sounds = new(folder);
        // The number of tasks needs no limit: the game never requests more sounds at once than it has waiting threads.
        while (Console.ReadLine() is { } name) Task.Run(() => Make(sounds, name));
        return 0;
    }

    static void Make(SoundFolder sounds, string name)
    {
        try
        {
            if (SoundCatalogue.IsWholePiece(name))
                lock (s_Piece) sounds.Make(name);
            else sounds.Make(name);
        }
        catch (Exception fault) { Log.Error($"The sound '{name}' stays silent: {fault.Message}"); }
        Console.WriteLine(name);
    }

    /// <summary>Lets the second process render a sound and waits for it; false if that process has ended or can't be started.</summary>
    internal bool Make(string name)
    {
        try
        {
            if (Ask(name) is not { } process) return false;
            lock (m_Gate)
            {
                while (!m_Made.Remove(name))
                {
                    if (m_Process != process) return false;
                    Monitor.Wait(m_Gate);
                }
                return true;
            }
        }
        catch (Exception fault) when (fault is Win32Exception or IOException or InvalidOperationException)
        {
            Log.Warning($"Sounds are rendered beside the game: {fault.Message}");
            return false;
        }
    }

    Process? Ask(string name)
    {
        lock (m_Speaking)
        {
            Process process;
            lock (m_Gate)
            {
                if (m_IsClosed) return null;
                process = m_Process ??= Start();
            }
            try
            {
                process.StandardInput.WriteLine(name);
                process.StandardInput.Flush();
            }
            catch
            {
                Forget(process);
                throw;
            }
            return process;
        }
    }

    void Hear(Process process, string? name)
    {
        // Without a name the process has ended by itself: the next sound starts a new one.
        if (name is null)
        {
            Forget(process);
            return;
        }
        StepBack(process);
        lock (m_Gate)
        {
            if (m_Process == process) m_Made.Add(name);
            Monitor.PulseAll(m_Gate);
        }
    }

    void Forget(Process process)
    {
        lock (m_Gate)
        {
            if (m_Process == process) m_Process = null;
            Monitor.PulseAll(m_Gate);
        }
    }

    Process Start()
    {
        program.RedirectStandardInput = program.RedirectStandardOutput = true;
        // With more frequent garbage collections the process needs half the memory, and no frame has to wait for them.
        program.Environment["DOTNET_GCConserveMemory"] = "9";
        program.Environment["DOTNET_gcConcurrent"] = "0";
        Process process = new() { StartInfo = program };
        process.OutputDataReceived += (_, line) => Hear(process, line.Data);
        process.Start();
        process.BeginOutputReadLine();
        return process;
    }

    /// <summary>Lowers the priority of the process after its first sound: the game waits for that one, but the others must not disturb it.</summary>
    static void StepBack(Process process)
    {
        try { process.PriorityClass = ProcessPriorityClass.BelowNormal; }
        // The process has ended meanwhile, or the system doesn't allow it: then it only takes more CPU time.
        catch (Exception fault) when (fault is Win32Exception or InvalidOperationException) { }
    }

    /// <summary>Ends the process when nothing is left to render, so that its memory goes back to the system.</summary>
    internal void Rest()
    {
        lock (m_Gate)
        {
            m_Process?.StandardInput.Close();
            m_Process = null;
        }
    }

    /// <summary>Kills the process at once, even in the middle of a sound.</summary>
    public void Dispose()
    {
        lock (m_Gate)
        {
            m_IsClosed = true;
            try { m_Process?.Kill(); }
            catch (InvalidOperationException) { }
            m_Process = null;
            Monitor.PulseAll(m_Gate);
        }
    }
}
