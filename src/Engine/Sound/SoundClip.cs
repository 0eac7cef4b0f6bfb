namespace Tyrmoria.Engine;

/// <summary>A sound ready to play: 16 bit, left and right by turns, 44,100 a second.</summary>
public sealed class SoundClip(string name, ReadOnlyMemory<short> samples)
{
    public const int Rate = Synthesis.StereoBuffer.Rate;

    public string Name { get; } = name;
    public ReadOnlySpan<short> Samples => samples.Span;
    public float Seconds => samples.Length / 2f / Rate;
}
