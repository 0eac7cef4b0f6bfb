using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Every effect at three moments, on a unit or on its way, on the ground of a real battlefield.</summary>
static class EffectSheet
{
    const int Moments = 3, Columns = 2, Floor = 180;

    /// <summary>[word ...]: effects whose names start with one of the words.</summary>
    public static SKSurface Draw(ArtLibrary art, string[] words)
    {
        string[] names = [.. art.EffectNames.Where(name => words.Length == 0 || words.Any(word => name.StartsWith(word, StringComparison.Ordinal)))
            .Order(StringComparer.Ordinal)];
        // No effect has such a name: the words themselves are reported as missing, as everywhere.
        if (names.Length == 0) names = words;
        const int Width = 230, Height = 218;
        SKSurface picture = ArtCommand.NewPicture(Columns * (Moments * Width + 10), (names.Length + Columns - 1) / Columns * Height, SKColors.Black);
        using SKImage ground = Ground(art);
        for (int i = 0; i < names.Length; i++)
        {
            float x = i % Columns * (Moments * Width + 10);
            float y = i / Columns * Height;
            for (int moment = 0; moment < Moments; moment++)
                Cell(art, picture.Canvas, ground, names[i], SKRect.Create(x + moment * Width, y, Width - 1, Height - 2), moment);
            SheetText.Draw(picture.Canvas, names[i], x + 60, y + 18, 14, SKColors.White, 130);
        }
        return picture;
    }

    /// <summary>The ultimates of the legends, which need a whole field: [name ...].</summary>
    public static SKSurface Wide(ArtLibrary art, string[] names)
    {
        if (names.Length == 0) names = [.. s_Owners.Keys];
        const int Width = 640, Height = 360;
        SKSurface picture = ArtCommand.NewPicture(Moments * Width, names.Length * Height, SKColors.Black);
        using SKImage ground = Ground(art);
        for (int row = 0; row < names.Length; row++)
        {
            for (int moment = 0; moment < Moments; moment++)
            {
                Node root = new("field") { Position = new(moment * Width, row * Height), Scale = new(0.5f) };
                Node hero = new("hero", root) { Position = new(330, 520) };
                Figure figure = art.NewFigure(s_Owners.GetValueOrDefault(names[row], "fennu"));
                FigureNode unit = new(figure, hero, art) { Scale = new(Measures.FigureScale), Detail = FigureDetail.Shapes };
                EffectNode cast = new(names[row] + "_cast", hero, art) { Scale = new(Measures.FigureScale) },
                    blow = new(names[row], hero, art) { Scale = new(Measures.FigureScale) };
                figure.Play("cast_ultimate");
                float time = cast.Hit + new[] { -0.4f, 0.18f, 0.45f }[moment];
                figure.Advance(time);
                cast.Advance(time);
                if (time > cast.Hit) blow.Advance(time - cast.Hit);
                else blow.Clear();
                int saved = picture.Canvas.Save();
                picture.Canvas.ClipRect(SKRect.Create(moment * Width, row * Height, Width - 2, Height - 2));
                picture.Canvas.DrawImage(ground, SKRect.Create(moment * Width, row * Height, Width, Height),
                    new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                root.DrawTree(picture.Canvas);
                picture.Canvas.RestoreToCount(saved);
                root.DestroyNow();
            }
        }
        return picture;
    }

    static readonly Dictionary<string, string> s_Owners = new()
    {
        ["feather_and_steel"] = "averil", ["spring"] = "fennu", ["the_whole_book"] = "odrin", ["split_the_hill"] = "ragga", ["no_shadow_left"] = "noon",
    };

    static SKImage Ground(ArtLibrary art)
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(1280, 720));
        BackdropNode field = new("field", null, art);
        field.DrawTree(surface.Canvas);
        field.DestroyNow();
        return surface.Snapshot();
    }

    static void Cell(ArtLibrary art, SKCanvas canvas, SKImage ground, string name, SKRect box, int moment)
    {
        int saved = canvas.Save();
        canvas.ClipRect(box);
        canvas.Translate(box.Left, box.Top);
        canvas.DrawImage(ground, 115 - 640, Floor - 480, new SKSamplingOptions(SKFilterMode.Nearest));
        Node cell = new("cell") { Position = new(115, Floor) };
        bool flies = name.EndsWith("_shot", StringComparison.Ordinal) || name is "arrow" or "bolt" or "stone" or "bottle" or "spark";
        bool hits = name.Contains("hit", StringComparison.Ordinal);
        Figure figure = art.NewFigure(hits ? "e_grunt" : "fennu");
        if (!flies)
        {
            FigureNode unit = new(figure, cell, art) { Scale = new(Measures.FigureScale), Detail = FigureDetail.Shapes };
            if (name.EndsWith("_cast", StringComparison.Ordinal)) figure.Play("cast_0");
            if (hits) figure.Play("hurt");
        }
        EffectNode effect = new(name, cell, art) { Scale = new(Measures.FigureScale) };
        if (hits) effect.Position = new(0, -62);
        if (effect.At == "head") effect.Position = figure.BonePosition("fx_head") * Measures.FigureScale;
        if (flies) effect.Position = new(-50 + 50 * moment, -70);
        float time = effect.Loops ? effect.Length * (0.9f + 0.35f * moment) : effect.Length * (0.15f + 0.24f * moment);
        effect.Advance(time);
        figure.Advance(time);
        cell.DrawTree(canvas);
        cell.DestroyNow();
        canvas.RestoreToCount(saved);
    }
}
