using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Lies under the top dialog and keeps presses from what is below: dark, or not to be seen.</summary>
public sealed class DialogBackShadow : Canvas
{
    static readonly SKPaint s_Paint = new();

    /// <summary>The player pressed beside the dialog.</summary>
    public static event Action? CloseTopDialog;

    /// <param name="closes">a press on it closes the top dialog, if that allows it</param>
    public DialogBackShadow(Node parent, bool isDark, bool closes = true) : base(isDark ? "dark back" : "transparent back", parent)
    {
        IsDark = isDark;
        Hit = true;
        Hide();
        if (closes) Click.Add(static () => CloseTopDialog?.Invoke());
    }

    bool IsDark { get; }

    public void Show(int order)
    {
        SortingOrder = order;
        SetActive(true);
    }

    public void Hide() => SetActive(false);

    protected override void PaintSheet(SKCanvas canvas, float alpha)
    {
        if (!IsDark) return;
        s_Paint.Color = new SKColor(0x16, 0x0e, 0x34, (byte)(0.62f * 255 * alpha));
        canvas.DrawRect(Area, s_Paint);
    }
}
