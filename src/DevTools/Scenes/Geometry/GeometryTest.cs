using SkiaSharp;

namespace Tyrmoria.DevTools;

/// <summary>A number that the viewer can change.</summary>
sealed class Dial(string name, float least, float most, float value)
{
    public string Name => name;
    public float Least => least;
    public float Most => most;
    public float Value { get; set; } = value;
}

/// <summary>One rule of the battlefield, drawn while the viewer moves the things that it is about.</summary>
abstract class GeometryTest
{
    protected static readonly SKColor Hit = new(0, 255, 0), Miss = new(255, 0, 0), Plain = SKColors.White, Grey = new(128, 128, 128), Yellow = new(255, 235, 4);

    public abstract string Name { get; }

    /// <summary>A line below the field that says what its colours mean.</summary>
    public abstract string Hint { get; }

    public abstract IReadOnlyList<Handle> Handles { get; }
    public virtual IReadOnlyList<Dial> Dials => [];

    /// <summary>An action that runs only when its button is pressed; null if there is none.</summary>
    public virtual (string Name, Action Do)? Deed => null;

    public abstract void Draw(Sketch sketch);
}
