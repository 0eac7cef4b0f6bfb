using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class UnitBarsTests : GameTest
{
    readonly HealthBar m_Bar;

    public UnitBarsTests()
    {
        m_Bar = new HealthBar(SKRect.Create(72, 11), new Node("unit"));
        m_Bar.Setup(isPlayer: true, 100, 100);
    }

    (float Health, float Shield, float Trace) Shown => (Round(m_Bar.Fill), Round(m_Bar.ShieldFill), Round(m_Bar.BackFill));
    static float Round(float share) => MathF.Round(share, 2);

    [Fact]
    public void A_loss_is_seen_at_once_and_leaves_a_trace_that_follows()
    {
        m_Bar.UpdateValue(30, 0);
        Host.Run(2);
        Assert.Equal((0.3f, 0, 0.6f), Shown);
        // Healed while the trace still follows: it goes on to where the health is now.
        m_Bar.UpdateValue(50, 0);
        Host.Run(2);
        Assert.Equal((0.5f, 0, 0.5f), Shown);
        m_Bar.UpdateValue(90, 0);
        Assert.Equal((0.9f, 0, 0.9f), Shown);
    }

    [Fact]
    public void A_shield_lies_beyond_the_health_and_leaves_a_trace_too()
    {
        m_Bar.UpdateValue(50, 20);
        Host.Run(4);
        Assert.Equal((0.5f, 0.7f, 0.7f), Shown);
        m_Bar.UpdateValue(50, 0);
        Assert.Equal((0.5f, 0, 0.7f), Shown);
        Host.Run(1.5);
        Assert.Equal((0.5f, 0, 0.5f), Shown);
    }

    [Fact]
    public void Who_arrives_wounded_has_lost_nothing_here()
    {
        m_Bar.Setup(isPlayer: true, 30, 100);
        Assert.Equal((0.3f, 0, 0.3f), Shown);
    }

    [Fact]
    public void Nobody_waits_for_a_bar_that_is_not_shown_and_none_is_overfull()
    {
        m_Bar.Hide();
        m_Bar.UpdateValue(-5, 0);
        Assert.Equal((0, 0, 0), Shown);
        m_Bar.Show();
        m_Bar.UpdateValue(130, 40);
        Assert.Equal((1, 1, 1), Shown);
    }
}
