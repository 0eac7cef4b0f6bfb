using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A small dark box beside what was pressed, on the side with more room. The next press anywhere else closes it.
/// </summary>
public sealed partial class Popover : Canvas
{
    const float Usual = 340, ToTarget = 22, FromEdge = 16, PointerDown = 46;

    readonly Frame m_Frame;
    Widget? m_Target;

    public Popover(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        (Above, IsMasked) = (3, false);
        m_Frame = new Frame(this) { Width = Usual };
        Add(new PressGuard(this));
        Add(new Passing(Close));
        SetActive(false);
    }

    [AttributeName("width")]
    public float FrameWidth { set => m_Frame.Width = value; }

    /// <summary>Height at the window's lower end that the pop-over leaves free, for a button that is pressed again and again.</summary>
    public float FreeBelow { private get; set; } = FromEdge;

    public float Gap { get => m_Frame.Gap; set => m_Frame.Gap = value; }

    protected internal override Widget ParentOf(string tag) => m_Frame;

    /// <param name="beside">null for the middle of the window</param>
    public void Open(Widget? beside)
    {
        m_Target = beside;
        SetActive(true);
        InvalidateLayout();
    }

    public void Close() => SetActive(false);

    protected override void ArrangeContents()
    {
        Vector2 size = m_Frame.Measure();
        SKRect target = m_Target?.WorldBox ?? SKRect.Create(Interface.Size.X / 2, Interface.Size.Y / 2, 0, 0);
        bool isRight = Interface.Size.X - target.Right > target.Left;
        float x = Math.Clamp(isRight ? target.Right + ToTarget : target.Left - ToTarget - size.X,
            FromEdge, MathF.Max(FromEdge, Interface.Size.X - size.X - FromEdge));
        float y = Math.Clamp(target.MidY - PointerDown, FromEdge, MathF.Max(FromEdge, Interface.Size.Y - size.Y - FreeBelow));
        bool canPoint = y + PointerDown > target.Top && y + PointerDown < target.Bottom && (x >= target.Right || x + size.X <= target.Left);
        m_Frame.PointerSide = !canPoint ? 0 : isRight ? -1 : 1;
        Vector2 origin = WorldPosition;
        m_Frame.Arrange(x - origin.X, y - origin.Y, size.X, size.Y);
    }

    sealed class Frame : Box
    {
        public Frame(SceneObject parent) : base("frame", parent) => (Gap, Pad, Hit) = (6, 20, true);

        public int PointerSide { get; set; }

        protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Popover(canvas, Area, PointerSide, alpha);
    }

    sealed partial class PressGuard(Popover popover) : Behaviour
    {
        [Listens(typeof(Pointers), nameof(Pointers.PressBegan))]
        void OnPress(SceneObject? hit)
        {
            for (SceneObject? at = hit; at is not null; at = at.Parent)
                if (at == popover) return;
            popover.Close();
        }
    }
}
