using System.Collections;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>
/// The game's name over a morning in front of the castle: on the screen before anything else was read, and gone as soon as the
/// scene behind it can be seen whole.
/// </summary>
sealed class TitleSheet : Canvas
{
    const int OverEverything = 32000;
    const float LongestSeconds = 3;
    const string Hero = "maren";

    // Outlines in the 1280x720 picture; the land goes on to both sides for wider windows.
    const string Clouds = "M90 210 a34 34 0 0 1 40 -52 a52 52 0 0 1 96 -8 a36 36 0 0 1 54 36 a24 24 0 0 1 -4 24 Z M960 270 a26 26 0 0 1 30 -40 a42 42 0 0 1 78 -4 a30 30 0 0 1 46 26 a20 20 0 0 1 -2 18 Z M-380 250 a34 34 0 0 1 40 -52 a52 52 0 0 1 96 -8 a36 36 0 0 1 54 36 a24 24 0 0 1 -4 24 Z M1500 220 a34 34 0 0 1 40 -52 a52 52 0 0 1 96 -8 a36 36 0 0 1 54 36 a24 24 0 0 1 -4 24 Z";
    const string Mountains = "M-640 560 L-520 470 L-430 520 L-300 400 L-190 490 L-90 430 L40 510 L150 420 L250 480 L380 390 L480 474 L600 404 L710 486 L800 430 L900 380 L1010 470 L1120 410 L1230 500 L1350 420 L1480 500 L1600 430 L1720 510 L1920 450 L1920 720 L-640 720 Z";
    const string Walls = "M852 610 V480 h-8 v-24 h20 v10 h14 v-10 h14 V406 h56 v50 h16 V356 h124 v100 h16 V406 h56 v50 h14 v10 h14 v-10 h20 v24 h-8 V610 Z";
    const string Roofs = "M882 408 Q908 372 920 324 Q932 372 958 408 Z M952 360 Q1004 292 1026 216 Q1048 292 1100 360 Z M1094 408 Q1120 372 1132 324 Q1144 372 1170 408 Z";
    const string Flags = "M1026 218 V178 L1070 190 L1030 204 M920 326 V298 L948 307 L923 316 M1132 326 V298 L1160 307 L1135 316";
    const string Windows = "M1016 404 a10 10 0 0 1 20 0 v24 h-20 Z M984 406 a8 8 0 0 1 16 0 v20 h-16 Z M1052 406 a8 8 0 0 1 16 0 v20 h-16 Z M913 434 a7 7 0 0 1 14 0 v18 h-14 Z M1125 434 a7 7 0 0 1 14 0 v18 h-14 Z M998 570 v-26 a28 32 0 0 1 56 0 v26 Z";
    const string FarHill = "M-640 600 C-300 520 100 620 640 566 C960 534 1500 560 1920 540 L1920 1000 L-640 1000 Z";
    const string NearHill = "M-640 640 C-200 560 200 690 700 640 C1100 600 1500 580 1920 640 L1920 1000 L-640 1000 Z";

    const float Beyond = 640;

    static readonly SKPaint s_Line = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 3.5f, StrokeJoin = SKStrokeJoin.Round, Color = new(0x35, 0x2c, 0x6e) };

    readonly FigureNode m_Hero;

    /// <summary>Begins to read what the sheet shows, on another core: the window takes its time to open.</summary>
    public static void BeginReading() => Task.Run(static () => ArtLibrary.Shared.ClipsOf(Hero));

    public TitleSheet() : base("title")
    {
        SortingOrder = OverEverything;
        OutlivesScene = true;
        // Nobody presses what he can't see.
        Hit = true;
        _ = new Label("name", this) { Text = AppInfo.Name.ToUpperInvariant(), Style = "logo", At = Edges.Top, Shift = new(0, 30) };
        m_Hero = new FigureNode(ArtLibrary.Shared.NewFigure(Hero), this) { Scale = new(1.9f), Detail = FigureDetail.Shapes };
        m_Hero.Figure.Play("idle", loop: true);
    }

    /// <summary>Call it when the scene was made: the sheet goes once its places are painted, and in any case.</summary>
    public void GiveWay() => GiveWay(static () => SceneObjects.Roots.All(IsPainted));

    internal void GiveWay(Func<bool> sceneIsWhole) => Add(new Curtain(this, sceneIsWhole));

    static bool IsPainted(SceneObject item) => item is not BackdropNode { IsReady: false } && item.Children.All(IsPainted);

    protected override void PaintSheet(SKCanvas canvas, float alpha)
    {
        // A taller window shows more sky, a wider one more land.
        SKPoint corner = new((Size.X - Measures.ScreenWidth) / 2, Size.Y - Measures.ScreenHeight);
        m_Hero.Position = new(corner.X + 400, Size.Y - 62);
        int saved = canvas.Save();
        canvas.Translate(corner);
        using SKPaint sky = Gradient(0, 560, 0xff3d7fd6, 0xff8fcbf0, 0xfffff0cc);
        canvas.DrawRect(new SKRect(-Beyond, -corner.Y, Measures.ScreenWidth + Beyond, Measures.ScreenHeight), sky);
        Draw(canvas, Clouds, false, 90, 280, 0xffffffff, 0xffd6e8fa);
        Draw(canvas, Mountains, false, 380, 600, 0xff9fb2e6, 0xffdfe6f6);
        Draw(canvas, Flags, true, 160, 330, 0xffee5560, 0xffee5560);
        Draw(canvas, Walls, true, 340, 600, 0xfffff0d2, 0xffe3cfc4);
        Draw(canvas, Roofs, true, 200, 400, 0xff5f8cf0, 0xff2f55b8);
        Draw(canvas, Windows, true, 380, 600, 0xffffe68c, 0xffffb53a);
        Draw(canvas, FarHill, false, 530, 700, 0xffb4d872, 0xff6fae52);
        Draw(canvas, NearHill, false, 590, 720, 0xff7fbe52, 0xff3f7f46);
        canvas.RestoreToCount(saved);
    }

    static void Draw(SKCanvas canvas, string outline, bool hasLine, float top, float bottom, params ReadOnlySpan<SKColor> colours)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using SKPaint paint = Gradient(top, bottom, colours);
        canvas.DrawPath(path, paint);
        if (hasLine) canvas.DrawPath(path, s_Line);
    }

    static SKPaint Gradient(float top, float bottom, params ReadOnlySpan<SKColor> colours)
    {
        using SKShader shader = SKShader.CreateLinearGradient(new SKPoint(0, top), new SKPoint(0, bottom), colours.ToArray(), SKShaderTileMode.Clamp);
        return new SKPaint { IsAntialias = true, Shader = shader };
    }

    sealed class Curtain(TitleSheet sheet, Func<bool> sceneIsWhole) : Behaviour
    {
        protected override void Start() => StartRoutine(Open());

        IEnumerator Open()
        {
            double latest = GameTime.RealtimeSinceStartup + LongestSeconds;
            yield return Wait.Until(() => sceneIsWhole() || GameTime.RealtimeSinceStartup > latest);
            sheet.FadeOut();
            sheet.Destroy();
            Log.Info("The scene is on the screen");
        }
    }
}
