using System.Buffers.Binary;
using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>The program's icon for all systems, drawn from the game's art: icon [--out FOLDER]. The build takes what lies in src/Game/Icon.</summary>
static class IconCommand
{
    const string Face = "maren";
    const int Largest = 512;

    static readonly int[] s_Windows = [16, 24, 32, 48, 64, 256];
    static readonly (string Kind, int Size)[] s_Mac = [("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic08", 256), ("ic09", Largest)];

    public static int Run(string[] words)
    {
        string folder = words is ["--out", var named] ? named : Path.Combine("src", "Game", "Icon");
        Directory.CreateDirectory(folder);
        ArtLibrary.Shared.DrawsAtOnce = true;
        Dictionary<int, byte[]> pictures = s_Windows.Concat(s_Mac.Select(static one => one.Size)).Distinct().ToDictionary(static size => size, Draw);
        File.WriteAllBytes(Path.Combine(folder, "tyrmoria.png"), pictures[256]);
        File.WriteAllBytes(Path.Combine(folder, "tyrmoria.ico"), ForWindows(pictures));
        File.WriteAllBytes(Path.Combine(folder, "tyrmoria.icns"), ForMac(pictures));
        return 0;
    }

    /// <summary>Drawn large and made smaller, so that all sizes look alike.</summary>
    static byte[] Draw(int size)
    {
        using SKSurface large = SKSurface.Create(new SKImageInfo(Largest, Largest));
        Draw(large.Canvas, isSmall: size < 48, closer: size < 32 ? 1.3f : 1);
        using SKImage whole = large.Snapshot();
        using SKSurface picture = SKSurface.Create(new SKImageInfo(size, size));
        picture.Canvas.Scale((float)size / Largest);
        picture.Canvas.DrawImage(whole, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using SKImage image = picture.Snapshot();
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <param name="isSmall">with a narrow margin, so that the face can be recognised</param>
    /// <param name="closer">how many times as large the face is</param>
    static void Draw(SKCanvas canvas, bool isSmall, float closer)
    {
        float edge = isSmall ? 4 : 28, rim = isSmall ? 30 : 20;
        SKRect box = SKRect.Create(edge, edge, Largest - 2 * edge, Largest - 2 * edge);
        float corner = box.Width * 0.23f;
        ArtLibrary art = ArtLibrary.Shared;
        using SKPaint paint = new() { IsAntialias = true };
        paint.Shader = SKShader.CreateLinearGradient(new(0, box.Top), new(0, box.Bottom),
            [new(0xff, 0xe0, 0x8a), new(0xd8, 0x8a, 0x1e)], SKShaderTileMode.Clamp);
        canvas.DrawRoundRect(box, corner, corner, paint);
        box.Inflate(-rim, -rim);
        corner -= rim * 0.8f;
        paint.Shader = SKShader.CreateRadialGradient(new(box.MidX, box.MidY), box.Width * 0.7f,
            [new(0x8e, 0x7a, 0xf0), new(0x2e, 0x22, 0x6a)], SKShaderTileMode.Clamp);
        canvas.DrawRoundRect(box, corner, corner, paint);
        art.PixelScale = 1;
        using SKRoundRect frame = new(box, corner);
        canvas.ClipRoundRect(frame, antialias: true);
        canvas.Scale(closer, closer, box.Left + box.Width * 0.62f, box.Top + box.Height * 0.68f);
        art.Kit.DrawHead(canvas, box, corner, Face);
    }

    /// <summary>A directory of pictures, and then the pictures.</summary>
    static byte[] ForWindows(Dictionary<int, byte[]> pictures)
    {
        const int Head = 6, Entry = 16;
        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        writer.Write([0, 0, 1, 0, (byte)s_Windows.Length, 0]);
        int at = Head + Entry * s_Windows.Length;
        foreach (int size in s_Windows)
        {
            // 256 is written as 0; one plane of 32 bits.
            writer.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            writer.Write(pictures[size].Length);
            writer.Write(at);
            at += pictures[size].Length;
        }
        foreach (int size in s_Windows) writer.Write(pictures[size]);
        return file.ToArray();
    }

    /// <summary>Blocks with a name and a length of four bytes each; the first one holds all others.</summary>
    static byte[] ForMac(Dictionary<int, byte[]> pictures) =>
        Block("icns", [.. s_Mac.SelectMany(one => Block(one.Kind, pictures[one.Size]))]);

    static byte[] Block(string name, byte[] contents)
    {
        byte[] length = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(length, contents.Length + 8);
        return [.. System.Text.Encoding.ASCII.GetBytes(name), .. length, .. contents];
    }
}
