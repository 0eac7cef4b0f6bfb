using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>All sheets of the interface, drawn from the lowest order to the highest over the worlds.</summary>
public sealed class Interface : IStageLayer
{
    const int OverTheWorlds = 1000;

    static readonly List<Canvas> s_Sheets = [];
    static readonly Interface s_Layer = new();

    static Interface()
    {
        Stage.Add(s_Layer);
        Screen.Resized += Fit;
        Fit();
    }

    /// <summary>Pixels of the screen for one unit of the 1280x720 picture. The window never has less than 1280x720 units.</summary>
    public static float Scale { get; private set; } = 1;

    /// <summary>
    /// Whether the window is so small that it shows less instead of smaller letters:
    /// widgets that can be spared listen to <see cref="Screen.Resized"/> and hide.
    /// </summary>
    public static bool IsSmall => Scale < LeastRoomyScale;

    const float LeastRoomyScale = 0.75f;

    /// <summary>The window in units: 1280 by 720, or more in one direction.</summary>
    public static Vector2 Size => new(Screen.Width / Scale, Screen.Height / Scale);

    /// <summary>From the pixels of the screen to the interface's units.</summary>
    public static Vector2 ToUnits(Vector2 pixels) => pixels / Scale;

    internal static void Add(Canvas sheet) => s_Sheets.Add(sheet);
    internal static void Remove(Canvas sheet) => s_Sheets.Remove(sheet);

    /// <summary>All sheets from the lowest to the highest, including those that are switched off.</summary>
    internal static List<Canvas> Sheets
    {
        get
        {
            // Sorted by insertion: there are few sheets, nearly always in order already.
            for (int i = 1; i < s_Sheets.Count; i++)
            {
                Canvas sheet = s_Sheets[i];
                int order = sheet.Order, at = i;
                for (; at > 0 && s_Sheets[at - 1].Order > order; at--) s_Sheets[at] = s_Sheets[at - 1];
                s_Sheets[at] = sheet;
            }
            return s_Sheets;
        }
    }

    static void Fit()
    {
        Scale = MathF.Min(Measures.LargestScale, MathF.Min(Screen.Width / Measures.ScreenWidth, Screen.Height / Measures.ScreenHeight));
        ArtLibrary.Shared.PixelScale = Scale;
        Label.FitWindow(Scale);
        foreach (Canvas sheet in s_Sheets) sheet.InvalidateLayout();
    }

    int IStageLayer.Depth => OverTheWorlds;

    bool IStageLayer.HidesOthers => Cover(s_Below) >= 0;

    /// <summary>The highest sheet that covers the whole window, or -1.</summary>
    static int Cover(int below)
    {
        List<Canvas> sheets = Sheets;
        for (int i = sheets.Count - 1; i >= 0; i--)
            if (sheets[i].Order < below && sheets[i].CoversAll && sheets[i].ActiveInTree) return i;
        return -1;
    }

    void IStageLayer.Draw(SKCanvas canvas) => Draw(canvas, s_Below);

    /// <summary>Only sheets below this order are drawn, while a picture of them is taken.</summary>
    static int s_Below = int.MaxValue;

    /// <summary>A small, blurred picture of everything below an order.</summary>
    internal static SKImage SoftPicture(int below)
    {
        const int Smaller = 8;
        using SKSurface surface = SKSurface.Create(new SKImageInfo(Math.Max(1, Screen.Width / Smaller), Math.Max(1, Screen.Height / Smaller)));
        surface.Canvas.Scale(1f / Smaller);
        s_Below = below;
        Stage.Draw(surface.Canvas);
        s_Below = int.MaxValue;
        using SKImage sharp = surface.Snapshot();
        using SKImageFilter blur = SKImageFilter.CreateBlur(0.8f, 0.8f, SKShaderTileMode.Clamp);
        using SKPaint paint = new() { ImageFilter = blur };
        surface.Canvas.ResetMatrix();
        surface.Canvas.DrawImage(sharp, 0, 0, new SKSamplingOptions(SKFilterMode.Linear), paint);
        return surface.Snapshot();
    }

    /// <summary>The same picture without any sheet; null if there is nothing below the sheets.</summary>
    internal static SKImage? SoftWorlds() => Camera.Active.Count > 0 ? SoftPicture(int.MinValue) : null;

    static void Draw(SKCanvas canvas, int below)
    {
        canvas.Scale(Scale);
        List<Canvas> sheets = Sheets;
        for (int i = Math.Max(0, Cover(below)); i < sheets.Count && sheets[i].Order < below; i++)
        {
            if (!sheets[i].ActiveInTree) continue;
            int saved = canvas.Save();
            sheets[i].DrawInTurn(canvas, Enter(canvas, sheets[i].Parent as Node, sheets[i].IsMasked));
            canvas.RestoreToCount(saved);
        }
    }

    /// <summary>Takes over place, masks and alpha of everything around a sheet.</summary>
    static float Enter(SKCanvas canvas, Node? around, bool isMasked)
    {
        if (around is null) return 1;
        float alpha = Enter(canvas, around.Parent as Node, isMasked);
        Matrix3x2 m = around.LocalMatrix;
        canvas.Concat(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
        if (isMasked && around is Widget { Mask: { } mask }) canvas.ClipRect(mask);
        return alpha * around.Alpha;
    }
}
