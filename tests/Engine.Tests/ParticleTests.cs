using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class ParticleTests : IDisposable
{
    static readonly ParticleSettings s_Fountain = new() { Rate = 100, Duration = 1, Loops = true, Lifetime = 0.5f, Most = 200 };

    readonly OffscreenHost m_Host = new(1280, 720);
    readonly Node m_World = new("world");

    public void Dispose()
    {
        FrameLoop.Reset();
        m_Host.Dispose();
    }

    [Fact]
    public void It_can_be_stopped_cleared_paused_and_played_again_with_all_below_it()
    {
        ParticleSystem system = new(s_Fountain, parent: m_World);
        ParticleSystem below = new(s_Fountain, parent: new Node("between", system));
        m_Host.Run(2);
        Assert.InRange(system.Particles.Length, 45, 55);

        system.Pause();
        Vector2 place = below.Particles[0].Position;
        m_Host.Run(1);
        Assert.Equal(place, below.Particles[0].Position);
        system.Play();
        m_Host.Run(0.1);
        Assert.NotEqual(place, below.Particles[0].Position);

        system.Stop();
        m_Host.Run(0.25);
        Assert.True(system.IsAlive);
        Assert.InRange(below.Particles.Length, 10, 35);
        m_Host.Run(0.5);
        Assert.False(system.IsAlive);

        system.Play();
        m_Host.Run(0.2);
        system.Stop(clear: true);
        Assert.Equal(0, system.Particles.Length + below.Particles.Length);

        system.Simulate(0.3f);
        Assert.False(system.IsAlive);
        system.Play();
        system.Simulate(0.3f);
        Assert.InRange(below.Particles.Length, 25, 35);
    }

    [Fact]
    public void A_single_burst_ends_by_itself_at_the_speed_of_its_simulation()
    {
        ParticleSettings burst = new() { Burst = 20, Duration = 0.1f, Lifetime = 1, StartDelay = 0.2f };
        ParticleSystem off = new(burst, parent: m_World) { WhenOver = AfterParticles.SwitchOff, SimulationSpeed = 2 };
        ParticleSystem gone = new(burst, parent: m_World) { WhenOver = AfterParticles.Destroy };
        m_Host.Run(0.15);
        Assert.Equal((20, 0), (off.Particles.Length, gone.Particles.Length));
        m_Host.Run(0.6);
        Assert.False(off.ActiveSelf);
        Assert.False(gone.IsDestroyed);
        m_Host.Run(0.7);
        Assert.True(gone.IsDestroyed);
        off.SetActive(true);
        m_Host.Run(0.15);
        Assert.Equal(20, off.Particles.Length);
    }

    [Fact]
    public void What_stays_behind_is_drawn_where_it_was_sent_out()
    {
        m_World.Add(new Camera { Position = new(640, -360) });
        ParticleSystem system = new(new() { Burst = 5, Speed = 0, Size = 40, Colours = [SKColors.Lime], StaysBehind = true }, parent: m_World)
        {
            Position = new(200, 200)
        };
        m_Host.Run(0.1);
        system.Position = new(900, 500);
        system.Rotation = 90;
        m_Host.Run(0.1);
        using SKBitmap picture = m_Host.Picture();
        Assert.True(picture.GetPixel(200, 200).Green > 200);
        Assert.Equal(SKColors.Black, picture.GetPixel(900, 500));
    }

    [Fact]
    public void Flying_particles_allocate_nothing()
    {
        for (int i = 0; i < 10; i++) _ = new ParticleSystem(s_Fountain, parent: m_World);
        m_Host.Run(2);
        long before = GC.GetAllocatedBytesForCurrentThread();
        m_Host.Run(1);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
