using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A number between two others, chosen by dragging. Setting it by code doesn't raise <see cref="Changed"/>.</summary>
public sealed class Slider(string name = "", SceneObject? parent = null) : Widget(name, parent), IPointerDownHandler, IDragHandler
{
    const float Knob = 36;

    public float Min { get; set; }
    public float Max { get; set; } = 1;

    /// <summary>Only whole numbers.</summary>
    public bool Whole { get; set; }

    /// <summary>Always between the two, in whatever order they are set.</summary>
    public float Value { get => Math.Clamp(Whole ? MathF.Round(field) : field, Min, MathF.Max(Min, Max)); set; }

    public bool Interactable { get; set; } = true;

    /// <summary>The player has chosen another value.</summary>
    public Signal Changed => field ??= new Signal();

    public void OnPointerDown(PointerEvent pointer) => Follow(pointer);
    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    void Follow(PointerEvent pointer)
    {
        if (!Interactable || !Matrix3x2.Invert(WorldMatrix, out Matrix3x2 back)) return;
        float x = Vector2.Transform(pointer.Position, back).X;
        Choose(Min + (Max - Min) * Math.Clamp((x - Knob / 2) / MathF.Max(1, Size.X - Knob), 0, 1));
    }

    /// <summary>Sets the value as if the player had dragged the knob there; the buttons beside the slider use it.</summary>
    public void Choose(float value)
    {
        float before = Value;
        Value = value;
        if (Value != before) Changed.Raise();
    }

    protected override Vector2 MeasureContents(float room) => new(200, 40);

    protected override void Paint(SKCanvas canvas, float alpha) =>
        ArtLibrary.Shared.Kit.Slider(canvas, Area, Max > Min ? (Value - Min) / (Max - Min) : 0, Interactable ? alpha : alpha * 0.5f);
}
