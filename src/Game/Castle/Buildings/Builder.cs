using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>A figure that comes to a ruin, hammers until the house is finished, and cheers.</summary>
static class Builder
{
    const string Who = "ansel", Hammers = "attack_melee", Glad = "glad";

    /// <summary>The number of blows during one repair.</summary>
    const int Blows = 4;

    /// <summary>When the hammer hits, and how long the house rises after that, both as a share of one swing.</summary>
    const float Hit = 0.45f, Rises = 0.3f;

    const float Near = 0.44f, Far = 0.33f, Aside = 112, Before = 16, ComeSeconds = 0.18f, StaySeconds = 1.2f;

    /// <param name="room">the layer of the painting in which the figure stands</param>
    public static void Come(Node room, Vector2 foot, bool isNear, float seconds)
    {
        FigureNode figure = new(ArtLibrary.Shared.NewFigure(Who), room)
        {
            Position = foot + new Vector2(Aside, Before), Scale = default, SortingOrder = (int)(foot.Y + Before)
        };
        figure.Figure.Mirrored = true;
        ClipEntry hammering = figure.Figure.Play(Hammers, loop: true);
        hammering.TimeScale = hammering.Length * Blows / seconds;
        new Sequence()
            .Append(figure.ScaleTo(isNear ? Near : Far, ComeSeconds).WithEase(Ease.OutBack))
            .AppendInterval(seconds - ComeSeconds)
            .AppendCallback(() => figure.Figure.Play(Glad, loop: true))
            .AppendInterval(StaySeconds)
            .Append(figure.ScaleTo(0, ComeSeconds).WithEase(Ease.InBack))
            .OwnedBy(figure).OnEnd(figure.Destroy);
    }

    /// <summary>How much of the house stands, from 0 to 1: more with each blow.</summary>
    /// <param name="done">the share of the repair time that has passed</param>
    public static float Built(float done)
    {
        float blow = MathF.Floor(done * Blows), swing = done * Blows - blow;
        return MathF.Min(1, (blow + Ease.OutCubic.At(Math.Clamp((swing - Hit) / Rises, 0, 1))) / Blows);
    }

    /// <summary>How strongly a blow shakes the house at this moment, from 0 to 1.</summary>
    public static float Shake(float done) => MathF.Max(0, 1 - MathF.Abs(done * Blows % 1 - Hit) / 0.2f);
}
