using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>A turning icon. It appears only after a moment, because most replies are quicker.</summary>
public sealed class LoadingIndicator : Canvas
{
    const float Delay = 0.4f, TurnsPerSecond = 0.5f;

    public LoadingIndicator(Node parent) : base("loading indicator", parent)
    {
        Icon sign = new("sign", this) { Drawing = "s_star", Side = 72, At = Edges.Centre };
        Add(new Turning(sign));
        SetActive(false);
    }

    sealed class Turning(Icon sign) : Behaviour
    {
        float m_Shown;

        protected override void OnEnabled() => m_Shown = 0;

        protected override void Update()
        {
            m_Shown += GameTime.UnscaledDeltaTime;
            sign.Alpha = Math.Clamp((m_Shown - Delay) / 0.2f, 0, 1);
            sign.Rotation = m_Shown * TurnsPerSecond * 360 % 360;
            sign.Scale = new Vector2(1 + 0.06f * MathF.Sin(m_Shown * 6));
        }
    }
}
