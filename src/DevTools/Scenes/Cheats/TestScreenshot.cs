using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Saves a picture of the window whenever its key is pressed.</summary>
sealed class TestScreenshot : Behaviour
{
    const Key TargetKeyCode = Key.C;

    int m_ScreenCounter;

    protected override void Update()
    {
        if (!InputState.WasPressed(TargetKeyCode) || TextField.TakesKeys) return;
        string file = DataFolder.File($"image_{m_ScreenCounter++}.png");
        // Taken between two frames, because this one is still being computed.
        FrameLoop.Post(() => Capture(file));
    }

    static void Capture(string file)
    {
        using SKPicture frame = Stage.Record();
        using SKSurface picture = ArtCommand.NewPicture(Screen.Width, Screen.Height, SKColors.Black);
        picture.Canvas.DrawPicture(frame);
        Save(picture, file);
        Log.Warning($"path: {file}");
    }

    public static void Save(SKSurface picture, string file)
    {
        using SKImage image = picture.Snapshot();
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 100);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, data.Span);
    }
}
