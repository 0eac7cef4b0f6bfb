using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Lies under the top dialog and blocks presses on what is below it. It is dark or invisible.</summary>
public sealed class DialogBackShadow : Canvas
{
    const float Full = 0.62f, Light = 0.2f;

    static readonly SKPaint s_Paint = new();

    /// <summary>The player pressed beside the dialog.</summary>
    public static event Action? CloseTopDialog;

    /// <param name="closes">whether a press on it closes the top dialog, if that allows it</param>
    public DialogBackShadow(Node parent, bool isDark, bool closes = true) : base(isDark ? "dark back" : "transparent back", parent)
    {
        IsDark = isDark;
        Hit = true;
        Hide();
        if (closes) Click.Add(static () => CloseTopDialog?.Invoke());
    }

    bool IsDark { get; }
    float m_Strength;

    /// <param name="isLight">whether the player has to see what lies below</param>
    public void Show(int order, bool isLight = false)
    {
        m_Strength = isLight ? Light : Full;
        SortingOrder = order;
        SetActive(true);
    }

    public void Hide() => SetActive(false);

    protected override void PaintSheet(SKCanvas canvas, float alpha)
    {
        if (!IsDark) return;
        s_Paint.Color = new SKColor(0x16, 0x0e, 0x34, (byte)(m_Strength * 255 * alpha));
        canvas.DrawRect(Area, s_Paint);
    }
}
