using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A figure's picture in less than half of its memory: only the number of transparent pixels is stored, and opaque pixels are
/// stored without alpha. Unpacking it takes a few microseconds, drawing it anew from its shapes a few hundred times as long.
/// </summary>
sealed unsafe class PackedPixels : IDisposable
{
    /// <summary>
    /// Kinds of runs of pixels within a row: transparent, opaque or translucent. A run
    /// begins with two bytes: the kind in the upper bits, the length in the lower ones.
    /// </summary>
    const int Air = 0, Solid = 1, Soft = 2, KindAt = 14, Longest = (1 << KindAt) - 1;

    const uint Opaque = 0xff000000;

    /// <summary>Spare bytes at the end, because opaque pixels are read in blocks that reach a few bytes further.</summary>
    const int Beyond = 16;

    static readonly Vector128<byte> s_Spread = Vector128.Create((byte)0, 1, 2, 0xff, 3, 4, 5, 0xff, 6, 7, 8, 0xff, 9, 10, 11, 0xff);

    [ThreadStatic] static byte[]? s_T_Packed;

    readonly nint m_Place;

    PackedPixels(nint place, int bytes, int width, int height) => (m_Place, Bytes, Width, Height) = (place, bytes, width, height);

    public int Bytes { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>The packed pixels, or null if <see cref="PixelRoom"/> is full.</summary>
    public static PackedPixels? Of(SKPixmap pixels)
    {
        // The worst case: each pixel is a run of its own.
        int most = pixels.Width * pixels.Height * (sizeof(ushort) + sizeof(uint)) + Beyond;
        if (s_T_Packed is null || s_T_Packed.Length < most) s_T_Packed = new byte[most];
        fixed (byte* start = s_T_Packed)
        {
            byte* end = start;
            for (int y = 0; y < pixels.Height; y++)
                end = Pack(new ReadOnlySpan<uint>((byte*)pixels.GetPixels() + (nint)y * pixels.RowBytes, pixels.Width), end);
            int bytes = (int)(end - start);
            nint place = PixelRoom.Take(bytes + Beyond);
            if (place == 0) return null;
            Unsafe.CopyBlock((void*)place, start, (uint)bytes);
            return new PackedPixels(place, bytes, pixels.Width, pixels.Height);
        }
    }

    static byte* Pack(ReadOnlySpan<uint> row, byte* to)
    {
        while (!row.IsEmpty)
        {
            int kind = KindOf(row[0]), length = 1;
            while (length < row.Length && length < Longest && KindOf(row[length]) == kind) length++;
            *(ushort*)to = (ushort)(kind << KindAt | length);
            to += sizeof(ushort);
            int size = kind switch { Air => 0, Solid => 3, _ => 4 };
            foreach (uint pixel in row[..length])
            {
                if (size == 0) break;
                *(uint*)to = pixel;
                to += size;
            }
            row = row[length..];
        }
        return to;
    }

    static int KindOf(uint pixel) => pixel == 0 ? Air : pixel >= Opaque ? Solid : Soft;

    /// <param name="stride">pixels from one row to the next</param>
    public void Unpack(uint* to, int stride)
    {
        Vector128<byte> opaque = Vector128.Create(Opaque).AsByte();
        byte* from = (byte*)m_Place;
        for (int y = 0; y < Height; y++, to += stride)
        {
            uint* at = to, end = to + Width;
            while (at < end)
            {
                int run = *(ushort*)from, length = run & Longest;
                from += sizeof(ushort);
                uint* last = at + length;
                switch (run >> KindAt)
                {
                    case Air:
                        new Span<uint>(at, length).Clear();
                        break;
                    case Solid:
                        for (; at + 4 <= last; at += 4, from += 12) (Vector128.Shuffle(Vector128.Load(from), s_Spread) | opaque).Store((byte*)at);
                        for (; at < last; at++, from += 3) *at = *(uint*)from | Opaque;
                        break;
                    default:
                        for (; at < last; at++, from += 4) *at = *(uint*)from;
                        break;
                }
                at = last;
            }
        }
    }

    public void Dispose() => PixelRoom.GiveBack(m_Place);
}
