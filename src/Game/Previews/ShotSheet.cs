using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Several moments on one picture, to be judged side by side.</summary>
static class ShotSheet
{
    const int Columns = 2, Gap = 6, Quality = 82;
    const float Scale = 0.5f;

    public static void Save(IReadOnlyList<Preview.Moment> moments, OffscreenHost host, string file)
    {
        int width = (int)(Screen.Width * Scale), height = (int)(Screen.Height * Scale), rows = (moments.Count + Columns - 1) / Columns;
        using SKSurface sheet = SKSurface.Create(new SKImageInfo(Columns * (width + Gap) + Gap, rows * (height + Gap) + Gap));
        sheet.Canvas.Clear(new SKColor(0x1c, 0x14, 0x2c));
        for (int i = 0; i < moments.Count; i++)
        {
            using SKBitmap picture = Shot.Take(moments[i], host);
            using SKImage image = SKImage.FromBitmap(picture);
            SKRect place = SKRect.Create(Gap + i % Columns * (width + Gap), Gap + i / Columns * (height + Gap), width, height);
            sheet.Canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        using SKImage whole = sheet.Snapshot();
        Write(whole, file);
    }

    /// <summary>Small as a .webp, exact as a .png.</summary>
    public static void Write(SKImage picture, string file)
    {
        using SKData data = picture.Encode(FormatOf(file), Quality);
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        File.WriteAllBytes(file, data.Span);
    }

    static SKEncodedImageFormat FormatOf(string file) => Path.GetExtension(file) switch
    {
        ".webp" => SKEncodedImageFormat.Webp,
        ".jpg" => SKEncodedImageFormat.Jpeg,
        _ => SKEncodedImageFormat.Png,
    };
}
