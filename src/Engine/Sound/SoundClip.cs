namespace Tyrmoria.Engine;

/// <summary>A sound ready to play: 16 bit, left and right by turns, 44,100 a second.</summary>
/// <param name="sections">Where the sections of a piece of music begin, in seconds.</param>
public sealed class SoundClip(string name, ReadOnlyMemory<short> samples, double[]? sections = null)
{
    public const int Rate = Synthesis.StereoBuffer.Rate;

    public string Name { get; } = name;
    public ReadOnlySpan<short> Samples => samples.Span;
    public IReadOnlyList<double> Sections { get; } = sections ?? [0];
    public float Seconds => samples.Length / 2f / Rate;
}
