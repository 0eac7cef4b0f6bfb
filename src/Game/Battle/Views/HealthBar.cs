using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Health over a unit's head. Lost health leaves the bar at once, but a dark trace of it shrinks slowly.</summary>
sealed class HealthBar : Node
{
    /// <summary>Seconds in which the trace of a whole bar disappears.</summary>
    const float SecondsForAll = 5;

    /// <summary>The least share of the bar that a shield takes, so that it is visible at full health as well.</summary>
    const float LeastShield = 0.12f;

    /// <summary>A unit with less than this share of its health may fall with the next blow, so its bar attracts attention.</summary>
    const float Danger = 0.33f, DangerWidth = 3, DangerBeats = 2.2f, SignSize = 26, FallenSize = 36;
    const string DangerSign = "i_skull";

    /// <summary>The trace of lost health is so many steps darker than the health. A bright trace would look like health in a still picture.</summary>
    const float TraceDarker = 2.1f;

    static readonly SKColor s_Shield = new(0xbf, 0xe6, 0xff);
    static readonly SKPaint s_Call = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = DangerWidth };

    readonly SKRect m_Box;
    SKColor m_Colour, m_Trace;
    float m_HealthMaxValue = 1;

    public HealthBar(SKRect box, SceneObject parent) : base("health", parent)
    {
        m_Box = box;
        Add(new Follower(this));
    }

    /// <summary>What is shown, as shares of the whole bar.</summary>
    public float Fill { get; private set; }
    public float ShieldFill { get; private set; }
    public float BackFill { get; private set; }

    /// <summary>The bar of a unit in danger lies over all others and nearest to its owner.</summary>
    public bool IsInDanger => Fill is > 0 and < Danger && ShieldFill <= 0;

    /// <summary>Only the skull is left: an empty bar with its trace looks like a dim full one.</summary>
    public bool IsEmpty => Fill <= 0 && ShieldFill <= 0;

    float BackTarget => MathF.Max(Fill, ShieldFill);

    public void Setup(bool isPlayer, float currHp, float maxHp)
    {
        m_Colour = Theme.Colour(isPlayer ? "bar-health" : "bar-enemy");
        m_Trace = m_Colour.Step(-TraceDarker);
        m_HealthMaxValue = maxHp;
        Fill = Share(currHp);
        ShieldFill = 0;
        BackFill = Fill;
    }

    float Share(float health) => m_HealthMaxValue > 0 ? Math.Clamp(health / m_HealthMaxValue, 0, 1) : 0;

    public void UpdateValue(float health, float shield)
    {
        Fill = Share(health);
        ShieldFill = shield > 0 ? MathF.Min(1, Fill + shield / m_HealthMaxValue) : 0;
        if (!ActiveInTree || BackTarget >= BackFill) BackFill = BackTarget;
    }

    void Follow(float seconds)
    {
        if (BackFill > BackTarget) BackFill = MathF.Max(BackTarget, BackFill - seconds / SecondsForAll);
    }

    public void Show() => SetActive(true);

    public void Hide() => SetActive(false);

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        Kit kit = ArtLibrary.Shared.Kit;
        if (IsEmpty)
        {
            kit.Sign(canvas, SKRect.Create(m_Box.MidX - FallenSize / 2, m_Box.MidY - FallenSize / 2, FallenSize, FallenSize), DangerSign, alpha);
            return;
        }
        if (IsInDanger) Call(canvas, alpha);
        if (ShieldFill <= 0)
        {
            kit.Bar(canvas, m_Box, Fill, m_Colour, BackFill, 0, alpha, m_Trace);
            return;
        }
        kit.Bar(canvas, m_Box, ShieldFill, s_Shield, BackFill, 0, alpha, m_Trace);
        canvas.ClipRect(m_Box with { Right = m_Box.Left + m_Box.Width * MathF.Min(Fill, 1 - LeastShield) });
        kit.Bar(canvas, m_Box, 1, m_Colour, 0, 0, alpha);
    }

    void Call(SKCanvas canvas, float alpha)
    {
        float beat = 0.5f + 0.5f * MathF.Sin((float)(GameTime.Time * DangerBeats % 1) * MathF.Tau);
        s_Call.Color = Theme.Colour("lemon").Fade(alpha * (0.65f + 0.35f * beat));
        SKRect around = SKRect.Inflate(m_Box, DangerWidth / 2, DangerWidth / 2);
        canvas.DrawRoundRect(around, around.Height / 2, around.Height / 2, s_Call);
        ArtLibrary.Shared.Kit.Sign(canvas, SKRect.Create(m_Box.Left - SignSize * 0.7f, m_Box.MidY - SignSize / 2, SignSize, SignSize), DangerSign, alpha);
    }

    sealed class Follower(HealthBar bar) : Behaviour
    {
        protected override void Update() => bar.Follow(GameTime.DeltaTime);
    }
}
