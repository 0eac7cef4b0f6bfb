using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>A mission on the campaign's path: a golden coin with its number, a lock, or a skull where a boss waits.</summary>
public sealed class MissionMark : Box
{
    const string Lock = "i_lock", Boss = "i_skull", Won = "i_check";

    readonly Label m_Number;
    readonly Icon m_Sign, m_Check;

    public MissionMark(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Flow = Flow.Stack;
        m_Sign = new Icon("sign", this) { At = Edges.Centre };
        m_Number = new Label("number", this) { Style = "heading", At = Edges.Centre };
        m_Check = new Icon("check", this) { Drawing = Won, At = Edges.Bottom | Edges.Right, Width = 36, Height = 36, Shift = new Vector2(8, 2) };
    }

    [NoAttribute] public MissionLook Look { get; private set; }

    public void Show(string number, MissionLook look, bool isBoss)
    {
        Look = look;
        m_Number.Text = look == MissionLook.Locked && !isBoss ? "" : number;
        m_Number.Style = isBoss ? "caption" : "heading";
        m_Number.Shift = new Vector2(0, isBoss ? 26 : 0);
        m_Sign.SetActive(isBoss || look == MissionLook.Locked);
        m_Sign.Drawing = isBoss ? Boss : Lock;
        m_Sign.Shift = new Vector2(0, isBoss ? -8 : 0);
        m_Check.SetActive(look == MissionLook.Done);
        Width = Height = look == MissionLook.Open ? 128 : isBoss ? 108 : 88;
        m_Sign.Width = m_Sign.Height = isBoss ? 50 : 40;
    }

    protected override void Paint(SKCanvas canvas, float alpha) => ArtLibrary.Shared.Kit.Mission(canvas, Area, Look, alpha);
}
