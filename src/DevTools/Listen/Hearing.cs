using Tyrmoria.Engine;
using Tyrmoria.Engine.Synthesis;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Measures how loud, full and high the sound of each place was, and how often each sound was heard.</summary>
sealed class Hearing
{
    public readonly record struct Visit(string Place, int From, int To);

    /// <summary>Shorter visits are only on the way to another place.</summary>
    const double ShortestVisit = 3, LongestSilence = 0.5, Minute = 60;
    const double Silence = -60;

    /// <summary>In hertz. A small loudspeaker loses what is lower; much sound above the second one is shrill.</summary>
    const double Low = 200, High = 3000;
    const int Window = 4096, Loudest = 100;

    readonly Tape m_Tape;
    readonly List<Visit> m_Visits = [];
    readonly List<(SoundClip Clip, float Speed, double At)> m_Sounds = [];
    string m_Place = "";
    int m_Since;

    public Hearing(Tape tape)
    {
        m_Tape = tape;
        FrameLoop.Draw += OnFrame;
        Audio.Begun += OnBegun;
    }

    public StereoBuffer Sound => m_Tape.Sound;
    public IReadOnlyList<Visit> Visits => m_Visits;

    /// <summary>The loudness of each 5 ms.</summary>
    public double[] Power { get; private set; } = [];

    /// <summary>Speeds are rounded to a hundredth, because ears hear such a difference in pitch.</summary>
    void OnBegun(SoundClip clip, float speed) => m_Sounds.Add((clip, MathF.Round(speed, 2), (double)m_Tape.Length / StereoBuffer.Rate));

    /// <summary>Turns the sound on again, because a player who presses everything also turns it off.</summary>
    static void KeepOn()
    {
        if (!LocalGameState.IsMusicEnabled) LocalGameState.ToggleMusicEnabled();
        if (!LocalGameState.IsSoundsEnabled) LocalGameState.ToggleSoundsEnabled();
        if (Volumes.Music < Loudest) Volumes.Music = Loudest;
        if (Volumes.Sounds < Loudest) Volumes.Sounds = Loudest;
    }

    void OnFrame()
    {
        KeepOn();
        string place = Scenes.ActiveName;
        if (UIManager.Instance?.GetTopDialog() is { } dialog) place += $" {dialog.GetType().Name}";
        if (place != m_Place) Leave(place);
        m_Tape.Run(GameTime.UnscaledDeltaTime);
    }

    void Leave(string next)
    {
        if (m_Tape.Length > m_Since) m_Visits.Add(new(m_Place, m_Since, m_Tape.Length));
        (m_Place, m_Since) = (next, m_Tape.Length);
    }

    public void End()
    {
        FrameLoop.Draw -= OnFrame;
        Audio.Begun -= OnBegun;
        Leave("");
        Power = Loudness.Power(Sound);
    }

    public void Tell(TextWriter to)
    {
        to.WriteLine($"{"place",-34} {"seconds",8} {"LUFS",7} {"peak",6} {"<200",6} {">3k",6} {"right",6}");
        foreach (IGrouping<string, Visit> place in m_Visits.GroupBy(static visit => visit.Place)
            .OrderByDescending(Seconds).Where(static place => Seconds(place) > ShortestVisit))
        {
            double[] power = [.. place.SelectMany(visit => Power[(visit.From / Loudness.Hop)..(visit.To / Loudness.Hop)])];
            (double low, double high, double right) = Colour(place);
            to.WriteLine(
                $"{place.Key,-34} {Seconds(place),8:0} {Loudness.OfWhole(power),7:0.0} {place.Max(Peak),6:0.0} {low,6:0.0} {high,6:0.0} {right,6:0.0}");
        }
        TellWay(to);
        TellSilence(to);
        TellRepeats(to);
    }

    static double Seconds(IEnumerable<Visit> visits) => visits.Sum(static visit => (double)(visit.To - visit.From)) / StereoBuffer.Rate;

    double Peak(Visit visit)
    {
        float peak = 0;
        for (int i = visit.From; i < visit.To; i++) peak = Math.Max(peak, Math.Max(Math.Abs(Sound.Left[i]), Math.Abs(Sound.Right[i])));
        return 20 * Math.Log10(Math.Max(peak, 1e-6));
    }

