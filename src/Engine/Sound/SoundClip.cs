namespace Tyrmoria.Engine;

/// <summary>A sound ready to play: 16 bit, left and right by turns, 44,100 a second.</summary>
public sealed class SoundClip(string name, short[] samples)
{
    public const int Rate = Synthesis.StereoBuffer.Rate;

    public string Name { get; } = name;
    public short[] Samples { get; } = samples;
    public float Seconds => Samples.Length / 2f / Rate;
}
