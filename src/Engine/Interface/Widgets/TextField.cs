using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A line that the player writes, with the system's text input.</summary>
public sealed partial class TextField : Widget, IPointerDownHandler, IPointerClickHandler, IDragHandler
{
    const float Rim = 18, CaretWidth = 2.5f, BlinkSeconds = 0.53f, BeforeCount = 10;

    /// <summary>The field shows the number of characters when only this many are left, or a tenth of the limit.</summary>
    const int NearlyFull = 3;

    static readonly SKPaint s_Paint = new() { IsAntialias = true };

    readonly Line m_Line;
    readonly Label m_Written, m_Placeholder, m_Count;
    readonly SceneObject m_Keyboard;
    int m_Caret, m_Anchor;
    bool m_HasLeftOut;
    float m_Scrolled, m_Blink;

    public TextField(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        m_Line = new Line(this);
        m_Placeholder = new Label("placeholder", m_Line) { Style = "placeholder" };
        m_Written = new Label("text", m_Line) { Style = "input", Markup = false, Shrink = 1 };
        m_Count = new Label("count", this) { Style = "note", Markup = false, Shrink = 1 };
        m_Count.SetActive(false);
        m_Keyboard = new SceneObject("keyboard", this);
        m_Keyboard.Add(new Keyboard(this));
        m_Keyboard.SetActive(false);
    }

    /// <summary>The field that the keyboard writes into, or null.</summary>
    public static TextField? Focused { get; private set; }

    /// <summary>Raised with the limit when the player's text was longer than that, and its end was left out.</summary>
    public static event Action<int>? TooLong;

    static long s_LeftIn = -1;

    /// <summary>Whether the keys of this frame belong to a text field, including the key that has ended the input.</summary>
    public static bool TakesKeys => Focused is not null || s_LeftIn == GameTime.FrameCount;

    /// <summary>Whether Esc only leaves the text field. If nothing is written there yet, Esc leads back at once.</summary>
    public static bool TakesBack => Focused is { Text.Length: > 0 } || s_LeftIn == GameTime.FrameCount;

    public string Text
    {
        get => m_Written.Text;
        set
        {
            m_Written.Text = Cut(value);
            m_Caret = m_Anchor = m_Written.Text.Length;
            m_HasLeftOut = value.Length > m_Caret;
            ShowWhatIsThere();
        }
    }

    /// <summary>Shown while nothing is written.</summary>
    [Term]
    public string Placeholder { get => m_Placeholder.Text; set => m_Placeholder.Text = value; }

    /// <summary>The most characters; 0 for any number.</summary>
    public int Limit { get; set; }

    /// <summary>Called for each character that is typed or pasted; false leaves it out.</summary>
    [NoAttribute] public Func<char, bool>? Accepts { get; set; }

    /// <summary>Changes typed or pasted text before it is inserted.</summary>
    [NoAttribute] public Func<string, string>? Rewrites { get; set; }

    public bool Interactable { get; set; } = true;

    /// <summary>Whether its frame is red.</summary>
    public bool IsWrong { get; set; }

    /// <summary>The player has changed the text.</summary>
    public Signal Changed => field ??= new Signal();

    /// <summary>The player has pressed Enter and left the field. To let the player go on writing, call <see cref="Focus"/>.</summary>
    public Signal Submitted => field ??= new Signal();

    public void Focus()
    {
        if (!Interactable || Focused == this) return;
        Focused?.Leave();
        Focused = this;
        m_Keyboard.SetActive(true);
        m_Blink = 0;
        SKRect box = WorldBox;
        SystemText.StartInput(new SKRect(box.Left * Interface.Scale, box.Top * Interface.Scale, box.Right * Interface.Scale, box.Bottom * Interface.Scale));
    }

    /// <summary>Selects the whole text, so that what is typed next replaces it.</summary>
    public void SelectAll() => (m_Anchor, m_Caret) = (0, Text.Length);

