using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Shadows of clouds that drift over the ground.</summary>
sealed class CloudShadows(Ground ground) : Behaviour
{
    const int Tile = 256, Clouds = 5;
    const float Darkness = 0.1f;

    /// <summary>How much the tile is stretched. Seen from the side, a cloud's shadow is wide and low.</summary>
    static readonly Vector2 s_OnGround = new(5.5f, 2.2f);

    /// <summary>Tiles a second.</summary>
    public Vector2 Speed { get => ground.Speed; set => ground.Speed = value; }

    /// <summary>Covers the ground between these two heights of the picture.</summary>
    public static CloudShadows Create(Node parent, float top, float bottom, float width)
    {
        using SKImage clouds = DrawClouds();
        Ground ground = new(clouds, "cloud shadows", parent)
        {
            Position = new Vector2(Measures.ScreenWidth / 2, (top + bottom) / 2),
            Size = new Vector2(width, bottom - top),
            SortingOrder = 1,
        };
        return ground.Add(new CloudShadows(ground) { Speed = new Vector2(0.014f, 0) });
    }

    /// <summary>Draws soft clouds. A cloud that crosses an edge of the tile goes on at the opposite one, so that there is no seam.</summary>
    static SKImage DrawClouds()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Tile, Tile));
        using SKMaskFilter soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 7);
        using SKPaint paint = new() { IsAntialias = true, MaskFilter = soft, Color = new SKColor(0x1a, 0x14, 0x48) };
        SKPoint[] middles = [new(40, 50), new(150, 30), new(210, 130), new(90, 160), new(20, 220)];
        for (int cloud = 0; cloud < Clouds; cloud++)
            for (int puff = 0; puff < 4; puff++)
                for (int x = -Tile; x <= Tile; x += Tile)
                    for (int y = -Tile; y <= Tile; y += Tile)
                        surface.Canvas.DrawOval(middles[cloud].X + puff * 14 - 20 + x, middles[cloud].Y + (puff % 2 * 9) + y, 20 + puff % 3 * 5, 12, paint);
        using SKImage small = surface.Snapshot();
        using SKShader clouds = small.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat,
            new SKSamplingOptions(SKFilterMode.Linear), SKMatrix.CreateScale(s_OnGround.X, s_OnGround.Y));
        using SKPaint pale = new() { Color = SKColors.White.Fade(Darkness), Shader = clouds };
        using SKSurface large = SKSurface.Create(new SKImageInfo((int)(Tile * s_OnGround.X), (int)(Tile * s_OnGround.Y)));
        large.Canvas.DrawPaint(pale);
        return large.Snapshot();
    }
}
