using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>One of several choices; a press shows them all.</summary>
public sealed class DropDown : Button
{
    const float OptionHeight = 44, Between = 4, Rim = 10, MostHeight = 320;

    readonly Canvas m_List;
    readonly Slate m_Frame;
    readonly ScrollView m_Scroll;
    readonly List<string> m_Options = [];
    int m_Value = -1;

    public DropDown(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Spread = Spread.Between;
        Text = "";
        _ = new Icon("arrow", this) { Drawing = "s_down", Side = 26 };
        m_List = new Canvas("options", this) { IsMasked = false, Above = 4, Hit = true, At = Edges.Top | Edges.Left };
        m_Frame = new Slate("frame", m_List) { Pad = Rim, Flow = Flow.Stack };
        m_Scroll = new ScrollView("scroll", m_Frame) { Gap = Between };
        m_List.SetActive(false);
        m_List.Click.Add(Close);
        m_List.Add(new Passing(Close));
        Click.Add(Open);
    }

    public IReadOnlyList<string> Options => m_Options;

    /// <summary>The player has chosen.</summary>
    public Signal Changed => field ??= new Signal();

    /// <summary>Index of the choice, -1 for none. Setting it doesn't raise <see cref="Changed"/>.</summary>
    [NoAttribute]
    public int Value
    {
        get => m_Value;
        set
        {
            m_Value = value >= 0 && value < m_Options.Count ? value : -1;
            Text = m_Value < 0 ? "" : m_Options[m_Value];
        }
    }

    public void SetOptions(params IEnumerable<string> options)
    {
        m_Options.Clear();
        m_Options.AddRange(options);
        Value = m_Value;
    }

    void Open()
    {
        m_Scroll.Content.DestroyChildren();
        for (int i = 0; i < m_Options.Count; i++)
        {
            int index = i;
            Chip option = new("option", m_Scroll.Content) { Text = m_Options[i], Height = OptionHeight, Selected = i == m_Value };
            option.Click.Add(() => Choose(index));
        }
        // The sheet covers the window, so that a press anywhere closes the list; the list itself hangs on the button.
        Vector2 origin = new(WorldBox.Left, WorldBox.Top);
        m_List.Shift = -origin;
        m_List.Width = Interface.Size.X;
        m_List.Height = Interface.Size.Y;
        float whole = m_Options.Count * (OptionHeight + Between) - Between + 2 * Rim, height = MathF.Min(MostHeight, whole);
        m_Scroll.Bar = height < whole;
        bool isBelow = origin.Y + Size.Y + height < Interface.Size.Y;
        m_Frame.At = Edges.Top | Edges.Left;
        m_Frame.Width = Size.X;
        m_Frame.Height = height;
        m_Frame.Shift = new Vector2(origin.X, isBelow ? origin.Y + Size.Y + Between : origin.Y - height - Between);
        m_List.SetActive(true);
    }

    void Choose(int index)
    {
        Close();
        if (index == m_Value) return;
        Value = index;
        Changed.Raise();
    }

    void Close() => m_List.SetActive(false);
}