    /// <summary>In decibels: the low and the high frequencies compared with all of them, and the right side compared with the left.</summary>
    (double Low, double High, double Right) Colour(IEnumerable<Visit> visits)
    {
        double all = 1e-12, low = 0, high = 0, left = 1e-12, right = 1e-12;
        foreach (Visit visit in visits)
            for (int from = visit.From; from + Window <= visit.To; from += Window)
            {
                double[] spectrum = Spectrum(from);
                for (int i = 1; i < spectrum.Length; i++)
                {
                    double hertz = (double)i * StereoBuffer.Rate / Window;
                    all += spectrum[i];
                    if (hertz < Low) low += spectrum[i];
                    else if (hertz > High) high += spectrum[i];
                }
                for (int i = from; i < from + Window; i++)
                {
                    left += Sound.Left[i] * Sound.Left[i];
                    right += Sound.Right[i] * Sound.Right[i];
                }
            }
        return (10 * Math.Log10(low / all + 1e-12), 10 * Math.Log10(high / all + 1e-12), 10 * Math.Log10(right / left));
    }

    /// <summary>Power of each step of frequency, both sides together.</summary>
    public double[] Spectrum(int from)
    {
        double[] re = new double[Window], im = new double[Window];
        for (int i = 0; i < Window && from + i < Sound.Length; i++)
        {
            double shape = 0.5 - 0.5 * Math.Cos(2 * Math.PI * i / Window);
            (re[i], im[i]) = (Sound.Left[from + i] * shape, Sound.Right[from + i] * shape);
        }
        Fourier.Transform(re, im, inverse: false);
        double[] power = new double[Window / 2];
        for (int i = 1; i < power.Length; i++) power[i] = (re[i] * re[i] + im[i] * im[i] + re[^i] * re[^i] + im[^i] * im[^i]) / 2;
        return power;
    }

    void TellWay(TextWriter to)
    {
        to.WriteLine("\nOne after another:");
        foreach (Visit visit in m_Visits.Where(static visit => Seconds([visit]) > ShortestVisit))
            to.WriteLine($"  {TimeOf(visit.From)} "
                + $"{Loudness.OfWhole(Power.AsSpan(visit.From / Loudness.Hop, (visit.To - visit.From) / Loudness.Hop)),7:0.0} LUFS  {visit.Place}");
    }

    static string TimeOf(int frame) => $"{TimeSpan.FromSeconds((double)frame / StereoBuffer.Rate):mm\\:ss}";

    void TellSilence(TextWriter to)
    {
        to.WriteLine("\nSilence:");
        for (int i = 0, since = 0; i <= Power.Length; i++)
        {
            if (i < Power.Length && Loudness.Decibel(Power[i] / Loudness.Hop) < Silence) continue;
            double seconds = (i - since) * (double)Loudness.Hop / StereoBuffer.Rate;
            if (seconds > LongestSilence)
            {
                int middle = (since + i) / 2 * Loudness.Hop;
                to.WriteLine($"  {TimeOf(since * Loudness.Hop)} {seconds,5:0.0} s  {m_Visits.Find(visit => visit.To > middle).Place}");
            }
            since = i + 1;
        }
    }

    void TellRepeats(TextWriter to)
    {
        to.WriteLine("\nMost often within a minute, and so often exactly alike:");
        foreach (var (name, most, alike, all) in m_Sounds.GroupBy(static sound => sound.Clip.Name)
            .Select(
                static sound => (sound.Key, Most: MostInAMinute(sound), sound.GroupBy(static one => (one.Clip, one.Speed)).Max(MostInAMinute), sound.Count()))
            .OrderByDescending(static sound => sound.Most).Take(20))
            to.WriteLine($"  {name,-20} {most,4} {alike,4}  {all,5} in all");
    }

    static int MostInAMinute(IEnumerable<(SoundClip Clip, float Speed, double At)> sounds)
    {
        double[] times = [.. sounds.Select(static sound => sound.At)];
        int most = 0;
        for (int first = 0, last = 0; last < times.Length; last++)
        {
            while (times[last] - times[first] > Minute) first++;
            most = Math.Max(most, last - first + 1);
        }
        return most;
    }
}
