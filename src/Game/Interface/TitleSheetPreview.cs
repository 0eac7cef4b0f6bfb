using System.Numerics;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>
/// The second moment is what the title's picture was painted from; its heroes stand so close that a window of 4 to 3 shows them
/// all. To paint it anew: <c>--shot TitleSheet/painting --size 2560x1080 --out content/art/title.webp</c>
/// </summary>
sealed class TitleSheetPreview : Preview
{
    const float Ground = 640;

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
            [("lissa", -375, 1.2f), ("fennu", 385, 1.2f), ("osric", -205, 1.4f), ("ragga", 210, 1.4f), ("maren", 0, 1.7f)])
        {
            FigureNode figure = new(ArtLibrary.Shared.NewFigure(name), world) { Position = new Vector2(camera.Position.X + x, Ground), Scale = new Vector2(scale), Detail = FigureDetail.Shapes };
            figure.Figure.Play("idle", loop: true);
        }
        Canvas sheet = new("title");
        _ = new Label("name", sheet) { Text = AppInfo.Name.ToUpperInvariant(), Style = "logo", At = Edges.Top, Shift = new(0, 36) };
    }
}