    public void Leave()
    {
        if (Focused != this) return;
        Focused = null;
        s_LeftIn = GameTime.FrameCount;
        m_Keyboard.SetActive(false);
        SystemText.StopInput();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        Focus();
        m_Caret = m_Anchor = IndexAt(pointer.Position);
    }

    /// <summary>A double click selects the word, further clicks select the line, as everywhere.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.ClickCount > 2) SelectAll();
        if (pointer.ClickCount != 2) return;
        while (m_Anchor > 0 && char.IsLetterOrDigit(Text[m_Anchor - 1])) m_Anchor--;
        while (m_Caret < Text.Length && char.IsLetterOrDigit(Text[m_Caret])) m_Caret++;
    }

    public void OnDrag(PointerEvent pointer) => m_Caret = IndexAt(pointer.Position);

    int IndexAt(Vector2 point) => Matrix3x2.Invert(m_Written.WorldMatrix, out Matrix3x2 back) ? m_Written.IndexAt(Vector2.Transform(point, back).X) : 0;

    void Press(Keystroke stroke)
    {
        bool isCommand = stroke.Modifiers.HasFlag(KeyModifiers.Command), isShift = stroke.Modifiers.HasFlag(KeyModifiers.Shift);
        m_Blink = 0;
        if (stroke.Text is { } typed) Insert(typed);
        else if (isCommand) Shortcut(stroke.Key);
        else Edit(stroke.Key, isShift);
    }

    void Edit(Key key, bool isSelecting)
    {
        switch (key)
        {
            case Key.Enter: Leave(); Submitted.Raise(); break;
            case Key.Escape:
                bool isEmpty = Text.Length == 0;
                Leave();
                if (isEmpty) s_LeftIn = -1;
                break;
            case Key.Backspace: Delete(-1); break;
            case Key.Delete: Delete(1); break;
            case Key.Left: MoveTo(Step(-1), isSelecting); break;
            case Key.Right: MoveTo(Step(1), isSelecting); break;
            case Key.Home: MoveTo(0, isSelecting); break;
            case Key.End: MoveTo(Text.Length, isSelecting); break;
        }
    }

    void Shortcut(Key key)
    {
        if (key == Key.A) SelectAll();
        if (key is Key.C or Key.X && m_Caret != m_Anchor) SystemText.Clipboard = Text[First..Last];
        if (key == Key.X) Replace("");
        if (key == Key.V) Insert(SystemText.Clipboard);
    }

    int First => Math.Min(m_Caret, m_Anchor);
    int Last => Math.Max(m_Caret, m_Anchor);

    void MoveTo(int caret, bool isSelecting)
    {
        m_Caret = caret;
        if (!isSelecting) m_Anchor = caret;
    }

    /// <summary>The place before or after the next thing that the player sees as one character.</summary>
    int Step(int direction)
    {
        if (direction > 0) return m_Caret >= Text.Length ? m_Caret : m_Caret + StringInfo.GetNextTextElementLength(Text, m_Caret);
        int at = 0;
        for (int next = 0; next < m_Caret; next += StringInfo.GetNextTextElementLength(Text, next)) at = next;
        return at;
    }

    void Delete(int direction)
    {
        if (m_Caret == m_Anchor) m_Caret = Step(direction);
        if (m_Caret != m_Anchor) Replace("");
    }

    void Insert(string typed)
    {
        typed = Rewrites?.Invoke(typed) ?? typed;
        string accepted = string.Concat(typed.Where(letter => !char.IsControl(letter) && Accepts?.Invoke(letter) != false));
        if (accepted.Length > 0) Replace(accepted);
    }

    void Replace(string with)
    {
        int room = Limit > 0 ? Math.Max(0, Limit - (Text.Length - (Last - First))) : int.MaxValue;
        m_HasLeftOut = with.Length > room;
        if (m_HasLeftOut)
        {
            with = CutAt(with, room);
            TooLong.RaiseSafely(Limit);
        }
        int first = First;
        string before = Text;
        m_Written.Text = string.Concat(before.AsSpan(0, first), with, before.AsSpan(Last));
        m_Caret = m_Anchor = first + with.Length;
        ShowWhatIsThere();
        if (Text != before) Changed.Raise();
    }

    string Cut(string text) => Limit > 0 && text.Length > Limit ? CutAt(text, Limit) : text;

    static string CutAt(string text, int most)
    {
        int end = 0;
        while (end < text.Length && end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= most) end = next;
        return text[..end];
    }

    void ShowWhatIsThere()
    {
        m_Placeholder.SetActive(Text.Length == 0);
        m_Count.SetActive(Limit > 0 && Text.Length > 0 && Text.Length >= Limit - Math.Max(NearlyFull, Limit / 10));
        m_Count.Text = $"{Text.Length}/{Limit}";
        m_Count.Tone = m_HasLeftOut ? "red" : null;
    }

    protected override Vector2 MeasureContents(float room) => new(200, 56);

    protected override void ArrangeContents()
    {
        float count = m_Count.ActiveSelf ? m_Count.Measure().X : 0, room = Size.X - 2 * Rim - (count > 0 ? count + BeforeCount : 0);
        m_Count.Arrange(Size.X - Rim - count, 0, count, Size.Y);
        m_Line.Arrange(Rim, 0, room, Size.Y);
        m_Placeholder.Arrange(0, 0, room, Size.Y);
        m_Written.Arrange(0, 0, MathF.Max(room, m_Written.Measure().X + CaretWidth), Size.Y);
    }

    /// <summary>The visible part of the text: a long text is scrolled behind it.</summary>
    sealed class Line(TextField field) : Widget("line", field)
    {
        protected override void ArrangeContents() { }
        internal override SKRect? Mask => new SKRect(-2, 0, Size.X + 2, Size.Y);
    }

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        bool isFocused = Focused == this;
        ArtLibrary.Shared.Kit.TextField(canvas, Area, isFocused, alpha, IsWrong || m_HasLeftOut);
        float caret = m_Written.PlaceOf(m_Caret), room = m_Line.Size.X;
        if (isFocused) m_Scrolled = Math.Clamp(m_Scrolled, caret - room + CaretWidth, caret);
        m_Scrolled = Math.Clamp(m_Scrolled, 0, MathF.Max(0, m_Written.Size.X - room));
        m_Written.Offset = new Vector2(-m_Scrolled, 0);
        if (!isFocused) return;
        float left = Rim - m_Scrolled;
        if (m_Caret != m_Anchor)
        {
            s_Paint.Color = Theme.Colour("selection").Fade(alpha);
            canvas.DrawRect(left + m_Written.PlaceOf(First), 12, m_Written.PlaceOf(Last) - m_Written.PlaceOf(First), Size.Y - 24, s_Paint);
        }
        s_Paint.Color = Theme.Colour("text").Fade(alpha);
        if (m_Blink % (2 * BlinkSeconds) < BlinkSeconds) canvas.DrawRect(left + caret, 14, CaretWidth, Size.Y - 28, s_Paint);
    }

    protected override void OnDestroyed()
    {
        Leave();
        base.OnDestroyed();
    }

    /// <summary>Active only while the player writes into the field.</summary>
    sealed partial class Keyboard(TextField field) : Behaviour
    {
        protected override void OnDisabled() => field.Leave();

        [Listens(typeof(Pointers), nameof(Pointers.PressBegan))]
        void OnPress(SceneObject? hit)
        {
            if (hit != field) field.Leave();
        }

        protected override void Update()
        {
            field.m_Blink += GameTime.UnscaledDeltaTime;
            foreach (Keystroke stroke in InputState.Keystrokes)
                if (Focused == field) field.Press(stroke);
        }
    }
}
