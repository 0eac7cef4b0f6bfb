using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

public enum FigureDetail
{
    /// <summary>Ready bitmaps up to the size of a unit in battle, shapes for a large figure in a dialog.</summary>
    Auto,
    Bitmaps,
    Shapes,
}

/// <summary>A figure in the world or in the interface. It stands on the node's place and moves by itself.</summary>
public sealed class FigureNode : Node, IMovingPicture
{
    static readonly SKSamplingOptions s_AsItIs = new(SKFilterMode.Nearest);

    const float LargestBitmap = 1.05f;
    internal const float LargestBakedScale = 1.5f;

    /// <summary>A figure that shows the same bitmap for this many frames is at rest; a moving one shows it for fewer.</summary>
    const int FramesAtRest = 10;

    readonly record struct Follower(Node Node, string Bone);

    readonly ArtLibrary m_Art;
    readonly SKPaint m_Paint = new(), m_ShadowPaint = new();
    readonly List<Follower> m_Followers = [];
    readonly OpenFrame m_Open = new();
    FigurePainter? m_Painter;
    FigureModel? m_Painted;
    float m_BakedScale, m_LastScale, m_ShownTime;
    BakedClip? m_Shown;

    /// <summary>The coloured picture of a figure at rest: see <see cref="Coloured"/>.</summary>
    (FigureFrame? Of, SKColor Tint, byte Alpha, int Frames, SKImage? Picture) m_Still;

    public FigureNode(Figure figure, SceneObject? parent = null, ArtLibrary? art = null) : base(figure.Name, parent)
    {
        Figure = figure;
        m_Art = art ?? ArtLibrary.Shared;
        Add(new PictureClock(this));
    }

    public Figure Figure { get; }
    public FigureDetail Detail { get; set; }
    public bool HasShadow { get; set; } = true;

    /// <summary>Height above the ground in units of the art: when a figure leaps, its shadow stays on the ground.</summary>
    public float OverGround { get; set; }

    /// <summary>Moves on while the game's time stands still.</summary>
    public bool RealTime { get; set; }

