using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>What all drawings of one layer have in common.</summary>
sealed record PlaceLook(SKColor Haze, float HazeAmount, float Alpha, float Outline, bool HasShadow, PlaceMove? Move)
{
    public static PlaceLook Of(ArtNode layer)
    {
        ArtNode? haze = layer["haze"];
        return new PlaceLook(
            haze?.Items[0].Colour ?? SKColors.White, haze?.Items[1].Number ?? 0,
            layer.Get("alpha", 1f), layer.Get("line", 5.2f), layer.Get("shadow", true),
            layer["move"] is { } move ? new PlaceMove(move) : null);
    }
}

/// <summary>
/// How the things of a layer move, each one a little later than its left neighbour: drift [x, y]
/// units a second, comes back at the other side; bob [x, y, seconds]; sway [degrees, seconds] around
/// the foot; flap [share of the height, seconds]; pulse [share of the alpha, seconds].
/// </summary>
sealed class PlaceMove(ArtNode file)
{
    const float Margin = 460;   // beyond the sides of every window, with room for a drifting part, so that nothing pops up at the edge

    readonly float[] m_Drift = file["drift"]?.Numbers(2) ?? [0, 0];
    readonly float[] m_Bob = file["bob"]?.Numbers(3) ?? [0, 0, 1];
    readonly float[] m_Sway = file["sway"]?.Numbers(2) ?? [0, 1];
    readonly float[] m_Flap = file["flap"]?.Numbers(2) ?? [0, 1];
    readonly float[] m_Pulse = file["pulse"]?.Numbers(2) ?? [0, 1];

    /// <summary>
    /// The given time, rounded down to the last visible change: a drifting thing
    /// moves by about a pixel at once, a tree by less than half of one.
    /// </summary>
    public float Calm(float time)
    {
        float picturesASecond = m_Flap[0] != 0 ? PictureClock.CalmPictures : m_Drift[0] != 0 ? PictureClock.CalmPictures / 2 : PictureClock.CalmPictures / 4;
        return MathF.Floor(time * picturesASecond) / picturesASecond;
    }

    public SKPoint Place(SKPoint at, float time, float width)
    {
        float wave = Wave(at.X, time, m_Bob[2]);
        float x = m_Drift[0] == 0 ? at.X : Wrap(at.X + m_Drift[0] * time, -Margin, width + Margin);
        return new SKPoint(x + m_Bob[0] * wave, at.Y + m_Bob[1] * wave);
    }

    public float Height(float y, float time, float top, float bottom) => m_Drift[1] == 0 ? y : Wrap(y + m_Drift[1] * time, top, bottom);

    public void Bend(SKCanvas canvas, float x, float time)
    {
        if (m_Sway[0] != 0) canvas.Skew(MathF.Tan(m_Sway[0] * Wave(x, time, m_Sway[1]) * MathF.PI / 180), 0);
        if (m_Flap[0] != 0) canvas.Scale(1, 1 - m_Flap[0] * (0.5f + 0.5f * Wave(x, time, m_Flap[1])));
    }

    public float Brightness(float x, float time) => 1 - m_Pulse[0] * (0.5f + 0.5f * Wave(x, time, m_Pulse[1]));

    static float Wave(float x, float time, float seconds) => MathF.Sin(2 * MathF.PI * (time / seconds + x / 700));

    static float Wrap(float value, float from, float to)
    {
        float range = to - from;
        return from + ((value - from) % range + range) % range;
    }
}

/// <summary>Random numbers that are the same each time a layer is drawn.</summary>
sealed class PlaceRandom(ArtNode layer, int more = 0)
{
    readonly Random m_Random = new((int)layer.Get("seed", 1f) + more);

    public float Next(float from, float to) => from + (to - from) * m_Random.NextSingle();

    /// <summary>Between the two numbers of a field.</summary>
    public float Next(string range)
    {
        float[] ends = layer.Need(range).Numbers(2);
        return Next(ends[0], ends[1]);
    }

    public bool Coin() => m_Random.Next(2) == 0;
}
