using System.ComponentModel;
using System.Diagnostics;
using Tyrmoria.Core;

namespace Tyrmoria.Engine;

/// <summary>
/// The game's program a second time, with nothing to do but to render sounds: that takes ten times the memory of what comes
/// out, and every time it is tidied up the game's frames would wait for it. It gets names line by line, answers each when its
/// files are there, and ends with its input.
/// </summary>
/// <param name="program">ends up in <see cref="Serve"/></param>
public sealed class SoundWorkshop(ProcessStartInfo program) : IDisposable
{
    readonly Lock m_Gate = new();
    Process? m_Process;
    bool m_IsClosed;

    /// <summary>What the second program does.</summary>
    public static int Serve(string folder)
    {
        SoundFolder sounds = new(folder);
        while (Console.ReadLine() is { } name)
        {
            try { sounds.Make(name); }
            catch (Exception fault) { Log.Error($"The sound '{name}' stays silent: {fault.Message}"); }
            Console.WriteLine(name);
        }
        return 0;
    }

    /// <summary>Waits until the sound was rendered; false when there is no second program to be had.</summary>
    internal bool Make(string name)
    {
        try
        {
            Process process;
            lock (m_Gate)
            {
                if (m_IsClosed) return false;
                process = m_Process ??= Start();
            }
            process.StandardInput.WriteLine(name);
            process.StandardInput.Flush();
            if (process.StandardOutput.ReadLine() is not null) return true;
            Forget();
            return false;
        }
        catch (Exception fault) when (fault is Win32Exception or IOException or InvalidOperationException)
        {
            Log.Warning($"Sounds are rendered beside the game: {fault.Message}");
            Forget();
            return false;
        }
    }

    /// <summary>It ended by itself: the next sound gets a new one.</summary>
    void Forget()
    {
        lock (m_Gate)
        {
            if (m_IsClosed) return;
            m_Process?.Dispose();
            m_Process = null;
        }
    }

    Process Start()
    {
        program.RedirectStandardInput = program.RedirectStandardOutput = true;
        // Tidied up more often it needs half the memory, and nobody waits for it.
        program.Environment["DOTNET_GCConserveMemory"] = "9";
        program.Environment["DOTNET_gcConcurrent"] = "0";
        Process process = Process.Start(program)!;
        try { process.PriorityClass = ProcessPriorityClass.BelowNormal; }
        catch (Exception fault) when (fault is Win32Exception or InvalidOperationException) { Log.Info($"The sounds' program keeps its priority: {fault.Message}"); }
        return process;
    }

    /// <summary>Nothing is left to do for now: its memory goes back to the system.</summary>
    internal void Rest()
    {
        lock (m_Gate)
        {
            m_Process?.StandardInput.Close();
            m_Process?.Dispose();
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
        }
    }
}
