using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A widget that has a text of its own, which a class may want to change.</summary>
public interface ICaptioned
{
    Label Caption { get; }
}

/// <summary>
/// A text. If it is too long for its lines, it shrinks a little and then ends in "…". It
/// can also stand in the world: then its position and pivot have to be set by hand.
/// </summary>
public class Label(string name = "", SceneObject? parent = null) : Widget(name, parent), ICaptioned, ITextField
{
    const float LeastSize = 16;

    /// <summary>
    /// The least height of letters in a small window, in pixels; and the most units that
    /// they are enlarged to for that, because every layout has room for so many.
    /// </summary>
    const float LeastPixels = 12.5f, MostForLegibility = 20;

    readonly TypesetText m_Drawn = new();
    Typesetter? m_Set;
    TextRoom m_Room;
    bool m_IsDrawn;
    float[]? m_LetterAlpha;

    Label ICaptioned.Caption => this;

    [Term]
    public string Text { get; set => ChangeText(ref field, value ?? ""); } = "";

    /// <summary>Whether tags in the text are read; false for fields that show only what a player has written.</summary>
    public bool Markup { get; set => ChangeText(ref field, value); } = true;

    /// <summary>A text style of the theme.</summary>
    public string Style { get; set { Theme.TextStyle(value); ChangeText(ref field, value); } } = "body";

    /// <summary>A colour by its meaning, in place of the style's own.</summary>
    public string? Tone { get; set { if (value is not null) Theme.Colour(value); ChangeText(ref field, value); } }

    /// <summary>Height of the letters, if it isn't that of the style.</summary>
    [AttributeName("size")]
    public float? FontSize { get; set => ChangeText(ref field, value); }

    /// <summary>The most lines it may take.</summary>
    public int Lines { get; set => ChangeText(ref field, Math.Max(1, value)); } = 1;

    public Align TextAlign { get; set => ChangeText(ref field, value); } = Align.Start;

    /// <summary>Titles and buttons are written in capitals.</summary>
    public bool Capitals { get; set => ChangeText(ref field, value); }

    /// <summary>The least share of its size to which it shrinks.</summary>
    public float Shrink { get; set => ChangeText(ref field, value); } = 0.8f;

    /// <summary>How many characters are shown, for a text that is being typed.</summary>
    [NoAttribute]
    public int VisibleCharacters
    {
        get;
        set { if (field != value) { field = value; m_IsDrawn = false; } }
    } = int.MaxValue;

    protected internal override float GivesWay => Lines > 1 ? 0.7f : 0.5f;

    float FullSize => MathF.Max(FontSize ?? Theme.TextStyle(Style).Size, s_LeastFullSize);

    /// <summary>A small window shows less, not smaller letters.</summary>
    static float s_LeastFullSize;

    /// <param name="scale">pixels of the window for one unit</param>
    internal static void FitWindow(float scale)
    {
        float least = scale < 1 ? MathF.Min(MostForLegibility, MathF.Round(LeastPixels / scale)) : 0;
        if (least == s_LeastFullSize) return;
        s_LeastFullSize = least;
        foreach (SceneObject root in SceneObjects.Roots) WriteAnew(root);
    }

    /// <summary>How high its letters are drawn, after it has shrunk to its room, in its own units.</summary>
    public float DrawnSize { get { LayoutNow(); return Fit(Size.X).Size; } }

    Typesetter Set => m_Set ??= new Typesetter(Written());

