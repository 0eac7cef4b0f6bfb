using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Characters in their usual stance, and their clips moment by moment.</summary>
static class FigureSheet
{
    const int Width = 200, Height = 236, Moments = 8, Cell = 240;

    public static SKSurface Roster(ArtLibrary art, string[] names)
    {
        if (names.Length == 0) names = [.. art.FigureNames.Select(art.NewFigure)
            .OrderBy(static f => f.Race, StringComparer.Ordinal).ThenBy(static f => f.Rarity).Select(static f => f.Name)];
        int columns = Math.Min(names.Length, 8);
        SKSurface picture = ArtCommand.NewPicture(columns * Width, (names.Length + columns - 1) / columns * Height, new SKColor(0x4b, 0x55, 0x8c));
        for (int i = 0; i < names.Length; i++)
        {
            float x = i % columns * Width + Width / 2;
            float y = i / columns * Height + Height - 36;
            Figure figure = art.NewFigure(names[i]);
            figure.Play("idle", true);
            float tall = -figure.BonePosition("fx_head").Y;
            Draw(art, picture.Canvas, figure, x, y, MathF.Min(0.82f, 168 / tall), FigureDetail.Shapes);
            SheetText.Draw(picture.Canvas, names[i], x, y + 27, 15, art.Palettes.Rarity(figure.Rarity).Step(0.9f));
        }
        return picture;
    }

    /// <summary>NAME [clip ...]: eight moments of each clip.</summary>
    public static SKSurface Clips(ArtLibrary art, string[] words)
    {
        string name = words.FirstOrDefault() ?? "maren";
        string[] clips = words.Length > 1 ? words[1..]
            : ["idle", "walking", "attack_melee", "attack_range", "cast_0", "cast_ultimate", "hurt", "death", "victory", "summon"];
        SKSurface picture = ArtCommand.NewPicture(Moments * Cell, clips.Length * 260, new SKColor(0x8f, 0xb0, 0x86));
        for (int row = 0; row < clips.Length; row++)
        {
            for (int i = 0; i < Moments; i++)
            {
                Figure figure = art.NewFigure(name);
                ClipEntry entry = figure.Play(clips[row]);
                entry.Time = entry.Length * i / (Moments - 1);
                float tall = -art.NewFigure(name).BonePosition("fx_head").Y;
                Draw(art, picture.Canvas, figure, i * Cell + 110, row * 260 + 230, MathF.Min(0.95f, 165 / tall), FigureDetail.Shapes);
            }
            SheetText.Draw(picture.Canvas, clips[row], 70, row * 260 + 22, 18, SKColors.White);
        }
        return picture;
    }

    public static void Draw(ArtLibrary art, SKCanvas canvas, Figure figure, float x, float y, float scale, FigureDetail detail)
    {
        FigureNode node = new(figure, null, art) { Position = new(x, y), Scale = new(scale), Detail = detail };
        node.DrawTree(canvas);
        node.DestroyNow();
    }
}
