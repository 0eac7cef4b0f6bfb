using System.Buffers;
using System.IO.MemoryMappedFiles;

namespace Tyrmoria.Engine;

/// <summary>
/// The samples of a stored sound in a memory-mapped file, which the system reads when they are
/// played. All sounds together are forty megabytes, and a fight plays few of them.
/// </summary>
sealed unsafe class SoundFile : MemoryManager<short>
{
    /// <summary>The samples can be read as long as this view is open.</summary>
    readonly MemoryMappedViewAccessor m_View;
    readonly short* m_Samples;
    readonly int m_Length;

    SoundFile(MemoryMappedViewAccessor view, int length)
    {
        byte* start = null;
        view.SafeMemoryMappedViewHandle.AcquirePointer(ref start);
        m_View = view;
        m_Samples = (short*)(start + view.PointerOffset);
        m_Length = length;
        view.SafeMemoryMappedViewHandle.ReleasePointer();
    }

    /// <summary>null if the file is missing or damaged.</summary>
    public static SoundFile? Open(string file)
    {
        try
        {
            long bytes = File.Exists(file) ? new FileInfo(file).Length : 0;
            if (bytes == 0 || bytes % 4 != 0) return null;
            using MemoryMappedFile mapped = MemoryMappedFile.CreateFromFile(file, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
            return new(mapped.CreateViewAccessor(0, bytes, MemoryMappedFileAccess.Read), (int)(bytes / 2));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { return null; }
    }

    public override Span<short> GetSpan() => new(m_Samples, m_Length);
    public override MemoryHandle Pin(int elementIndex = 0) => new(m_Samples + elementIndex);
    public override void Unpin() { }

    protected override void Dispose(bool disposing) => m_View.Dispose();
}
