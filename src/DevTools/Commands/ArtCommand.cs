using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Pictures of the game's art, to be looked at: art SHEET [name ...] [--out FILE.png]</summary>
static class ArtCommand
{
    static readonly Dictionary<string, Func<ArtLibrary, string[], SKSurface>> s_Sheets = new()
    {
        ["kit"] = (art, _) => KitSheet.Draw(art),
        ["icons"] = (art, names) => IconSheet.Draw(art, names.Length > 0 ? names : ["i_"]),
        ["figures"] = FigureSheet.Roster,
        ["clips"] = FigureSheet.Clips,
        ["effects"] = EffectSheet.Draw,
        ["ultimates"] = EffectSheet.Wide,
        ["places"] = PlaceSheet.All,
        ["place"] = PlaceSheet.One,
    };

    public static int Run(string[] words)
    {
        int option = Array.IndexOf(words, "--out");
        string output = option >= 0 && option + 1 < words.Length ? words[option + 1] : $"{words.FirstOrDefault()}.png";
        if (option >= 0) words = [.. words[..option], .. words.Skip(option + 2)];
        if (words.Length == 0 || !s_Sheets.TryGetValue(words[0], out var draw))
        {
            Console.WriteLine($"art SHEET [name ...] [--out FILE.png]   sheets: {string.Join(", ", s_Sheets.Keys)}");
            return 2;
        }
        ArtLibrary.Shared.DrawsAtOnce = true;
        using SKSurface picture = draw(ArtLibrary.Shared, words[1..]);
        using SKImage image = picture.Snapshot();
        using SKData png = image.Encode(SKEncodedImageFormat.Png, 100);
        using FileStream file = File.Create(output);
        png.SaveTo(file);
        Console.WriteLine($"{output}: {image.Width} x {image.Height}, {png.Size / 1024} KB");
        return 0;
    }

    public static SKSurface NewPicture(int width, int height, SKColor ground)
    {
        SKSurface picture = SKSurface.Create(new SKImageInfo(width, height));
        picture.Canvas.Clear(ground);
        return picture;
    }
}
