using System.Numerics;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The small things that artworks carry.</summary>
public sealed class SceneryTests : IDisposable
{
    readonly Node m_World = new("world");

    public void Dispose() => FrameLoop.Reset();

    [Theory]
    [InlineData(16f / 9, 5), InlineData(4f / 3, 6.667f), InlineData(21f / 9, 5), InlineData(1, 8.889f)]
    public void Narrow_windows_see_more_above_and_below(float aspect, float size) => Assert.Equal(size, BattleEnvironment.SizeFor(aspect), 0.001f);

    [Fact]
    public void A_beam_and_its_sparks_stay_between_two_moving_ends()
    {
        Node from = new("from", m_World) { Position = new(100, 100) }, to = new("to", m_World) { Position = new(100, 300) };
        Line beam = new(2, "beam", m_World) { Position = new(10, 10) };
        beam.Add(new LaserTargetScript(beam, from, to));
        ParticleSystem sparks = new(new ParticleSettings { ShapeSize = new(7, 9) }, "sparks", m_World);
        sparks.Add(new ParticleEffectScaler(sparks) { From = from, To = to, Axis = new(0.5f, 0) });
        FrameLoop.Tick(0.02);
        Assert.Equal([new(90, 90), new(90, 290)], beam.Points);
        Assert.Equal((new Vector2(100, 200), 90, new Vector2(100, 9)), (sparks.WorldPosition, sparks.Rotation, sparks.ShapeSize));

        to.Position = from.Position;
        FrameLoop.Tick(0.02);
        Assert.Equal((from.Position, 90, new Vector2(0, 9)), (sparks.WorldPosition, sparks.Rotation, sparks.ShapeSize));
        to.DestroyNow();
        FrameLoop.Tick(0.02);
        Assert.Equal(new(90, 90), beam.Points[1]);
    }

    [Fact]
    public void Particles_that_nobody_sees_any_more_are_gone()
    {
        ParticleSystem burst = new(new ParticleSettings { Burst = 5, Duration = 0.1f, Lifetime = new(0.2f, 0.3f) }, "burst", m_World);
        burst.Add(new ParticleSystemAutoDestroy());
        FrameLoop.Tick(0.05);
        Assert.False(burst.IsDestroyed);
        for (int i = 0; i < 20; i++) FrameLoop.Tick(0.05);
        Assert.True(burst.IsDestroyed);
    }
}
