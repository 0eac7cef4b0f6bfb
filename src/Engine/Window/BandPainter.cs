using System.Diagnostics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Draws a recorded picture into memory without a graphics card. Several threads take horizontal bands from a queue until all of them
/// are painted, so a thread that gets no free core delays nothing. The bands that took longest in the last frame come first.
/// </summary>
public sealed class BandPainter : IDisposable
{
    const int BandHeight = 36;

    /// <summary>
    /// If a smaller share of the window than this has changed, it is painted by
    /// the calling thread alone: the others would first have to wake up.
    /// </summary>
    const float WorthHelp = 0.7f;

    readonly Thread[] m_Helpers;
    readonly SemaphoreSlim m_Start = new(0), m_Done = new(0);

    SKSurface? m_Whole;
    SKSurface[] m_Bands = [];
    SKCanvas[] m_Canvases = [];

    /// <summary>Numbers of the bands, and how long each of them took. They are taken up from the last to the first.</summary>
    int[] m_Order = [];
    long[] m_Spent = [];
    (nint Pixels, int Width, int Height, int RowBytes) m_Target;
    SKPicture? m_Picture;

    /// <summary>
    /// The number of bands that no thread has taken yet, and of those that aren't
    /// painted yet. The first one falls below zero when a thread comes too late.
    /// </summary>
    int m_Waiting, m_Left;
    volatile bool m_Ending;

    public BandPainter(int threads = 0)
    {
        if (threads <= 0) threads = Math.Min(Environment.ProcessorCount, 8);
        m_Helpers = new Thread[threads - 1];
        for (int i = 0; i < m_Helpers.Length; i++)
        {
            m_Helpers[i] = new Thread(Help) { IsBackground = true, Name = "Painter" };
            m_Helpers[i].Start();
        }
    }

    /// <summary>Paints the whole target before it returns. The pixels are those of <see cref="SKColorType.Bgra8888"/>.</summary>
    public void Paint(SKPicture picture, nint pixels, int width, int height, int rowBytes)
    {
        if (m_Target != (pixels, width, height, rowBytes)) Divide(pixels, width, height, rowBytes);
        Array.Sort(m_Spent, m_Order);
        m_Picture = picture;
        m_Left = m_Canvases.Length;
        // From here on late helpers of the last frame take part as well.
        Volatile.Write(ref m_Waiting, m_Canvases.Length);
        int asleep = m_Helpers.Length - m_Start.CurrentCount;
        if (asleep > 0) m_Start.Release(asleep);
        PaintBands();
        m_Done.Wait();
        m_Picture = null;
    }

    /// <summary>Paints only what has changed. The rest of the target must still be there from the last picture.</summary>
    public void Paint(SKPicture picture, nint pixels, int width, int height, int rowBytes, Patches changed)
    {
        if (m_Target != (pixels, width, height, rowBytes)) changed.AddAll();
        if (changed.Share > WorthHelp)
        {
            changed.AddAll();
            Paint(picture, pixels, width, height, rowBytes);
            return;
        }
        SKCanvas canvas = (m_Whole ??= SurfaceOf(0, height)).Canvas;
        foreach (SKRectI box in changed.Boxes)
        {
            int saved = canvas.Save();
            canvas.ClipRect(box);
            canvas.DrawPicture(picture);
            canvas.RestoreToCount(saved);
        }
    }

    void Help()
    {
        while (true)
        {
            m_Start.Wait();
            if (m_Ending) return;
            PaintBands();
        }
    }

    void PaintBands()
    {
        for (int next; (next = Interlocked.Decrement(ref m_Waiting)) >= 0;)
        {
            long start = Stopwatch.GetTimestamp();
            m_Canvases[m_Order[next]].DrawPicture(m_Picture!);
            m_Spent[next] = Stopwatch.GetTimestamp() - start;
            if (Interlocked.Decrement(ref m_Left) == 0) m_Done.Release();
        }
    }

    void Divide(nint pixels, int width, int height, int rowBytes)
    {
        Forget();
        m_Target = (pixels, width, height, rowBytes);
        int count = (height + BandHeight - 1) / BandHeight;
        m_Bands = new SKSurface[count];
        m_Canvases = new SKCanvas[count];
        m_Order = [.. Enumerable.Range(0, count)];
        m_Spent = new long[count];
        for (int i = 0; i < count; i++)
        {
            int top = i * BandHeight;
            m_Bands[i] = SurfaceOf(top, Math.Min(BandHeight, height - top));
            m_Canvases[i] = m_Bands[i].Canvas;
            m_Canvases[i].Translate(0, -top);
        }
    }

    /// <summary>Some rows of the target.</summary>
    SKSurface SurfaceOf(int top, int rows) =>
        SKSurface.Create(new SKImageInfo(m_Target.Width, rows, SKColorType.Bgra8888, SKAlphaType.Premul),
            m_Target.Pixels + (nint)top * m_Target.RowBytes, m_Target.RowBytes)
            ?? throw new InvalidOperationException($"No surface of {m_Target.Width} by {rows} pixels could be made");

    void Forget()
    {
        m_Whole?.Dispose();
        m_Whole = null;
        foreach (SKSurface band in m_Bands) band.Dispose();
        m_Bands = [];
        m_Canvases = [];
        m_Target = default;
    }

    public void Dispose()
    {
        m_Ending = true;
        if (m_Helpers.Length > 0) m_Start.Release(m_Helpers.Length);
        foreach (Thread helper in m_Helpers) helper.Join();
        Forget();
        m_Start.Dispose();
        m_Done.Dispose();
    }
}
