/*
 * Plays a voice line into a mix. Add goes through AddRepeats, which renders the voice anew for
 * each repeat, measures it and adds it at the wanted loudness. Render takes the length from the
 * envelope, lets VoiceSources fill the samples, and has Finish apply the envelope and then
 * VoiceShape; RenderCrowd does the same for several detuned copies. Check has to run before Add,
 * because the sources look up the body by name without testing it.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>Plays one voice line of a recipe, with its repeats, at the loudness that the line asks for.</summary>
static class Voice
{
    const int Rate = StereoBuffer.Rate;
    const string Keys = "at f env len g pan lp hp bp q drive uni vib trem rep seq w r i tone pick grain hard form";

    public static bool IsVoice(RecipeLine line) => VoiceSources.Names.Contains(line.Word);

    public static void Check(RecipeLine line)
    {
        line.Allow(Keys);
        if (line.Word == "body")
        {
            if (line.Names.Count != 1 || !VoiceSources.Bodies.ContainsKey(line.Names[0]))
                throw line.Error("body needs one of: " + string.Join(' ', VoiceSources.Bodies.Keys));
        }
        else if (line.Names.Count != 0) throw line.Error($"'{line.Names[0]}' is not key=value");
    }

    /// <summary>Adds the voice to the mix. The gain is in dB, on top of the line's own.</summary>
    public static void Add(RecipeLine line, in Play play, StereoBuffer mix, double at, double gain)
    {
        // Options such as rep or trem are indexed without checking their length. A line with rep=3
        // and no gap fails that way, and becomes an error that names the line.
        try { AddRepeats(line, play, mix, at, gain); }
        catch (IndexOutOfRangeException) { throw line.Error("a value has too few parts"); }
    }

    static void AddRepeats(RecipeLine line, Play play, StereoBuffer mix, double at, double gain)
    {
        (double[] semitones, string gap, double fall) = Repeats(line, play);
        double time = at + line.Number("at", 0, play) * play.Time;
        for (int n = 0; n < semitones.Length; n++)
        {
            // Rendered inside the loop, so noise and random ranges differ from one repeat to the
            // next.
            StereoBuffer one = Render(line, play with { Pitch = play.Pitch * Math.Pow(2, semitones[n] / 12) });
            double wanted = line.Number("g", 0, play);
            // Subtracting the measured loudness puts the voice at the wanted level however loud
            // its source was. A voice at -12 dB with gain -20, g=-6 and no fall gets -14 dB, which
            // brings it to -26.
            mix.Add(one, (int)(time * Rate), Decibels.ToGain(gain + wanted + fall * n - Loudness.OfLoudest(one)));
            // The gap is kept as text and parsed each time, so that a range like .1~.2 gives
            // uneven gaps.
            time += line.Parse(gap, play) * play.Time;
        }
    }

    /// <summary>rep=count,gap[,dB each[,semitones each]] or seq=0,4,7/gap.</summary>
    static (double[] Semitones, string Gap, double Fall) Repeats(RecipeLine line, Play play)
    {
        // If both are given, seq wins over rep. seq=0,4,7/.2 plays three notes .2 s apart, without
        // a fall.
        if (line.Options.TryGetValue("seq", out string? sequence))
        {
            string[] parts = sequence.Split('/');
            return ([.. parts[0].Split(',').Select(text => line.Parse(text, play))], parts[1], 0);
        }
        if (!line.Options.TryGetValue("rep", out string? repeat)) return ([0], "0", 0);
        string[] values = repeat.Split(',');
        double fall = values.Length > 2 ? line.Parse(values[2], play) : 0;
        double climb = values.Length > 3 ? line.Parse(values[3], play) : 0;
        // rep=3,.1,-4,2 gives offsets of 0, 2 and 4 semitones, each repeat 4 dB softer than the
        // one before.
        return ([.. Enumerable.Range(0, (int)line.Parse(values[0], play)).Select(n => n * climb)], values[1], fall);
    }

    static StereoBuffer Render(RecipeLine line, in Play play)
    {
        Envelope envelope = new(line, play);
        // The extra sample keeps the buffer from being empty when the envelope is very short.
        int length = (int)(envelope.Seconds * Rate) + 1;
        double[] crowd = line.Numbers("uni", "1", play);
        int copies = (int)crowd[0];
        StereoBuffer result = new(length);
        if (copies == 1)
        {
            double[] samples = new double[length];
            VoiceSources.Fill(line, play, samples, envelope.Decay, envelope.Seconds, false);
            Finish(line, play, envelope, samples, result.Left);
            // A single player is the same on both sides, so it is shaped once and copied.
            result.Left.CopyTo(result.Right, 0);
        }
        else RenderCrowd(line, play, envelope, copies, crowd, result);
        if (line.Options.ContainsKey("pan")) Pan(result, line.Course("pan", "0", play, envelope.Seconds));
        return result;
    }

    /// <summary>uni=count,cents,width: many players, a little apart in pitch and place.</summary>
    static void RenderCrowd(RecipeLine line, in Play play, Envelope envelope, int copies, double[] crowd, StereoBuffer result)
    {
        double cents = crowd.Length > 1 ? crowd[1] : 0, width = crowd.Length > 2 ? crowd[2] : .6;
        double[] left = new double[result.Length], right = new double[result.Length], one = new double[result.Length];
        for (int copy = 0; copy < copies; copy++)
        {
            // Spreads the copies evenly from -1 to 1: three stand at -1, 0 and 1. A single copy
            // would divide by zero here, which is why Render handles it by itself.
            double place = 2.0 * copy / (copies - 1) - 1;
            // Uneven steps: with even ones the voices would beat as regularly as a clock.
            double off = place + (play.Dice.NextDouble() - .5) / copies;
            // The cents are the way from the middle to the edge, not the whole spread. The array
            // is used again for each copy, so a source must overwrite it and not add to it.
            VoiceSources.Fill(line, play with { Pitch = play.Pitch * Math.Pow(2, off * cents / 1200) }, one, envelope.Decay, envelope.Seconds, true);
            (double toRight, double toLeft) = Math.SinCos((place * width + 1) * Math.PI / 4);
            for (int i = 0; i < one.Length; i++)
            {
                left[i] += one[i] * toLeft;
                right[i] += one[i] * toRight;
            }
        }
        // Shaped after the sum, so drive acts on the whole crowd and not on each player.
        Finish(line, play, envelope, left, result.Left);
        Finish(line, play, envelope, right, result.Right);
    }

    static void Finish(RecipeLine line, in Play play, Envelope envelope, double[] samples, float[] result)
    {
        double level = envelope.At(0), step = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            // The envelope is read every 8 samples, with a straight line between. Each step starts
            // from the level reached so far, so rounding errors do not pile up.
            if (i % 8 == 0) step = (envelope.At((i + 8.0) / Rate) - level) / 8;
            samples[i] *= level;
            level += step;
        }
        // Comes after the envelope, so drive bites less as the voice fades.
        VoiceShape.Apply(line, play, samples, envelope.Seconds);
        // Never ends on a step, which would click.
        for (int i = 0; i < samples.Length; i++) result[i] = (float)(samples[i] * Math.Min(1, (samples.Length - 1 - i) / 60.0));
    }

    static void Pan(StereoBuffer sound, Course pan)
    {
        double left = 0, right = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            // Sine and cosine keep the power constant: -1 is left alone, 0 gives both sides .707.
            // The first round sets the gains before they are used.
            if (i % 64 == 0) (right, left) = Math.SinCos((Math.Clamp(pan.At((double)i / Rate), -1, 1) + 1) * Math.PI / 4);
            sound.Left[i] = (float)(sound.Left[i] * left);
            sound.Right[i] = (float)(sound.Right[i] * right);
        }
    }
}
