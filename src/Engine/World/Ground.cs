using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A rectangle of the world covered with a picture that repeats itself and may drift, such as the shadows of clouds.
/// Each of its pixels covers one unit, because so large an area can be copied quickly, but not stretched.
/// </summary>
public sealed class Ground : Node
{
    readonly SKPaint m_Paint = new();
    readonly Vector2 m_Tile;

    /// <param name="texture">May be disposed of as soon as this returns.</param>
    public Ground(SKImage texture, string name = "", SceneObject? parent = null) : base(name, parent)
    {
        using SKShader shader = texture.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Nearest));
        m_Paint.Shader = shader;
        m_Tile = new(texture.Width, texture.Height);
        Size = m_Tile;
        Add(new Drift(this));
    }

    /// <summary>The rectangle around the node's place.</summary>
    public Vector2 Size { get; set; }

    /// <summary>How far the texture has moved, in tiles.</summary>
    public Vector2 TextureOffset { get; set; }

    /// <summary>Tiles a second, in game time.</summary>
    public Vector2 Speed { get; set; }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        m_Paint.Color = new SKColor(255, 255, 255, (byte)(alpha * 255 + 0.5f));
        // The canvas is moved together with the texture, and the rectangle back over its place.
        Vector2 shift = -m_Tile * new Vector2(TextureOffset.X - MathF.Floor(TextureOffset.X), TextureOffset.Y - MathF.Floor(TextureOffset.Y));
        shift = new(MathF.Round(shift.X), MathF.Round(shift.Y));
        Vector2 corner = -Size / 2 - shift;
        canvas.Translate(shift.X, shift.Y);
        canvas.DrawRect(corner.X, corner.Y, Size.X, Size.Y, m_Paint);
    }

    protected override void OnDestroyed() => m_Paint.Dispose();

    sealed class Drift(Ground ground) : Behaviour
    {
        protected override void Update() => ground.TextureOffset += ground.Speed * GameTime.DeltaTime;
    }
}
