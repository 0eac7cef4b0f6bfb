/*
 * Turns the layer nodes of a place into Skia drawing calls on a canvas that the caller owns. Draw
 * walks a table of kinds and calls the painter of each kind the layer has a value for. The
 * painters read their numbers from that value and extras such as colours from the layer, build a
 * path, and mostly hand it to one of the two Fill methods. They share one paint: a painter may
 * leave blend mode, blur or stroke settings on it, and Draw resets it before the next kind. Shapes
 * run past the picture's sides, so a wider view still finds something painted there.
 */
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>Paints the layers that don't consist of single things: sky, hills, water, roads, light.</summary>
sealed class PlacePaint(SKCanvas canvas, int width, int height, IReadOnlyList<SKPoint> episodes) : IDisposable
{
    /// <summary>Painted beyond the picture's edges, for the camera and for windows of other shapes.</summary>
    const float Side = 400;

    /// <summary>The layers that only add light: they are blended with the picture instead of covering it.</summary>
    public static readonly string[] Lights = ["glow", "rays"];

    /// <summary>
    /// The order here is the painting order within a layer that has several kinds, whatever order
    /// its keys are in. A new kind that only adds light has to be named in Lights too, because
    /// PlacePictures uses that list to keep light apart from covering layers.
    /// </summary>
    static readonly (string Name, Action<PlacePaint, ArtNode, ArtNode> Draw)[] s_Kinds =
    [
        ("rect", static (p, v, l) => p.Rect(v, l)), ("glow", static (p, v, l) => p.Glow(v)), ("ridge", static (p, v, l) => p.Ridge(v, l)),
        ("mound", static (p, v, l) => p.Mound(v, l)), ("shape", static (p, v, l) => p.Shape(v, l)), ("paving", static (p, v, l) => p.Paving(v, l)),
        ("patches", static (p, v, l) => p.Patches(v, l)), ("path", static (p, v, l) => p.TroddenPath(v, l)), ("road", static (p, v, l) => p.Road(v, l)),
        ("trail", static (p, v, l) => p.Trail(v, l)), ("rays", static (p, v, l) => p.Rays(v, l)),
    ];

    /// <summary>
    /// Shared by the painters and changed by them, so one instance can't serve two threads;
    /// PlacePictures makes one for each sheet it paints.
    /// </summary>
    readonly SKPaint m_Paint = Paints.Round();

    public void Draw(ArtNode layer)
    {
        foreach ((string name, Action<PlacePaint, ArtNode, ArtNode> draw) in s_Kinds)
        {
            if (layer[name] is not { } value) continue;
            draw(this, value, layer);
            // Removes what the painter left behind, such as the Screen blending of Glow or the
            // blur of Rays. It also turns antialiasing off, which is why that is set again.
            m_Paint.Reset();
            m_Paint.IsAntialias = true;
        }
    }

    public void Dispose() => m_Paint.Dispose();

    void Fill(SKPath path, SKColor colour)
    {
        // A shader would take precedence over the colour.
        m_Paint.Shader = null;
        m_Paint.Color = colour;
        canvas.DrawPath(path, m_Paint);
    }

