using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

static class PlaceSheet
{
    /// <summary>All battlefields, small.</summary>
    public static SKSurface All(ArtLibrary art, string[] names)
    {
        const int Columns = 3, Width = 480, Height = 270;
        if (names.Length == 0) names = [.. art.PlaceNames.Except(["hub", "world"])];
        SKSurface picture = ArtCommand.NewPicture(Columns * Width, (names.Length + Columns - 1) / Columns * Height, SKColors.Black);
        for (int i = 0; i < names.Length; i++)
        {
            Draw(art, picture.Canvas, names[i], SKRect.Create(i % Columns * Width, i / Columns * Height, Width, Height), 0, false);
            SheetText.Draw(picture.Canvas, names[i], i % Columns * Width + 60, i / Columns * Height + 24, 18, SKColors.White);
        }
        return picture;
    }

    /// <summary>NAME [pan] [ruined]: as a window shows it.</summary>
    public static SKSurface One(ArtLibrary art, string[] words)
    {
        SKSurface picture = ArtCommand.NewPicture(1280, 720, SKColors.Black);
        float pan = words.Length > 1 ? float.Parse(words[1], System.Globalization.CultureInfo.InvariantCulture) : 0;
        Draw(art, picture.Canvas, words.FirstOrDefault() ?? "field", SKRect.Create(1280, 720), pan, words.Contains("ruined"));
        return picture;
    }

    static void Draw(ArtLibrary art, SKCanvas canvas, string name, SKRect window, float pan, bool ruined)
    {
        int saved = canvas.Save();
        canvas.ClipRect(window);
        canvas.Translate(window.Left, window.Top);
        canvas.Scale(window.Width / Measures.ScreenWidth);
        BackdropNode place = new(name, null, art) { Pan = new(pan, 0) };
        foreach ((string building, _) in place.Buildings) place.SetStage(building, ruined ? BuildingStage.Ruined : BuildingStage.Finished);
        place.Advance(3);
        place.DrawTree(canvas);
        place.DestroyNow();
        canvas.RestoreToCount(saved);
    }
}
