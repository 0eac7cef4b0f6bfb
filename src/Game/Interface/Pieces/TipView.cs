using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>The tooltip beside the widget under the mouse, for widgets that don't explain themselves: <c>tip="term"</c> in the layout.</summary>
sealed class TipView : Canvas
{
    const int OverScreens = 8900;
    const float Delay = 0.3f, Gap = 8, FromEdge = 12, Widest = 300;

    readonly Toast m_Plate;
    readonly Label m_Text;

    public TipView(Node parent) : base("tip", parent)
    {
        (SortingOrder, TakesInput) = (OverScreens, false);
        m_Plate = new Toast("plate", this) { At = Edges.Top | Edges.Left, MinWidth = 0, Pad = new Padding(6, 20, 6, 20) };
        m_Text = new Label("text", m_Plate) { Style = "light", Lines = 8, MaxWidth = Widest };
        m_Plate.SetActive(false);
        Add(new Asking(this));
    }

    static Widget? Find(SceneObject? under)
    {
        for (; under is not null; under = under.Parent)
            if (under is Widget { Tip.Length: > 0 } widget) return widget;
        return null;
    }

    /// <summary>Whether the same text is already written beside the widget. Then the tooltip would only cover what belongs to it.</summary>
    static bool IsWritten(Widget about)
    {
        SceneObject? around = about;
        for (int i = 0; i < 3 && around is not null; i++) around = around.Parent;
        return around is not null && Says(around, about.Tip!);

        static bool Says(SceneObject item, string text) =>
            item.ActiveSelf && (item is Label label && label.Text == text || item.Children.Any(child => Says(child, text)));
    }

    void Show(Widget? about)
    {
        if (about is not null && IsWritten(about)) about = null;
        m_Plate.SetActive(about is not null);
        if (about is null) return;
        m_Text.Text = about.Tip!;
        SKRect target = about.WorldBox;
        Vector2 size = m_Plate.Measure(), origin = WorldPosition;
        float x = Math.Clamp(target.MidX - size.X / 2, FromEdge, MathF.Max(FromEdge, Interface.Size.X - size.X - FromEdge));
        float y = target.Bottom + Gap + size.Y < Interface.Size.Y ? target.Bottom + Gap : target.Top - Gap - size.Y;
        m_Plate.Shift = new Vector2(x, y) - origin;
    }

    sealed class Asking(TipView view) : Behaviour
    {
        Widget? m_About;
        float m_Rested;

        /// <summary>
        /// The widget has appeared under a resting mouse. It gets no tooltip: the player hasn't pointed at it, and the tooltip would cover what is to be read
        /// there.
        /// </summary>
        bool m_IsUnasked;
        Vector2 m_Mouse;

        protected override void OnCreated() => m_Mouse = InputState.PointerPosition;

        protected override void LateUpdate()
        {
            Widget? now = Find(Pointers.UnderMouse);
            // No tooltip while a finger or button is down: the pressed widget has reacted already.
            bool isPressed = InputState.Touches.Length > 0;
            bool hasMoved = m_Mouse != InputState.PointerPosition;
            m_Mouse = InputState.PointerPosition;
            if (now != m_About || isPressed)
            {
                m_IsUnasked = !hasMoved && !isPressed;
                (m_About, m_Rested) = (now, isPressed ? Delay : 0);
                view.Show(null);
            }
            if (hasMoved) m_IsUnasked = false;
            if (m_About is null || m_IsUnasked || m_Rested >= Delay) return;
            m_Rested += GameTime.UnscaledDeltaTime;
            if (m_Rested >= Delay) view.Show(m_About);
        }
    }
}
