using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A handful of coins or crystals on their way to their counter.</summary>
static class FlyingCoins
{
    /// <summary>The time until the first one arrives.</summary>
    public const float Seconds = 0.45f;
    const int Most = 12;
    const float Side = 34, Between = 0.045f, Scatter = 46, Small = 0.7f;

    /// <param name="over">the sheet that they fly on, as large as the window</param>
    public static void Fly(Canvas over, string drawing, long amount, SKRect from, SKRect to)
    {
        int count = (int)Math.Min(Most, amount);
        for (int i = 0; i < count; i++)
        {
            // Each begins somewhere else, in a ring around the middle.
            float angle = i * MathF.Tau * 0.382f, far = Scatter * MathF.Sqrt((i + 0.5f) / count);
            Vector2 start = new(from.MidX - Side / 2 + far * MathF.Cos(angle), from.MidY - Side / 2 + far * MathF.Sin(angle));
            Vector2 end = new(to.Left, to.MidY - Side / 2), bend = new((start.X + end.X) / 2 + far, MathF.Max(start.Y, end.Y) + far);
            Icon coin = new("coin", over) { Drawing = drawing, Side = Side, At = Edges.Top | Edges.Left, Offset = start, Alpha = 0 };
            float way = 0;
            new Sequence()
                .AppendInterval(i * Between)
                .AppendCallback(() => coin.Alpha = 1)
                .Append(Tweens.To(Seconds, () => way, value => coin.Offset = At(way = value), 1).WithEase(Ease.InQuad))
                .Insert(i * Between, coin.ScaleTo(Small, Seconds))
                .InRealTime().OwnedBy(coin).OnEnd(coin.Destroy);

            Vector2 At(float t) => (1 - t) * (1 - t) * start + 2 * t * (1 - t) * bend + t * t * end;
        }
    }
}
