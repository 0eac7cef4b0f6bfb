using System.Runtime.InteropServices;
using Tyrmoria.Engine;
using Tyrmoria.Engine.Synthesis;

namespace Tyrmoria.DevTools;

/// <summary>A sound device that records what would be heard, in the time of the frames.</summary>
sealed class Tape(double minutes) : IAudioOutput
{
    readonly List<Line> m_Lines = [];
    double m_Owed;

    public StereoBuffer Sound { get; } = new((int)(minutes * 60 * StereoBuffer.Rate));
    public int Length { get; private set; }
    public bool IsPaused { get; set; }

    public IAudioLine OpenLine()
    {
        Line line = new();
        m_Lines.Add(line);
        return line;
    }

    public void Dispose() { }

    public void Run(double seconds)
    {
        m_Owed += seconds * StereoBuffer.Rate;
        int count = Math.Min((int)m_Owed, Sound.Length - Length);
        m_Owed -= (int)m_Owed;
        if (!IsPaused)
            foreach (Line line in m_Lines) line.AddTo(Sound, Length, count);
        Length += count;
    }

    public void Save(string wavFile)
    {
        const int Header = 36, FrameBytes = 4;
        using BinaryWriter file = new(File.Create(wavFile));
        file.Write("RIFF"u8);
        file.Write(Header + Length * FrameBytes);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)2);
        file.Write(StereoBuffer.Rate);
        file.Write(StereoBuffer.Rate * FrameBytes);
        file.Write((short)FrameBytes);
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(Length * FrameBytes);
        Sound.Resize(Length);
        file.Write(MemoryMarshal.AsBytes<short>(Sound.ToInterleaved()));
    }

    sealed class Line : IAudioLine
    {
        readonly List<short> m_Samples = [];
        double m_At;

        public float Gain { get; set; } = 1;
        public float Speed { get; set; } = 1;
        public float Waiting => (float)Math.Max(0, m_Samples.Count / 2 - m_At) / SoundClip.Rate;
        public void Put(ReadOnlySpan<short> samples) => m_Samples.AddRange(samples);
        public void Dispose() => Clear();

        public void Clear()
        {
            m_Samples.Clear();
            m_At = 0;
        }

        public void AddTo(StereoBuffer sound, int from, int count)
        {
            float gain = Gain / short.MaxValue;
            for (int i = from; i < from + count; i++, m_At += Speed)
            {
                int at = 2 * (int)m_At;
                if (at + 1 >= m_Samples.Count)
                {
                    Clear();
                    return;
                }
                int next = Math.Min(at + 2, m_Samples.Count - 2);
                float share = (float)(m_At - (int)m_At);
                sound.Left[i] += gain * float.Lerp(m_Samples[at], m_Samples[next], share);
                sound.Right[i] += gain * float.Lerp(m_Samples[at + 1], m_Samples[next + 1], share);
            }
            int played = (int)m_At;
            if (played < SoundClip.Rate) return;
            m_Samples.RemoveRange(0, 2 * Math.Min(played, m_Samples.Count / 2));
            m_At -= played;
        }
    }
}
