using System.IO.MemoryMappedFiles;

namespace Tyrmoria.Core;

/// <summary>A clock that is stored in a file: a tool changes its time, and every program that was given the file uses it.</summary>
public sealed class SharedClock : TimeProvider, IDisposable
{
    readonly MemoryMappedFile m_File;
    readonly MemoryMappedViewAccessor m_Ticks;

    public SharedClock(string file)
    {
        FileStream shared = new(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite);
        m_File = MemoryMappedFile.CreateFromFile(shared, null, sizeof(long), MemoryMappedFileAccess.ReadWrite, HandleInheritability.None, leaveOpen: false);
        m_Ticks = m_File.CreateViewAccessor();
    }

    public void Set(DateTimeOffset now) => m_Ticks.Write(0, now.UtcTicks);

    public void Advance(TimeSpan time) => m_Ticks.Write(0, GetTimestamp() + time.Ticks);

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => m_Ticks.ReadInt64(0);
    public override DateTimeOffset GetUtcNow() => new(GetTimestamp(), TimeSpan.Zero);

    public void Dispose()
    {
        m_Ticks.Dispose();
        m_File.Dispose();
    }
}
