using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// The picture of the title was made from the second moment. Its heroes stand so close together that a window of 4 to 3 shows them all. To paint it again:
/// <c>--shot TitleSheet/painting --size 3440x1440 --out content/art/title.webp</c>
/// </summary>
sealed class TitleSheetPreview : Preview
{
    const float Ground = 530;

    protected override void Describe()
    {
        Add("title", static () => _ = new TitleSheet());
        Add("painting", Paint);
    }

    static void Paint()
    {
        Node world = new("title world");
        BackdropNode place = new("field", world);
        Camera camera = world.Add(new Camera());
        camera.Position = new Vector2(place.Size.X / 2, -Measures.ScreenHeight / 2);
        float left = camera.Position.X - camera.OrthographicSize * camera.Aspect;
        place.Position = place.Pan = new Vector2(left, 0);
        foreach ((string name, float x, float scale) in ((string, float, float)[])
            [("lissa", -385, 1.14f), ("fennu", 392, 1.14f), ("osric", -206, 1.28f), ("ragga", 206, 1.28f), ("maren", 0, 1.46f)])
        {
            FigureNode figure = new(ArtLibrary.Shared.NewFigure(name), world)
            {
                Position = new Vector2(camera.Position.X + x, Ground), Scale = new Vector2(scale), Detail = FigureDetail.Shapes
            };
            figure.Figure.Play("idle", loop: true);
        }
        Canvas sheet = new("title");
        _ = new Dusk(sheet);
        _ = new Label("name", sheet) { Text = AppInfo.Name.ToUpperInvariant(), Style = "logo", At = Edges.Top, Shift = new(0, 36) };
    }

    /// <summary>Darkens the lower edge, so that the text of the loading screen can be read on it.</summary>
    sealed class Dusk(SceneObject parent) : Widget("dusk", parent)
    {
        const float Highest = 500;

        protected override void Paint(SKCanvas canvas, float alpha)
        {
            SKColor night = Theme.Colour("ink");
            using SKShader fall = SKShader.CreateLinearGradient(new SKPoint(0, Highest), new SKPoint(0, Size.Y),
                [night.WithAlpha(0), night.WithAlpha(190)], null, SKShaderTileMode.Clamp);
            using SKPaint paint = new() { Shader = fall };
            canvas.DrawRect(SKRect.Create(0, Highest, Size.X, Size.Y - Highest), paint);
        }
    }
}
