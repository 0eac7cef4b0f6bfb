using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A picture that came from outside, such as a friend's face. It fills its frame; if the file can't be read, nothing is shown.</summary>
public sealed class Picture(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Rim = 2.5f;
    const int MostPixels = 2048;

    static readonly SKPaint s_Paint = new() { IsAntialias = true };

    SKImage? m_Image;

    /// <param name="bytes">a PNG or JPEG file, or empty</param>
    /// <returns>false if the file can't be shown</returns>
    public bool Show(ReadOnlySpan<byte> bytes)
    {
        m_Image?.Dispose();
        m_Image = null;
        if (bytes.IsEmpty) return true;
        using SKData data = SKData.CreateCopy(bytes);
        // A small file may claim to be a picture larger than the machine's memory.
        using SKCodec? codec = SKCodec.Create(data);
        if (codec is null || Math.Max(codec.Info.Width, codec.Info.Height) > MostPixels) return false;
        using SKBitmap? decoded = SKBitmap.Decode(codec);
        if (decoded is null) return false;
        m_Image = SKImage.FromBitmap(decoded);
        return true;
    }

    protected override Vector2 MeasureContents(float room) => new(64);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        ArtLibrary.Shared.Kit.PictureFrame(canvas, Area, alpha);
        if (m_Image is not { } image) return;
        SKRect place = SKRect.Inflate(Area, -Rim, -Rim);
        float scale = MathF.Max(place.Width / image.Width, place.Height / image.Height);
        SKRect from = SKRect.Create((image.Width - place.Width / scale) / 2,
            (image.Height - place.Height / scale) / 2, place.Width / scale, place.Height / scale);
        s_Paint.Color = SKColors.White.Fade(alpha);
        canvas.DrawImage(image, from, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), s_Paint);
    }

    protected override void OnDestroyed()
    {
        m_Image?.Dispose();
        base.OnDestroyed();
    }
}