    void Fill(SKPath path, SKColor[] gradient, float top, float bottom)
    {
        // The paint's alpha also applies to a shader: after a half transparent fill, the gradient
        // would come out half transparent without this.
        m_Paint.Color = SKColors.White;
        // Without positions the colours are spread evenly; above top and below bottom the first
        // and last colour continue.
        m_Paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, top), new SKPoint(0, bottom), gradient, null, SKShaderTileMode.Clamp);
        canvas.DrawPath(path, m_Paint);
        m_Paint.Shader = null;
    }

    SKRect Everything => new(-Side, -Side, width + Side, height + Side);

    /// <summary>Sky, ground or mist (colours with alpha). "edge" is the height of the grass along the upper side.</summary>
    void Rect(ArtNode value, ArtNode layer)
    {
        float[] r = value.Numbers(4);
        float edge = layer.Get("edge", 0f);
        float left = r[0] - Side, right = r[0] + r[2] + Side, top = r[1], bottom = r[1] + r[3];
        PlaceRandom random = new(layer);
        // A shape that touches the picture's edge continues beyond it.
        List<SKPoint> corners = [new(left, bottom >= height ? bottom + Side : bottom), new(left, top <= 0 ? top - Side : top)];
        // Each step of 16 makes one blade: a tip 6 to the right, raised by 2 up to "edge", then a
        // foot at most 3 below the top. With no edge the loop is skipped and a plain rectangle
        // remains.
        for (float x = r[0] - Side; edge > 0 && x < r[2] + Side; x += 16)
        {
            corners.Add(new SKPoint(x + 6, top - random.Next(2, edge)));
            corners.Add(new SKPoint(x + 16, top + random.Next(0, 3)));
        }
        // The first two corners are bottom left and top left. Their heights are used again so that
        // the right side gets the same extension.
        corners.Add(new SKPoint(right, corners[1].Y));
        corners.Add(new SKPoint(right, corners[0].Y));
        using SKPath path = Paths.Polygon([.. corners]);
        // The gradient spans the given height, not the extended one. A sky from 0 to 300 reaches
        // up to -400, and that extra strip has the first colour.
        Fill(path, layer.Need("grad").Colours(), top, bottom);
    }

    /// <summary>[x, y, radius, colour, alpha]</summary>
    void Glow(ArtNode value)
    {
        IReadOnlyList<ArtNode> v = value.Items;
        if (v.Count < 5) throw value.Fault("expected [x, y, radius, colour, alpha]");
        SKColor colour = v[3].Colour;
        // Fades to the same colour with alpha 0, so the hue stays the same on the way out. Beyond
        // the radius nothing is added, although the whole area is drawn.
        m_Paint.Shader = SKShader.CreateRadialGradient(new SKPoint(v[0].Number, v[1].Number),
            v[2].Number, [colour.Fade(v[4].Number), colour.WithAlpha(0)], null, SKShaderTileMode.Clamp);
        m_Paint.BlendMode = SKBlendMode.Screen;
        canvas.DrawRect(Everything, m_Paint);
    }

    /// <summary>[y, height, step, seed]: peaks and valleys by turns.</summary>
    void Ridge(ArtNode value, ArtNode layer)
    {
        float[] r = value.Numbers(4);
        // A fixed seed gives the same ridge each time the layer is painted.
        Random random = new((int)r[3]);
        List<CurvePoint> points = [new(-300, height, true)];
        bool peak = true;
        // Distances vary from 0.6 to 1.4 steps. The step must be above 0, or x would never reach
        // the right end.
        for (float x = -300; x < width + Side; x += r[2] * (0.6f + 0.8f * random.NextSingle()))
        {
            // With y 300 and height 100, peaks lie between 200 and 255 and valleys at 310.
            float y = peak ? -r[1] * (0.45f + 0.55f * random.NextSingle()) : r[1] * 0.1f;
            points.Add(new CurvePoint(x, r[0] + y, peak && r[1] > 50));
            peak = !peak;
        }
        points.Add(new CurvePoint(width + Side, height, true));
        using SKPath path = SmoothCurve.Closed(points);
        Fill(path, layer.Need("grad").Colours(), r[0] - r[1], r[0] + 60);
        using SKPath lit = Paths.MinusMoved(path, -r[2] * 0.18f, r[1] * 0.16f);
        Fill(lit, SKColors.White.Fade(0.28f));
    }

    /// <summary>A smooth hill with a light edge.</summary>
    void Mound(ArtNode value, ArtNode layer)
    {
        List<CurvePoint> points = [.. value.Items.Select(static p => new CurvePoint(p.Items[0].Number, p.Items[1].Number))];
        // The smallest y is the summit, where the gradient starts. At least one point is needed.
        float top = points.Min(static p => p.Y);
        // The hill falls by 10 towards both sides, then the last two points close it below the
        // picture.
        points.Insert(0, new CurvePoint(-Side, points[0].Y + 10, true));
        points.Add(new CurvePoint(width + Side, points[^1].Y + 10, true));
        points.Add(new CurvePoint(width + Side, height + Side, true));
        points.Add(new CurvePoint(-Side, height + Side, true));
        using SKPath path = SmoothCurve.Closed(points);
        Fill(path, layer.Need("grad").Colours(), top, top + 190);
        using SKPath edge = Paths.MinusMoved(path, 0, 7);
        Fill(edge, (layer["light"]?.Colour ?? new SKColor(0xe6, 0xf7, 0xa4)).Fade(0.7f));
    }

    /// <summary>Water, lava, land. "rim" [colour, width, ...] lies around it, the widest first; "soft" blurs the edge.</summary>
    void Shape(ArtNode value, ArtNode layer)
    {
        using SKPath path = SmoothCurve.Closed(PartWords.Points(value.Text));
        IReadOnlyList<ArtNode> rim = layer["rim"]?.Items ?? [];
        // Colours and widths come in pairs; a last colour without a width is ignored.
        for (int i = 0; i + 1 < rim.Count; i += 2)
        {
            m_Paint.Style = SKPaintStyle.StrokeAndFill;
            // A stroke lies half inside the outline, so a rim of 6 needs a stroke of 12. Narrower
            // rims then cover the inner part of wider ones.
            m_Paint.StrokeWidth = 2 * rim[i + 1].Number;
            Fill(path, rim[i].Colour);
        }
        // Back to plain filling, or the body would be as wide as the last rim and hide it. The
        // blur is set only now, so rims stay sharp.
        m_Paint.Style = SKPaintStyle.Fill;
        m_Paint.MaskFilter = layer["soft"] is { } soft ? Paints.Blur(soft.Number) : null;
        Fill(path, layer.Need("grad").Colours(), path.Bounds.Top, path.Bounds.Bottom);
    }

    /// <summary>[top, bottom, rows, width of a slab at the bottom]: stone slabs in perspective.</summary>
    void Paving(ArtNode value, ArtNode layer)
    {
        float[] v = value.Numbers(4);
        SKColor[] colours = layer.Need("colors").Colours();
        PlaceRandom random = new(layer);
        // Two rows more than the picture has: a tall window shows them.
        for (int row = 0; row < v[2] + 2; row++)
        {
            // With top 400, bottom 700 and 4 rows, the rows start at about 400, 428, 492 and 584,
            // and the fourth ends at 700.
            float y0 = RowY(v, row);
            float y1 = RowY(v, row + 1);
            // Odd rows are moved by half a slab, so the joints don't line up.
            float shift = row % 2 * 0.5f;
            for (int i = -14; i < 14; i++)
            {
                using SKPath path = Paths.Polygon(Slab(v, i + shift, y0), Slab(v, i + 1 + shift, y0), Slab(v, i + 1 + shift, y1), Slab(v, i + shift, y1));
                Fill(path, colours[1].Fade(random.Next(0, 0.5f)));
                m_Paint.Style = SKPaintStyle.Stroke;
                // Joints grow from 1 at the top to 3.4 at the bottom.
                m_Paint.StrokeWidth = 1 + 2.4f * (y1 - v[0]) / (v[1] - v[0]);
                Fill(path, colours[0]);
                m_Paint.Style = SKPaintStyle.Fill;
            }
        }
    }

    /// <summary>Rows grow towards the front.</summary>
    static float RowY(float[] paving, int row) => paving[0] + (paving[1] - paving[0]) * MathF.Pow(row / paving[2], 1.7f);

    SKPoint Slab(float[] paving, float column, float y)
    {
        // 0.45 at the top and 1 at the bottom, so the columns converge towards the middle of the
        // picture.
        float near = 0.45f + 0.55f * (y - paving[0]) / (paving[1] - paving[0]);
        return new SKPoint(width / 2f + column * paving[3] * near, y);
    }

    /// <summary>[count, top, bottom, seed]: flat ovals that break up the ground.</summary>
    void Patches(ArtNode value, ArtNode layer)
    {
        float[] v = value.Numbers(4);
        SKColor[] colours = layer.Need("colors").Colours();
        Scatter(new Random((int)v[3]), 0, width, (int)v[0]);
        // The strips beside the picture get the same density: 40 patches on a width of 1600 mean
        // 10 on each side. Their own seeds leave the patches within the picture untouched.
        Scatter(new Random((int)v[3] + 1000), width, width + Side, (int)(v[0] * Side / width));
        Scatter(new Random((int)v[3] + 2000), -Side, 0, (int)(v[0] * Side / width));

        void Scatter(Random random, float from, float to, int count)
        {
            for (int i = 0; i < count; i++)
            {
                // One number sets both height and size, so lower patches are larger. Changing the
                // order of the random calls changes the pattern of every seed.
                float near = random.NextSingle();
                float size = 0.4f + near;
                m_Paint.Color = colours[i % colours.Length].Fade(0.45f);
                float x = from + random.NextSingle() * (to - from);
                float rx = size * (60 + 90 * random.NextSingle());
                canvas.DrawOval(x, v[1] + (v[2] - v[1]) * near, rx, size * (9 + 12 * random.NextSingle()), m_Paint);
            }
        }
    }

    /// <summary>[y, half height]: worn ground where the armies meet.</summary>
    void TroddenPath(ArtNode value, ArtNode layer)
    {
        float[] v = value.Numbers(2);
        SKColor[] colours = layer.Need("colors").Colours();
        PlaceRandom random = new(layer);
        foreach ((float share, float alpha) in new[] { (1f, 0.45f), (0.72f, 0.6f) })
        {
            List<CurvePoint> upper = [], lower = [];
            for (float x = -Side; x <= width + Side; x += 110)
            {
                upper.Add(new CurvePoint(x, v[0] - v[1] * share + random.Next(0, 18)));
                // Inserted at the front, so the lower edge runs back from right to left and closes
                // the outline without crossing it. The random offsets of both edges point inwards.
                lower.Insert(0, new CurvePoint(x, v[0] + v[1] * share - random.Next(0, 18)));
            }
            using SKPath path = SmoothCurve.Closed([.. upper, .. lower]);
            Fill(path, colours[0].Fade(alpha));
        }
        m_Paint.Color = colours[1].Fade(0.5f);
        for (int i = 0; i < width / 38; i++)
        {
            float y = v[0] + v[1] * random.Next(-0.6f, 0.6f);
            canvas.DrawOval(random.Next(0, width), y, random.Next(6, 28), random.Next(3, 6), m_Paint);
        }
    }

    /// <summary>A way towards the viewer; "width" at its first and last point.</summary>
    void Road(ArtNode value, ArtNode layer)
    {
        float[] widths = layer.Need("width").Numbers(2);
        SKColor[] colours = layer.Need("colors").Colours();
        IReadOnlyList<ArtNode> points = value.Items;
        // The wider pass comes first and stays visible as a border of 6 percent of the width on
        // each side.
        foreach ((float share, SKColor colour) in new[] { (1.12f, colours[1]), (1f, colours[0]) })
        {
            List<CurvePoint> left = [], right = [];
            for (int i = 0; i < points.Count; i++)
            {
                float[] at = points[i].Numbers(2);
                // The width changes evenly from point to point, whatever their distance: 40 and
                // 160 give 100 at the middle one of three. At least two points are needed, as one
                // would divide zero by zero.
                float half = share / 2 * (widths[0] + (widths[1] - widths[0]) * i / (points.Count - 1f));
                bool end = i == 0 || i == points.Count - 1;
                left.Add(new CurvePoint(at[0] - half, at[1], end));
                right.Insert(0, new CurvePoint(at[0] + half, at[1], end));
            }
            using SKPath path = SmoothCurve.Closed([.. left, .. right]);
            Fill(path, colour);
        }
    }

    /// <summary>The road through all episodes of the world map; the value is its width.</summary>
    void Trail(ArtNode value, ArtNode layer)
    {
        SKColor[] colours = layer.Need("colors").Colours();
        float wide = value.Number;
        using SKPath path = SmoothCurve.Open([.. episodes.Select(static p => new CurvePoint(p.X, p.Y))]);
        m_Paint.Style = SKPaintStyle.Stroke;
        m_Paint.StrokeCap = SKStrokeCap.Round;
        m_Paint.StrokeWidth = wide;
        Fill(path, colours[0]);
        m_Paint.StrokeWidth = wide * 0.62f;
        Fill(path, colours[1]);
        using SKPathEffect dashes = SKPathEffect.CreateDash([wide * 0.7f, wide * 1.3f], 0);
        m_Paint.PathEffect = dashes;
        m_Paint.StrokeWidth = wide * 0.22f;
        Fill(path, colours[2]);
    }

    /// <summary>[x, y, count]: blurred shafts of light from one point.</summary>
    void Rays(ArtNode value, ArtNode layer)
    {
        const float Length = 1100;
        float[] v = value.Numbers(3);
        SKColor colour = layer.Need("colors").Colours()[0];
        SKPoint source = new(v[0], v[1]);
        m_Paint.BlendMode = SKBlendMode.Screen;
        m_Paint.MaskFilter = Paints.Blur(14);
        // The light is gone at 800, before the shafts end at 1100, so their far edges don't show.
        m_Paint.Shader = SKShader.CreateRadialGradient(source, 800, [colour.Fade(0.3f), colour.WithAlpha(0)], null, SKShaderTileMode.Clamp);
        for (int i = 0; i < v[2]; i++)
        {
            // Angles are in radians and y points down: the first shaft falls almost straight down,
            // and each next one turns 12 degrees further to the left.
            float angle = 1.75f + i * 0.21f;
            // Widths repeat as 0.05, 0.075 and 0.1, less than the 0.21 between shafts, which
            // leaves gaps.
            float wide = 0.05f + 0.025f * (i % 3);
            SKPoint a = new(v[0] + Length * MathF.Cos(angle), v[1] + Length * MathF.Sin(angle));
            SKPoint b = new(v[0] + Length * MathF.Cos(angle + wide), v[1] + Length * MathF.Sin(angle + wide));
            using SKPath ray = Paths.Polygon(source, a, b);
            canvas.DrawPath(ray, m_Paint);
        }
    }
}
