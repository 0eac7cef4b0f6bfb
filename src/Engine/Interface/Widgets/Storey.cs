using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// One storey of a high tower, with the sky beside it. Storeys that lie on each other make one wall, and the way up leads from
/// the meadow through the clouds to the stars.
/// </summary>
public sealed class Storey : Box
{
    const string Wall = "storey";
    const float Tall = 136, Battlements = 30, Ledge = 12, WallShare = 0.76f;
    const int Stars = 9, Courses = 3;

    static readonly SKColor[] s_Sky = [new(0x8f, 0xd0, 0xf2), new(0x6d, 0x9c, 0xe6), new(0x6a, 0x62, 0xc8), new(0x3b, 0x2a, 0x86), new(0x1c, 0x14, 0x4a)];
    static readonly SKColor[] s_Stone = [new(0xa9, 0x9f, 0xc0), new(0x86, 0xae, 0xcf), new(0xdd, 0xb9, 0x74)];
    static readonly SKPaint s_Paint = new() { IsAntialias = true };

    static Storey() => ArtLibrary.Shared.Kit.Register(Wall, static (brush, box, _, variant) => DrawWall(brush, box, variant / 4, variant % 4));

    SKPaint? m_Sky;
    float m_SkyHeight;
    int m_Number, m_Of = 1, m_Stone;

    public Storey(string name = "", SceneObject? parent = null) : base(name, parent) => Flow = Flow.Stack;

    /// <param name="number">counted from 0, at the bottom</param>
    /// <param name="stone">0 to 2: what it is built of</param>
    public void Show(int number, int of, int stone)
    {
        (m_Number, m_Of, m_Stone) = (number, Math.Max(1, of), Math.Clamp(stone, 0, s_Stone.Length - 1));
        Height = IsLast ? Tall + Battlements : Tall;
        ForgetSky();
    }

