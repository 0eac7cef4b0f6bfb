using System.ComponentModel;
using System.Diagnostics;

namespace Tyrmoria.Engine;

/// <summary>
/// The game's program a second time, with nothing to do but to render sounds: that takes ten times the memory of what comes
/// out, and every time it is tidied up the game's frames would wait for it. It gets names line by line, renders several at
/// once, answers each when its files are there, and ends with its input.
/// </summary>
/// <param name="program">ends up in <see cref="Serve"/></param>
public sealed class SoundWorkshop(ProcessStartInfo program) : IDisposable
{
    /// <summary>A whole piece of music takes more than a hundred megabytes and all the cores it may have, so there is one at a time.</summary>
    static readonly Lock s_Piece = new();

    readonly Lock m_Speaking = new();
    readonly object m_Gate = new();
    readonly List<string> m_Made = [];
    Process? m_Process;
    bool m_IsClosed;

    /// <summary>What the second program does.</summary>
    public static int Serve(string folder)
    {
        SoundFolder sounds = new(folder);
        // The game never asks for more at once than it has threads that wait.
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

    /// <summary>Waits until the sound was rendered; false when there is no second program to be had.</summary>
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
        // Without a name it has ended by itself: the next sound gets a new one.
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
        // Tidied up more often it needs half the memory, and nobody waits for it.
        program.Environment["DOTNET_GCConserveMemory"] = "9";
        program.Environment["DOTNET_gcConcurrent"] = "0";
        Process process = new() { StartInfo = program };
        process.OutputDataReceived += (_, line) => Hear(process, line.Data);
        process.Start();
        process.BeginOutputReadLine();
        return process;
    }

    /// <summary>What is asked for first is waited for; the rest must not disturb the game.</summary>
    static void StepBack(Process process)
    {
        try { process.PriorityClass = ProcessPriorityClass.BelowNormal; }
        // It has ended meanwhile, or the system doesn't allow it: then it only takes more of the processor.
        catch (Exception fault) when (fault is Win32Exception or InvalidOperationException) { }
    }

    /// <summary>Nothing is left to do for now: its memory goes back to the system.</summary>
    internal void Rest()
    {
        lock (m_Gate)
        {
            m_Process?.StandardInput.Close();
            m_Process = null;
        }
    }

    /// <summary>At once, in the middle of whatever it renders.</summary>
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
