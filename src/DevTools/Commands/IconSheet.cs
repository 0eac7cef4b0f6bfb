using SkiaSharp;
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

static class IconSheet
{
    const int Columns = 18, Cell = 84, Size = 62;

    /// <summary>All drawings whose names start with one of the words.</summary>
    public static SKSurface Draw(ArtLibrary art, string[] starts)
    {
        string[] names = [.. starts.SelectMany(art.PartNames)];
        SKSurface picture = ArtCommand.NewPicture(Columns * Cell, (names.Length + Columns - 1) / Columns * (Cell + 8) + 4, new SKColor(0x4b, 0x55, 0x8c));
        for (int i = 0; i < names.Length; i++)
        {
            float x = i % Columns * Cell + Cell / 2f;
            float y = i / Columns * (Cell + 8) + 40;
            art.DrawIcon(picture.Canvas, names[i], SKRect.Create(x - Size / 2, y - Size / 2, Size, Size));
            SheetText.Draw(picture.Canvas, names[i][2..], x, y + 47, 10, SKColors.White, Cell - 4);
        }
        return picture;
    }
}
