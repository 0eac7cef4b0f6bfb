using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A drawing of the art by its name: a thing, an ability, a symbol.</summary>
public class Icon(string name = "", SceneObject? parent = null) : Widget(name, parent)
{
    const float Usual = 32;

    /// <summary>"i_sword", "a_first_frost", "s_star" …; with null nothing is shown.</summary>
    [AttributeName("name")]
    public string? Drawing { get; set; }

    public IconLook Look { get; set; }

    public bool Mirrored { get; set; }

    /// <summary>How much of its width is seen, from the left: 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    protected override Vector2 MeasureContents(float room) => new(Usual);

    private protected override int? PictureKey => HashCode.Combine(Drawing, Look, Mirrored, Fill);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (string.IsNullOrEmpty(Drawing) || Fill <= 0) return;
        int saved = canvas.Save();
        if (Fill < 1) canvas.ClipRect(SKRect.Create(Size.X * Fill, Size.Y));
        if (Mirrored) canvas.Scale(-1, 1, Size.X / 2, 0);
        ArtLibrary.Shared.DrawIcon(canvas, Drawing, Area, alpha, Look);
        canvas.RestoreToCount(saved);
    }
}