    /// <summary>
    /// Changes every text before it is shown, except for those of players; texts that are
    /// already shown change too. This serves a test language with long words.
    /// </summary>
    public static Func<string, string>? Rewrite
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (SceneObject root in SceneObjects.Roots) WriteAnew(root);
        }
    }

    static void WriteAnew(SceneObject item)
    {
        if (item is Label label) label.SetAnew();
        foreach (SceneObject child in item.Children) WriteAnew(child);
    }

    RichText Written()
    {
        if (!Markup) return RichText.None(Capitals ? Engine.Capitals.Of(Text) : Text, Look());
        RichText written = RichText.Read(Rewrite?.Invoke(Text) ?? Text, Look());
        if (Capitals) written.Capitalise();
        return written;
    }

    TextLook Look()
    {
        TextStyle style = Theme.TextStyle(Style);
        TextLook look = Capitals && style.Look.Weight == FontWeight.Medium && !Engine.Capitals.AreThereIn(Text)
            ? style.Look with { Weight = FontWeight.Bold } : style.Look;
        return Tone is null ? look : look with { Colour = Theme.Tone(Tone, style), Bottom = null };
    }

    /// <summary>The text as it is laid out, without tags.</summary>
    public string Plain => Set.Plain;

    /// <summary>Whether the field is too small for its text; brings the layout up to date first.</summary>
    public bool IsCut { get { LayoutNow(); return Fit(Size.X).IsCut; } }

    /// <summary>How many characters found room, when it was cut.</summary>
    public int FittingCharacters { get { LayoutNow(); return Fit(Size.X).FittingCharacters; } }

    /// <summary>How many characters there are, whether they fit or not.</summary>
    public int CharacterCount => Set.Plain.Length;

    protected override Vector2 MeasureContents(float room)
    {
        if (Text.Length == 0) return new Vector2(0, MathF.Ceiling(FullSize * TypesetText.LineHeight));
        Typesetter set = Fit(room);
        float widest = 0;
        foreach (TextLine line in set.Lines) widest = MathF.Max(widest, line.Width);
        return new Vector2(MathF.Ceiling(widest * set.Size), MathF.Ceiling(set.Lines.Count * FullSize * TypesetText.LineHeight));
    }

    Typesetter Fit(float width)
    {
        TextRoom room = new(width, Lines, FullSize, MathF.Min(1, MathF.Max(Shrink, LeastSize / FullSize)), IsEven: TextAlign == Align.Centre);
        if (m_Room == room && m_Set is not null) return m_Set;
        m_IsDrawn = false;
        Set.Fit(m_Room = room);
        return Set;
    }

    private protected override int? PictureKey => m_LetterAlpha is null ? VisibleCharacters : null;

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (Text.Length == 0) return;
        Typesetter set = Fit(Size.X);
        if (!m_IsDrawn)
        {
            m_Drawn.Set(set, Size.X, TextAlign, VisibleCharacters, m_LetterAlpha is not null, FullSize);
            m_IsDrawn = true;
        }
        float top = (Size.Y - set.Lines.Count * set.Size * TypesetText.LineHeight) / 2;
        canvas.Translate(0, top);
        m_Drawn.Draw(canvas, alpha, m_LetterAlpha);
        canvas.Translate(0, -top);
    }

    /// <summary>Fades single characters; those never named stay as they are.</summary>
    public void SetCharacterAlpha(int index, float alpha)
    {
        if (m_LetterAlpha is null || m_LetterAlpha.Length != CharacterCount)
        {
            m_LetterAlpha = new float[CharacterCount];
            Array.Fill(m_LetterAlpha, 1);
            m_IsDrawn = false;
        }
        if (index >= 0 && index < m_LetterAlpha.Length) m_LetterAlpha[index] = alpha;
    }

    /// <summary>The link under a point of the interface, or null.</summary>
    public string? LinkAt(Vector2 point)
    {
        if (!Matrix3x2.Invert(WorldMatrix, out Matrix3x2 back)) return null;
        point = Vector2.Transform(point, back);
        Typesetter set = Fit(Size.X);
        float height = set.Size * TypesetText.LineHeight;
        int index = (int)MathF.Floor((point.Y - (Size.Y - set.Lines.Count * height) / 2) / height);
        if (index < 0 || index >= set.Lines.Count) return null;
        TextLine line = set.Lines[index];
        float x = TypesetText.Left(line, set.Size, Size.X, TextAlign);
        for (int i = line.First; i < line.End; i++)
        {
            TextCluster cluster = set.Clusters[i];
            float next = x + cluster.Advance * set.Size;
            if (point.X >= x && point.X < next) return cluster.Piece < 0 ? null : set.Pieces[cluster.Piece].Look.Link;
            x = next;
        }
        return null;
    }

    /// <summary>Distance of a character from the left edge, in a text of one line.</summary>
    internal float PlaceOf(int index)
    {
        Typesetter set = Fit(Size.X);
        float x = 0;
        foreach (TextCluster cluster in set.Clusters)
        {
            if (cluster.Start >= index) break;
            x += cluster.Advance * set.Size;
        }
        return x;
    }

    /// <summary>The gap between characters that is nearest to this distance, in a text of one line.</summary>
    internal int IndexAt(float x)
    {
        Typesetter set = Fit(Size.X);
        float at = 0;
        foreach (TextCluster cluster in set.Clusters)
        {
            float width = cluster.Advance * set.Size;
            if (x < at + width / 2) return cluster.Start;
            at += width;
        }
        return Text.Length;
    }

    void ChangeText<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        m_LetterAlpha = null;
        SetAnew();
    }

    void SetAnew()
    {
        m_Set = null;
        m_Room = default;
        m_IsDrawn = false;
        InvalidateLayout();
    }

    protected override void OnDestroyed()
    {
        m_Drawn.Dispose();
        base.OnDestroyed();
    }
}
