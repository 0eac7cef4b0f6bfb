using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Saves each frame of a figure's movement as a picture of its own, without a background.</summary>
/// <param name="shown">the figure that moves now</param>
sealed class FrameRecorder(Func<Figure?> shown) : Behaviour
{
    const float Scale = 1.2f;
    const int ScreenshotWidth = 300, ScreenshotHeight = 300, FootRoom = 30;
    const string ScreenshotPrefix = "Capture_";

    int m_Next;

    public static string ScreenshotDir => DataFolder.File("PNGs");

    public bool IsRecording { get; set; }

    /// <summary>A figure that only stands there isn't recorded: it would fill the folder with the same picture.</summary>
    protected override void Update()
    {
        if (IsRecording && shown() is { Current.Name: not "idle" }) Record();
    }

    public void Record()
    {
        if (shown() is not { } figure) return;
        using SKSurface picture = ArtCommand.NewPicture(ScreenshotWidth, ScreenshotHeight, SKColors.Transparent);
        FigureSheet.Draw(ArtLibrary.Shared, picture.Canvas, figure, ScreenshotWidth / 2f, ScreenshotHeight - FootRoom, Scale, FigureDetail.Shapes);
        string file = Path.Combine(ScreenshotDir, $"{ScreenshotPrefix}{m_Next++}.png");
        TestScreenshot.Save(picture, file);
        Log.Info($"{file} Captured!");
    }
}
