using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

/// <summary>What lives on a painted place.</summary>
public sealed class BackdropTests : IDisposable
{
    readonly ArtLibrary m_Art = new() { DrawsAtOnce = true };

    public void Dispose() => FrameLoop.Reset();

    [Fact]
    public void Fires_burn_and_flags_wave_wherever_they_are_painted()
    {
        SKRectI brazier = SKRectI.Create(340, 250, 80, 40), flag = SKRectI.Create(475, 100, 50, 70), gate = SKRectI.Create(600, 110, 80, 80);
        BackdropNode arena = new("arena", null, m_Art);
        byte[][] before = [Look(arena, brazier), Look(arena, flag), Look(arena, gate)];
        // Neither petals nor clouds have come far.
        arena.Advance(0.25f);
        Assert.NotEqual(before[0], Look(arena, brazier));
        Assert.NotEqual(before[1], Look(arena, flag));
        Assert.Equal(before[2], Look(arena, gate));
    }

    [Fact]
    public void A_ruin_becomes_a_house_from_the_ground_up()
    {
        BackdropNode castle = new("hub", null, m_Art) { Pan = new(1040, 0) };
        castle.SetStage("market", BuildingStage.Ruined);
        SKRectI roof = SKRectI.Create(600, 420, 80, 30), counter = SKRectI.Create(590, 590, 60, 30);
        (byte[] Roof, byte[] Counter) ruin = (Look(castle, roof), Look(castle, counter));
        castle.Build("market", BuildingStage.Finished, 0.5f);
        (byte[] Roof, byte[] Counter) half = (Look(castle, roof), Look(castle, counter));
        castle.SetStage("market", BuildingStage.Finished);
        Assert.Equal(ruin.Roof, half.Roof);
        Assert.NotEqual(ruin.Counter, half.Counter);
        Assert.Equal(half.Counter, Look(castle, counter));
        Assert.NotEqual(half.Roof, Look(castle, roof));
    }

    static byte[] Look(BackdropNode place, SKRectI part)
    {
        using SKBitmap picture = new(part.Width, part.Height);
        using SKCanvas canvas = new(picture);
        canvas.Translate(-part.Left, -part.Top);
        place.DrawTree(canvas);
        return picture.Bytes;
    }
}
