using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A memory pool in which bitmaps lie side by side; new ones reuse the places of released ones. Thousands of bitmaps that are
/// created and released one by one on many threads would fragment the heap, and the system would never get that memory back.
/// </summary>
static unsafe class PixelRoom
{
    /// <summary>Bytes of reserved address space. Only the pages that were written to count as the program's memory.</summary>
    const long Size = 256L << 20;

    /// <summary>Bitmaps begin at multiples of it.</summary>
    const long Step = 1024;

    static readonly nint s_Start = (nint)NativeMemory.Alloc((nuint)Size);
    static readonly Lock s_Gate = new();
    static readonly Dictionary<nint, long> s_Taken = [];
    static readonly SKImageRasterReleaseDelegate s_GiveBack = static (pixels, _) => GiveBack(pixels);

    /// <summary>Gaps in the order of their places; two never touch.</summary>
    static readonly List<(nint At, long Size)> s_Gaps = [(s_Start, Size)];

    /// <summary>An image of exactly these pixels. Its place is released together with the image.</summary>
    public static SKImage Copy(SKPixmap pixels)
    {
        SKImageInfo info = pixels.Info;
        nint place = Take(info.BytesSize64);
        if (place == 0) return CopyOutside(pixels);
        pixels.ReadPixels(info, place, info.RowBytes);
        using SKPixmap copy = new(info, place, info.RowBytes);
        return SKImage.FromPixels(copy, s_GiveBack);
    }

    /// <summary>
    /// Copies outside of the pool, for single large pictures. The image gets rows of its
    /// own width: otherwise a part of a sheet would keep the sheet's whole rows.
    /// </summary>
    public static SKImage CopyOutside(SKPixmap pixels)
    {
        SKImageInfo info = pixels.Info;
        using SKData data = SKData.Create(info.BytesSize);
        pixels.ReadPixels(info, data.Data, info.RowBytes);
        return SKImage.FromPixels(info, data, info.RowBytes);
    }

    /// <summary>Address of the first gap that is large enough, so that the used memory stays together at the beginning; 0 if there is none.</summary>
    public static nint Take(long size)
    {
        size = (size + Step - 1) / Step * Step;
        lock (s_Gate)
        {
            int i = s_Gaps.FindIndex(gap => gap.Size >= size);
            if (i < 0) return 0;
            (nint at, long free) = s_Gaps[i];
            if (free == size) s_Gaps.RemoveAt(i);
            else s_Gaps[i] = (at + (nint)size, free - size);
            s_Taken[at] = size;
            return at;
        }
    }

    /// <summary>Returns the pages of all gaps to the system: otherwise they would still count as the program's memory.</summary>
    internal static void GiveBackGaps()
    {
        lock (s_Gate)
            foreach ((nint at, long size) in s_Gaps) NativeHeap.GiveBackPages(at, size);
    }

    public static void GiveBack(nint at)
    {
        lock (s_Gate)
        {
            s_Taken.Remove(at, out long size);
            int next = s_Gaps.FindIndex(gap => gap.At > at);
            if (next < 0) next = s_Gaps.Count;
            if (next < s_Gaps.Count && at + size == s_Gaps[next].At)
            {
                size += s_Gaps[next].Size;
                s_Gaps.RemoveAt(next);
            }
            if (next > 0 && s_Gaps[next - 1] is var before && before.At + before.Size == at) s_Gaps[next - 1] = (before.At, before.Size + size);
            else s_Gaps.Insert(next, (at, size));
        }
    }
}
