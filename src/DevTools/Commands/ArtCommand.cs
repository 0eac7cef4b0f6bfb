using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Draws sheets of the game's art, to be looked at: art SHEET [name ...] [--out FILE.png]</summary>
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

    /// <summary>The sheets that the documentation keeps.</summary>
    static readonly (string File, string Words)[] s_Kept =
    [
        ("figures", "figures"), ("clips", "clips maren"), ("battlefields", "places"),
        ("castle", "place hub 660"), ("castle_ruined", "place hub 660 ruined"), ("world_map", "place world 0"),
        ("effects_1", "effects fire_ frost_ leaf_ stone_"), ("effects_2", "effects storm_ light_ shadow_ blood_"),
        ("effects_3", "effects steel_ spirit_ venom_ dream_"),
        ("effects_4", "effects arrow bolt bottle spark hit_ death summon level heal shield high click burn "
            + "poison thorns furnace rage strength haste lantern one_straight marked stun sleep silence fear taunt"),
        ("ultimates", "ultimates"),
        ("icons", "icons i_"), ("abilities", "icons a_"), ("symbols", "icons s_ g_"), ("controls", "kit"),
    ];

    public static int Run(string[] words)
    {
        int option = Array.IndexOf(words, "--out");
        string? output = option >= 0 && option + 1 < words.Length ? words[option + 1] : null;
        if (option >= 0) words = [.. words[..option], .. words.Skip(option + 2)];
        ArtLibrary.Shared.DrawsAtOnce = true;
        if (words is ["all"])
        {
            foreach ((string file, string sheet) in s_Kept) Write(sheet.Split(' '), Path.Combine(output ?? ".", file + ".webp"));
            return 0;
        }
        if (words.Length > 0 && s_Sheets.ContainsKey(words[0]))
        {
            Write(words, output ?? words[0] + ".png");
            return 0;
        }
        Console.WriteLine($"art SHEET [name ...] [--out FILE.png|FILE.webp]   sheets: {string.Join(", ", s_Sheets.Keys)}");
        Console.WriteLine("art all --out FOLDER                            those of docs/pictures");
        return 2;
    }

    static void Write(string[] words, string output)
    {
        bool small = output.EndsWith(".webp", StringComparison.Ordinal);
        using SKSurface picture = s_Sheets[words[0]](ArtLibrary.Shared, words[1..]);
        using SKImage image = picture.Snapshot();
        using SKData data = image.Encode(small ? SKEncodedImageFormat.Webp : SKEncodedImageFormat.Png, small ? 84 : 100);
        using FileStream file = File.Create(output);
        data.SaveTo(file);
        Console.WriteLine($"{output}: {image.Width} x {image.Height}, {data.Size / 1024} KB");
    }

    public static SKSurface NewPicture(int width, int height, SKColor ground)
    {
        SKSurface picture = SKSurface.Create(new SKImageInfo(width, height));
        picture.Canvas.Clear(ground);
        return picture;
    }
}
