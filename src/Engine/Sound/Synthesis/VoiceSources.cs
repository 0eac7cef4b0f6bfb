/*
 * Makes the raw samples of a voice. Fill works out the pitch course and picks the generator by the
 * line's word: Noise, Pluck, Strike, or Wave for the rest. Each generator overwrites the whole
 * array, because callers use it again for the next copy. Envelope and filters come later, yet
 * Pluck and Strike take the decay themselves, as their overtones fade at their own pace. Random
 * numbers come from play.Dice, so the order of draws is part of the sound.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>What sounds before any filter: waves, noise, plucked strings and struck bodies.</summary>
static class VoiceSources
{
    const int Rate = StereoBuffer.Rate;

    /// <summary>
    /// Wave uses the positions of the first four to choose its formula and treats another word as
    /// fm. Keep those in place when adding a name.
    /// </summary>
    public static readonly string[] Names = ["sine", "tri", "saw", "pulse", "fm", "pluck", "noise", "body"];

    /// <summary>Ratio, gain and decay of the partials of struck things.</summary>
    public static readonly Dictionary<string, double[]> Bodies = new()
    {
        ["wood"] = [1, 1, 1, 2.57, .6, .6, 4.2, .4, .4, 6.1, .25, .3, 8.9, .15, .2],
        ["bar"] = [1, 1, 1, 3.98, .35, .4, 9.9, .15, .2],
        ["steel"] = [1, .7, 1, 1.58, .8, .9, 2.24, 1, .85, 2.92, .8, .7, 3.46, .8, .7, 4.18, .6, .5, 5.43, .6, .45, 6.79, .4, .35, 8.21, .3, .25],
        // No third of its own: fits major and minor.
        ["bell"] = [.5, .45, 1, 1, 1, .8, 1.004, .6, .8, 1.5, .3, .5, 2, .7, .5, 2.006, .4, .5, 2.67, .15, .35, 3.01, .35, .3, 4.1, .3, .2, 5.43, .2, .15],
        ["glass"] = [1, 1, 1, 1.003, .5, 1, 2.32, .35, .5, 4.25, .25, .3, 6.63, .25, .25, 9.38, .15, .2],
        ["coin"] = [1, 1, 1, 1.006, .7, 1, 1.52, .5, .7, 2.43, .6, .6, 3.21, .4, .4, 4.03, .3, .3],
        ["skin"] = [1, 1, 1, 1.59, .6, .6, 2.14, .4, .5, 2.3, .3, .4, 2.65, .25, .35, 2.92, .2, .3, 3.6, .15, .25],
        ["stone"] = [1, 1, 1, 1.41, .8, .8, 1.93, .7, .7, 2.6, .6, .5, 3.37, .5, .45, 4.9, .4, .3, 7.1, .3, .2],
    };

    /// <summary>Fills the samples. The waves of a crowd start at random phases, those of a single player start together.</summary>
    public static void Fill(RecipeLine line, in Play play, double[] samples, double decay, double seconds, bool crowd)
    {
        // The pitch factor is applied here, so the generators get final hertz. Pluck and Strike
        // read just the start of the course: a gliding f does not bend them.
        Course pitch = line.Course("f", play.Note > 0 ? "x1" : "440", play, seconds, play.Pitch);
        switch (line.Word)
        {
            // A grain of 200 means about 200 clicks a second: each sample has a chance of 200 /
            // 44100.
            case "noise": Noise(line.Number("grain", 0, play) / Rate, play.Dice, samples); break;
            case "pluck": Pluck(pitch.At(0), decay, line.Number("tone", .5, play), line.Number("pick", .2, play), play.Dice, samples); break;
            case "body": Strike(Bodies[line.Names[0]], pitch.At(0), decay, line.Number("hard", 6000, play), play.Dice, samples); break;
            default: Wave(line, play, pitch, samples, seconds, crowd); break;
        }
    }

    static void Noise(double grains, Random dice, double[] samples)
    {
        for (int i = 0; i < samples.Length; i++)
            samples[i] = grains <= 0 ? dice.NextDouble() * 2 - 1 : dice.NextDouble() < grains ? (dice.NextDouble() * 2 - 1) * 4 : 0;
    }

    static void Wave(RecipeLine line, in Play play, Course pitch, double[] samples, double seconds, bool crowd)
    {
        double[] vibrato = line.Numbers("vib", "0,0", play);
        double delay = vibrato.Length > 2 ? vibrato[2] : 0;
        // In a crowd each player sways from another point, so that their vibratos do not move as
        // one.
        double sway = crowd ? play.Dice.NextDouble() * 6.28 : 0;
        Course index = line.Course("i", "1", play, seconds);
        double ratio = line.Number("r", 1, play), width = line.Number("w", .5, play);
        double phase = crowd ? play.Dice.NextDouble() : 0, modulator = 0, step = 0, depth = 0;
        int wave = Array.IndexOf(Names, line.Word);
        for (int i = 0; i < samples.Length; i++)
        {
            // Pitch and depth are worked out every 16 samples to save time; the first round gives
            // both their starting values.
            if (i % 16 == 0)
            {
                double time = (double)i / Rate, hertz = pitch.At(time);
                // The depth is in cents and fades in over a quarter of a second after the delay:
                // vib=5,20,.5 begins at .5 s and has its full 20 cents at .75 s.
                if (vibrato[1] != 0)
                    hertz *= Math.Pow(2, vibrato[1] / 1200 * Math.Sin(sway + time * vibrato[0] * 6.2832) * Math.Clamp((time - delay) * 4, 0, 1));
                // The limit keeps the wave below half the sample rate, and stops the two rounded
                // ranges in RoundCorner from meeting.
                step = Math.Min(.45, hertz / Rate);
                depth = index.At(time);
            }
            // The triangle is shifted by a quarter so that it starts at 0, like the sine. The
            // pulse subtracts its mean, 2 * width - 1: a width of .25 would otherwise sit at -.5.
            samples[i] = wave switch
            {
                0 => Math.Sin(phase * 2 * Math.PI),
                1 => 1 - 4 * Math.Abs((phase + .25) % 1 - .5),
                2 => 1 - 2 * phase + RoundCorner(phase, step),
                3 => (phase < width ? 1 : -1) + RoundCorner(phase, step) - RoundCorner((phase + 1 - width) % 1, step) - (2 * width - 1),
                _ => Math.Sin(phase * 2 * Math.PI + depth * Math.Sin(modulator * 2 * Math.PI)),
            };
            // The step is at most .45, so taking off 1 once is enough. The modulator can pass
            // several turns in one step with a high ratio, hence the Floor.
            phase += step;
            if (phase >= 1) phase--;
            modulator += step * ratio;
            if (modulator >= 1) modulator -= Math.Floor(modulator);
        }
    }

    /// <summary>Rounds the corner at a step in a wave: otherwise its overtones beyond the audible range would come back as a whistle (aliasing).</summary>
    static double RoundCorner(double phase, double step)
    {
        // Just after the step this gives -1, rising to 0 one sample later; just before it, the
        // lower branch climbs from 0 to 1. Added to a jump from -1 to 1, both sides meet at 0.
        if (phase < step)
        {
            phase /= step;
            return phase + phase - phase * phase - 1;
        }
        if (phase <= 1 - step) return 0;
        phase = (phase - 1) / step;
        return phase * phase + phase + phase + 1;
    }

    /// <summary>A delay line of one period, filled with the string's bent shape and a little noise, read in a lossy circle.</summary>
    static void Pluck(double hertz, double decay, double tone, double pick, Random dice, double[] samples)
    {
        // The averaging in the loop delays by about damp samples, so this has to come off the
        // length or the string would be flat.
        double period = Rate / hertz, damp = Math.Clamp(.5 * (1 - tone) * Math.Pow(330 / hertz, .3), .02, .5);
        // An array holds whole samples only, and the all-pass makes up the rest. For 440 Hz and a
        // tone of .5 the period is 100.23 and damp .23, which gives a length of 99 and a rest of
        // about 1. The .1 keeps the rest from getting near 0, where the all-pass would ring.
        int length = (int)(period - damp - .1);
        // The loss is for one trip round the line and adds up to 60 dB over the decay time.
        double rest = period - damp - length, allPass = (1 - rest) / (1 + rest), loss = Math.Pow(10, -3 * period / (Rate * decay));
        double[] line = new double[length];
        double mean = 0, soft = 0;
        for (int i = 0; i < length; i++)
        {
            double x = (double)i / length;
            // Smoothed noise: a higher tone smooths it less and mixes in more of it below.
            soft += (.25 + .6 * tone) * (dice.NextDouble() * 2 - 1 - soft);
            line[i] = (x < pick ? x / pick : (1 - x) / (1 - pick)) + soft * .5 * tone;
            mean += line[i] / length;
        }
        // The loop lets a constant offset through with hardly any loss, so it is removed before
        // the start.
        for (int i = 0; i < length; i++) line[i] -= mean;

        double last = 0, before = 0, after = 0;
        for (int i = 0, at = 0; i < samples.Length; i++)
        {
            double x = line[at], filtered = loss * ((1 - damp) * x + damp * last);
            last = x;
            // The all-pass needs its own last output and last input, so before is replaced after
            // this line.
            after = allPass * (filtered - after) + before;
            before = filtered;
            line[at] = after;
            samples[i] = x;
            if (++at == length) at = 0;
        }
    }

    /// <summary>Sines that fade away. A soft mallet (low hardness, in Hz) excites fewer of the high ones.</summary>
    static void Strike(double[] partials, double hertz, double decay, double hardness, Random dice, double[] samples)
    {
        // The partials are added up below, so what an earlier copy left has to go.
        Array.Clear(samples);
        for (int partial = 0; partial < partials.Length; partial += 3)
        {
            // The first partial keeps the exact pitch; the others move by up to .4 %, so no two
            // strokes are quite alike. The draw comes before the test for 18 kHz, so a skipped
            // partial does not shift the random numbers of the next.
            double f = hertz * partials[partial] * (partial == 0 ? 1 : 1 + (dice.NextDouble() - .5) * .008);
            if (f > 18000) continue;
            double gain = partials[partial + 1] * Math.Exp(-f / hardness), w = 2 * Math.PI * f / Rate;
            // A partial falls by 60 dB in the decay time multiplied by its own factor.
            double fall = Math.Pow(10, -3 / (partials[partial + 2] * decay * Rate));
            // Each sample follows from the two before it, without a call to Sin. These starting
            // values make the first one gain * sin(w), and sample i gain * fall^i * sin((i + 1) *
            // w).
            double y1 = 0, y2 = -gain * Math.Sin(w) / (fall * fall), turn = 2 * fall * Math.Cos(w);
            for (int i = 0; i < samples.Length; i++)
            {
                double x = turn * y1 - fall * fall * y2;
                y2 = y1;
                y1 = x;
                samples[i] += x;
            }
        }
    }
}