    bool IsLast => m_Number == m_Of - 1;

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        int saved = canvas.Save();
        canvas.ClipRect(Area);
        PaintSky(canvas, alpha);
        canvas.RestoreToCount(saved);
        float side = Size.X * (1 - WallShare) / 2;
        ArtLibrary.Shared.Kit.Own(canvas, Wall, SKRect.Create(side, 0, Size.X - 2 * side, Size.Y), alpha, variant: m_Stone * 4 + (IsLast ? 3 : m_Number % 3));
    }

    void PaintSky(SKCanvas canvas, float alpha)
    {
        if (m_Sky is null || m_SkyHeight != Size.Y)
        {
            ForgetSky();
            m_SkyHeight = Size.Y;
            m_Sky = new SKPaint
            {
                Shader = SKShader.CreateLinearGradient(default, new(0, Size.Y), [SkyAt(m_Number + 1), SkyAt(m_Number)], SKShaderTileMode.Clamp)
            };
        }
        m_Sky.Color = SKColors.White.Fade(alpha);
        canvas.DrawRect(Area, m_Sky);
        float height = (float)m_Number / m_Of;
        // The same stars and clouds each time that the storey comes into view.
        Random dice = new(m_Number);
        if (height > 0.5f)
            for (int i = 0; i < Stars; i++) PaintStar(canvas, dice, alpha * Math.Min(1, (height - 0.5f) * 3));
        else if (m_Number > 0 && m_Number % 2 == 0) PaintCloud(canvas, dice, alpha);
        if (m_Number == 0) PaintMeadow(canvas, alpha);
    }

    void PaintStar(SKCanvas canvas, Random dice, float alpha)
    {
        s_Paint.Color = new SKColor(0xff, 0xf4, 0xcc).Fade(alpha * (0.4f + 0.6f * dice.NextSingle()));
        canvas.DrawCircle(dice.NextSingle() * Size.X, dice.NextSingle() * Size.Y, 1 + dice.NextSingle() * 1.4f, s_Paint);
    }

    void PaintCloud(SKCanvas canvas, Random dice, float alpha)
    {
        float x = dice.Next(2) == 0 ? Size.X * 0.05f : Size.X * 0.95f, y = Size.Y * (0.3f + 0.4f * dice.NextSingle());
        s_Paint.Color = SKColors.White.Fade(0.75f * alpha);
        canvas.DrawOval(x, y + 8, 46, 11, s_Paint);
        canvas.DrawCircle(x - 12, y, 15, s_Paint);
        canvas.DrawCircle(x + 10, y - 4, 19, s_Paint);
    }

    void PaintMeadow(SKCanvas canvas, float alpha)
    {
        s_Paint.Color = new SKColor(0x4f, 0x9c, 0x3e).Fade(alpha);
        canvas.DrawOval(Size.X / 2, Size.Y + 6, Size.X * 0.75f, 34, s_Paint);
        s_Paint.Color = new SKColor(0x72, 0xbf, 0x4c).Fade(alpha);
        canvas.DrawOval(Size.X / 2, Size.Y + 14, Size.X * 0.75f, 34, s_Paint);
    }

    SKColor SkyAt(int number)
    {
        float at = Math.Clamp((float)number / m_Of, 0, 1) * (s_Sky.Length - 1);
        int below = Math.Min((int)at, s_Sky.Length - 2);
        return Tone.Mix(s_Sky[below], s_Sky[below + 1], at - below);
    }

    /// <param name="pattern">0 to 2: how its stones lie; 3: the last one, with the battlements</param>
    static void DrawWall(KitBrush b, SKRect box, int stone, int pattern)
    {
        SKColor colour = s_Stone[stone];
        float top = pattern == 3 ? 18 : 0;
        SKRect wall = new(box.Left + 10, box.Top + top, box.Right - 10, box.Bottom);
        b.Canvas.DrawRect(SKRect.Inflate(wall, 3, 0), b.Fill(b.Ink));
        using (SKPaint round = new()
        {
            Shader = SKShader.CreateLinearGradient(new(wall.Left, 0), new(wall.Right, 0),
                [colour.Step(-1.4f), colour, colour.Step(0.5f), colour.Step(-0.3f), colour.Step(-1.8f)], [0, 0.2f, 0.42f, 0.7f, 1], SKShaderTileMode.Clamp)
        })
            b.Canvas.DrawRect(wall, round);

        SKPaint joint = b.Line(colour.Step(-1.6f).Fade(0.55f), 2);
        float course = (Tall - Ledge) / Courses, first = box.Bottom - Tall;
        for (int row = 0; row < Courses; row++)
        {
            float y = first + row * course;
            if (y > wall.Top) b.Canvas.DrawLine(wall.Left, y, wall.Right, y, joint);
            for (float x = wall.Left + 34 + (row + pattern) % 3 * 26; x < wall.Right - 10; x += 78)
                b.Canvas.DrawLine(x, MathF.Max(y, wall.Top), x, y + course, joint);
        }
        if (pattern == 3) DrawBattlements(b, box, wall, colour);

        SKRect ledge = new(box.Left, box.Bottom - Ledge, box.Right, box.Bottom);
        b.Round(ledge, 4, b.Fill(b.Ink));
        b.Round(KitBrush.Inner(ledge, 2.5f), 2, b.Gradient(ledge, colour.Step(1), colour.Step(-0.6f)));
    }

    static void DrawBattlements(KitBrush b, SKRect box, SKRect wall, SKColor colour)
    {
        const int Teeth = 7;
        float step = box.Width / (Teeth * 2 - 1);
        for (int i = 0; i < Teeth; i++)
        {
            SKRect tooth = SKRect.Create(box.Left + i * 2 * step, box.Top, step, 24);
            b.Round(tooth, 4, b.Fill(b.Ink));
            b.Round(KitBrush.Inner(tooth, 2.5f), 2, b.Gradient(tooth, colour.Step(1), colour));
        }
        SKRect edge = new(box.Left, wall.Top, box.Right, wall.Top + Ledge);
        b.Round(edge, 4, b.Fill(b.Ink));
        b.Round(KitBrush.Inner(edge, 2.5f), 2, b.Gradient(edge, colour.Step(1), colour.Step(-0.6f)));
    }

    void ForgetSky()
    {
        m_Sky?.Dispose();
        m_Sky = null;
    }

    protected override void OnDestroyed()
    {
        ForgetSky();
        base.OnDestroyed();
    }
}
