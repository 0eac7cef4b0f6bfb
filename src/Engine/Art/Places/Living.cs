using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// The moving parts of a still thing: "at flame" flickers upwards, "at flag" runs in waves from its pole. A few pictures of them
/// are painted together with the place and only copied afterwards, which costs a hundredth of bending them in each frame.
/// </summary>
sealed record Living(PlacePicture[] Pictures, int First)
{
    const int Count = 6;
    static readonly SKSamplingOptions s_Smooth = new(SKFilterMode.Linear);
    const float PicturesPerSecond = 5;

    /// <summary>Strips along the way from the root to the tip.</summary>
    const int Strips = 10;

    /// <summary>How far the tip moves, as a share of the length, and the room for that on both sides and beyond a flame's tip.</summary>
    const float Flicker = 0.12f, Wave = 0.12f, Room = 0.3f;

    public PlacePicture At(float time) => Pictures[((int)(time * PicturesPerSecond) + First) % Count];

    public static Living Of(PartSkin skin, PlaceProp prop, PlaceLook look, float scale)
    {
        SKRect own = SKRect.Inflate(skin.Bounds, look.Outline / 2 + 1, look.Outline / 2 + 1);
        bool isFlame = skin.Slot == PartSlot.Flame;
        float room = Room * (isFlame ? own.Height : own.Width), size = scale * prop.Scale;
        SKRect all = isFlame ? new(own.Left - room, own.Top - room, own.Right + room, own.Bottom) : SKRect.Inflate(own, 2, room);
        SKPoint corner = new(prop.At.X + (prop.Mirrored ? -all.Right : all.Left) * prop.Scale, prop.At.Y + all.Top * prop.Scale);
        using SKImage still = Still(skin, own, size, look);
        using SKShader shader = still.ToShader(SKShaderTileMode.Decal, SKShaderTileMode.Decal, s_Smooth);
        using SKPaint paint = new() { Color = SKColors.White.Fade(look.Alpha), Shader = shader };
        PlacePicture[] pictures = new PlacePicture[Count];
        for (int i = 0; i < Count; i++)
        {
            using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(all.Width * size) + 2, (int)(all.Height * size) + 2));
            SKCanvas canvas = surface.Canvas;
            canvas.Scale(prop.Mirrored ? -size : size, size);
            canvas.Translate(prop.Mirrored ? -all.Right : -all.Left, -all.Top);
            using SKVertices bent = Bent(own, size, isFlame, i / (float)Count);
            canvas.DrawVertices(bent, SKBlendMode.Dst, paint);
            pictures[i] = new PlacePicture(surface.Snapshot(), corner, scale);
        }
        // Neighbours begin with different pictures, but all change in the same frame: nothing has to be painted in the frames between.
        return new Living(pictures, (int)MathF.Abs(prop.At.X * 0.12f) % Count);
    }

    static SKImage Still(PartSkin skin, SKRect box, float size, PlaceLook look)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo((int)(box.Width * size) + 1, (int)(box.Height * size) + 1));
        surface.Canvas.Scale(size);
        surface.Canvas.Translate(-box.Left, -box.Top);
        using SKPaint paint = Paints.Round();
        PartSkin.DrawAll(surface.Canvas, paint, [skin], look.Outline);
        return surface.Snapshot();
    }

    /// <param name="moment">of one round, 0 to 1</param>
    static SKVertices Bent(SKRect box, float size, bool isFlame, float moment)
    {
        SKPoint[] to = new SKPoint[2 * (Strips + 1)], from = new SKPoint[to.Length];
        for (int i = 0; i <= Strips; i++)
        {
            float way = i / (float)Strips, first = MathF.Sin(MathF.Tau * (way - moment)), second = MathF.Sin(MathF.Tau * (1.7f * way - 2 * moment) + 1);
            for (int side = 0; side < 2; side++)
            {
                int at = 2 * i + side;
                if (isFlame)
                {
                    float height = 1 + 0.16f * MathF.Sin(MathF.Tau * moment) + 0.1f * MathF.Sin(2 * MathF.Tau * moment + 2);
                    from[at] = new SKPoint(side * box.Width, box.Height * (1 - way));
                    to[at] = new SKPoint(from[at].X + box.Height * Flicker * way * (first + 0.5f * second), box.Height * (1 - way * height));
                }
                else
                {
                    from[at] = new SKPoint(way * box.Width, side * box.Height);
                    to[at] = new SKPoint(from[at].X * (0.96f + 0.04f * first), from[at].Y + box.Width * Wave * way * (first + 0.25f * second));
                }
                to[at] += new SKSize(box.Left, box.Top);
                from[at] = new SKPoint(from[at].X * size, from[at].Y * size);
            }
        }
        return SKVertices.CreateCopy(SKVertexMode.TriangleStrip, to, from, null);
    }

    public void Dispose()
    {
        foreach (PlacePicture picture in Pictures) picture.Image.Dispose();
    }
}