    /// <summary>Whether the figure itself is drawn at this point, and not only its shadow or the air between its arms.</summary>
    /// <param name="point">on the screen, in pixels</param>
    /// <param name="view">from the units of the topmost node to those of the screen</param>
    internal bool IsSeenAt(Vector2 point, Matrix3x2 view)
    {
        const byte Solid = 0x80;
        using SKBitmap pixel = new(1, 1);
        using SKCanvas canvas = new(pixel);
        canvas.Clear();
        Matrix3x2 m = (Parent is Node above ? above.WorldMatrix : Matrix3x2.Identity) * view * Matrix3x2.CreateTranslation(new Vector2(0.5f) - point);
        canvas.Concat(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
        DrawTree(canvas);
        return pixel.GetPixel(0, 0).Alpha >= Solid;
    }

    /// <summary>Keeps a node on a bone until one of both is gone.</summary>
    public void Follow(Node node, string bone)
    {
        m_Followers.Add(new Follower(node, bone));
        Place(m_Followers[^1]);
    }

    public void Advance(float seconds)
    {
        Figure.Advance(seconds);
        for (int i = m_Followers.Count - 1; i >= 0; i--)
        {
            if (m_Followers[i].Node.IsDestroyed) m_Followers.RemoveAt(i);
            else Place(m_Followers[i]);
        }
    }

    void Place(Follower follower)
    {
        Vector2 at = Figure.BonePosition(follower.Bone);
        if (follower.Node.Parent == this) follower.Node.Position = at;
        else follower.Node.WorldPosition = Vector2.Transform(at, WorldMatrix);
    }

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        SKMatrix m = canvas.TotalMatrix;
        float scale = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY));
        if (scale < 0.01f) return;
        m_ShadowPaint.Color = m_Paint.Color = SKColors.White.Fade(alpha);
        m_Paint.ColorFilter = m_Art.Tints.Of(Figure.Tint, Figure.FlashColour, Figure.FlashAmount);
        if (Figure.Mirrored) canvas.Scale(-1, 1);
        bool small = scale / m_Art.PixelScale <= LargestBitmap;
        if (!HasShadow || Detail == FigureDetail.Shapes || (Detail == FigureDetail.Auto && !small) || !DrawBitmap(canvas, scale)) DrawShapes(canvas, alpha);
    }

    bool DrawBitmap(SKCanvas canvas, float scale)
    {
        // While something grows or shrinks, the bitmaps of its last resting size are stretched.
        if (m_BakedScale == 0 || (scale != m_BakedScale && MathF.Abs(scale - m_LastScale) < 0.0005f)) m_BakedScale = scale;
        m_LastScale = scale;
        float baked = MathF.Min(m_BakedScale, m_BakedScale / m_Art.PixelScale * LargestBakedScale);
        BakedClip clip = m_Art.Frames.Get(Figure.Model, Figure.Clip, baked);
        float time = Figure.ClipTime;
        FigureFrame? ready = m_Art.DrawsAtOnce ? m_Art.Frames.Exactly(clip, time) : clip.At(time);
        if ((ready ?? LastPose(clip) ?? m_Art.Frames.At(clip, time)) is not { } frame) return false;
        if (ready is not null) (m_Shown, m_ShownTime) = (clip, time);
        SKImage image = Coloured(frame);
        SKPoint corner = new(frame.Corner.X / clip.Scale, frame.Corner.Y / clip.Scale);
        SKRect shadow = FigureShadow.PlaceOf(frame.Shadow, OverGround),
            box = SKRect.Create(corner.X, corner.Y, frame.Width / clip.Scale, frame.Height / clip.Scale);
        Traces.Leave(this, canvas, SKRect.Union(box, shadow), HashCode.Combine(frame, image, m_Paint.ColorFilter, m_Paint.Color, m_ShadowPaint.Color, shadow));
        FigureShadow.Draw(canvas, shadow, m_ShadowPaint);
        PixelCopy.Draw(canvas, image, new(frame.Width, frame.Height), corner, clip.Scale, m_Paint);
        return true;
    }

    /// <summary>
    /// Colouring pixels while they are drawn takes ten times as long. Fallen units lie on the field until the end
    /// of the fight, so their pictures are coloured once, as soon as they haven't changed for a while.
    /// </summary>
    SKImage Coloured(FigureFrame frame)
    {
        byte alpha = m_Paint.Color.Alpha;
        if (Figure.FlashAmount > 0 || (alpha == byte.MaxValue && m_Paint.ColorFilter is null)) return m_Open.Of(frame);
        if (m_Still.Of != frame || m_Still.Tint != Figure.Tint || m_Still.Alpha != alpha)
        {
            m_Still.Picture?.Dispose();
            m_Still = (frame, Figure.Tint, alpha, 0, null);
            return m_Open.Of(frame);
        }
        if (m_Still.Picture is null)
        {
            if (++m_Still.Frames < FramesAtRest) return m_Open.Of(frame);
            using SKSurface surface = SKSurface.Create(new SKImageInfo(frame.Width, frame.Height));
            surface.Canvas.DrawImage(m_Open.Of(frame), 0, 0, s_AsItIs, m_Paint);
            m_Still.Picture = surface.Snapshot();
        }
        m_Paint.ColorFilter = null;
        m_Paint.Color = SKColors.White;
        return m_Still.Picture;
    }

    /// <summary>The picture that the figure showed last, or null. It is shown until the first picture of the next clip is ready.</summary>
    FigureFrame? LastPose(BakedClip next) =>
        m_Shown is { } last && last.Model == next.Model && last.Scale == next.Scale
            ? m_Art.Frames.Get(last.Model, last.Clip, last.Scale).At(m_ShownTime) : null;

    void DrawShapes(SKCanvas canvas, float alpha)
    {
        if (m_Painted != Figure.Model)
        {
            m_Painter?.Dispose();
            m_Painter = new FigurePainter(m_Painted = Figure.Model);
        }
        float time = Figure.ClipTime;
        bool layer = alpha < 1 || m_Paint.ColorFilter is not null;
        m_Painter!.SetPose(Figure.Clip, time);
        if (HasShadow) FigureShadow.Draw(canvas, FigureShadow.PlaceOf(m_Painter.ShadowBox(), OverGround), m_ShadowPaint);
        if (layer) canvas.SaveLayer(m_Painter.Bounds(Figure.Clip, time), m_Paint);
        m_Painter.Draw(canvas, Figure.Clip, time);
        if (layer) canvas.Restore();
    }

    /// <summary>Releases the native memory of the pixels; the <see cref="Figure"/> itself may still be in use elsewhere.</summary>
    protected override void OnDestroyed()
    {
        m_Painter?.Dispose();
        m_Painter = null;
        m_Painted = null;
        m_Open.Dispose();
        m_Still.Picture?.Dispose();
        m_Still = default;
        m_Paint.Dispose();
        m_ShadowPaint.Dispose();
    }
}
