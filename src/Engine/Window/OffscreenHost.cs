using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Runs the game without window, graphics card and waiting: time passes when <see cref="Run"/>
/// says so. Tools that save pictures and all tests of what can be seen use it.
/// </summary>
public sealed class OffscreenHost : IDisposable
{
    public const double FrameSeconds = 1.0 / 60;

    static readonly TimeSpan s_LongestWait = TimeSpan.FromSeconds(5);

    readonly BandPainter m_Painter = new();

    public OffscreenHost(int width = (int)Measures.ScreenWidth, int height = (int)Measures.ScreenHeight) => Screen.Resize(width, height);

    /// <summary>Runs frames until this much time has passed, at least one.</summary>
    public void Run(double seconds = 0)
    {
        int frames = Math.Max(1, (int)Math.Round(seconds / FrameSeconds));
        for (int i = 0; i < frames; i++) Frame();
    }

    /// <summary>Runs frames until the condition holds; false when that takes longer than the given time.</summary>
    public bool RunUntil(Func<bool> condition, double longest = 30)
    {
        for (double passed = 0; passed < longest; passed += FrameSeconds)
        {
            if (condition()) return true;
            Frame();
        }
        return condition();
    }

    /// <summary>The game's time stands still while files are read: otherwise they would take more frames than on a screen.</summary>
    static void Frame()
    {
        BackgroundWork.WaitForResults(s_LongestWait);
        FrameLoop.Tick(FrameSeconds);
    }

    /// <summary>The picture as it is now. The caller disposes of it.</summary>
    public SKBitmap Picture()
    {
        SKBitmap bitmap = new(new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        using SKPicture record = Stage.Record();
        m_Painter.Paint(record, bitmap.GetPixels(), bitmap.Width, bitmap.Height, bitmap.RowBytes);
        return bitmap;
    }

    public void Save(string pngFile)
    {
        using SKBitmap bitmap = Picture();
        using SKData data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        if (Path.GetDirectoryName(Path.GetFullPath(pngFile)) is { } folder) Directory.CreateDirectory(folder);
        File.WriteAllBytes(pngFile, data.Span);
    }

    public void Dispose() => m_Painter.Dispose();
}
