/*
 * Renders a recipe to a finished stereo sound. Render reads the lines, seeds the random numbers
 * and lets AddVoices sum the voices, which calls itself for each "like" line. Drive, room and
 * Master then work on the whole mix in that order: the reverb is not distorted, and loudness and
 * length are settled last. One generator is passed through all of it, so the same name, variant
 * and texts give the same sound, and an added or removed draw changes whatever is drawn after it.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>A sound as text (*.sound): one "mix" line and the voices.</summary>
static class SoundRecipe
{
    const int DeepestLike = 3;

    /// <param name="read">Returns the text of another recipe by its name, or null.</param>
    public static StereoBuffer Render(string name, Func<string, string?> read, int variant)
    {
        List<RecipeLine> lines = Read(name, read) ?? throw new SoundRecipeException(name, "there is no such recipe");
        if (lines.Count == 0 || lines[0].Word != "mix") throw new SoundRecipeException(name, "the first line must be 'mix'");
        RecipeLine mix = lines[0];
        mix.Allow("level room vary drive");
        Random dice = new(Seed.From(name, variant));
        Play neutral = new(dice);

        // Each variant is a little higher or lower as a whole, in semitones.
        double vary = mix.Number("vary", 0, neutral) * (variant % 3 - 1 + (dice.NextDouble() - .5) * .3);
        StereoBuffer sound = new(StereoBuffer.Rate / 4);
        // The -20 dB is a working level, as Master sets the final one. With vary=1, variant 2 is
        // raised by .85 to 1.15 semitones, a pitch factor near 1.06.
        AddVoices(name, lines, read, new Play(dice, Pitch: Math.Pow(2, vary / 12)), sound, 0, -20, 0);

        if (mix.Options.ContainsKey("drive"))
        {
            // Dividing by the peak makes the drive independent of how loud the mix is: the loudest
            // sample enters tanh at exactly the asked gain.
            double gain = Decibels.ToGain(mix.Number("drive", 0, neutral)) / sound.Peak();
            sound.Apply(x => Math.Tanh(x * gain) / gain);
        }
        if (mix.Options.ContainsKey("room"))
        {
            double[] room = mix.Numbers("room", "", neutral);
            if (room.Length < 2) throw mix.Error("room needs an amount and seconds");
            sound.Add(Room.Answer(sound, room[1]), 0, room[0]);
        }
        Master(sound, mix.Number("level", -18, neutral), .1);
        return sound;
    }

    static List<RecipeLine>? Read(string name, Func<string, string?> read) => read(name) is { } text ? RecipeLine.Read(name + ".sound", text) : null;

    static void AddVoices(string name, List<RecipeLine> lines, Func<string, string?> read, Play play, StereoBuffer sound, double at, double gain, int depth)
    {
        // Skips the mix line. For a recipe used through "like" this means that its level, room,
        // vary and drive have no effect.
        foreach (RecipeLine line in lines.Skip(1))
        {
            if (line.Word == "like")
            {
                // All voices of another sound: later, higher, longer, softer.
                line.Allow("at f t g");
                string other = line.Names.FirstOrDefault("");
                // The depth limit ends recipes that name each other in a circle: a "like" met at
                // depth 3 is an error.
                List<RecipeLine> voices = (depth < DeepestLike ? Read(other, read) : null) ?? throw line.Error($"cannot use '{other}'");
                // Factors multiply down the levels while gains in dB add up. The start is scaled
                // by the outer Time, not by this line's own t.
                Play shifted = play with { Pitch = play.Pitch * line.Number("f", 1, play), Time = play.Time * line.Number("t", 1, play) };
                AddVoices(other, voices, read, shifted, sound, at + line.Number("at", 0, play) * play.Time, gain + line.Number("g", 0, play), depth + 1);
            }
            else if (Voice.IsVoice(line))
            {
                Voice.Check(line);
                Voice.Add(line, play, sound, at, gain);
            }
            else throw line.Error($"'{line.Word}' is no voice. Voices: {string.Join(' ', VoiceSources.Names)} like");
        }
    }

    /// <summary>No rumble, the wanted loudness, no peak above -1.2 dB, no silence at the end, no step at the ends.</summary>
    public static void Master(StereoBuffer sound, double level, double window)
    {
        foreach (float[] side in (float[][])[sound.Left, sound.Right])
        {
            // Each side needs its own filter because the filter remembers past samples. This comes
            // before the loudness is measured, so that removed rumble does not count.
            StateFilter rumble = new(32, .7);
            for (int i = 0; i < side.Length; i++) side[i] = (float)rumble.High(side[i]);
        }
        sound.Scale(Decibels.ToGain(level - Loudness.OfLoudest(sound, window)));
        sound.Apply(Decibels.SoftClip);

        // About 58 dB below the peak. Both sides must be under it for a sample to be cut, and at
        // least one sample stays.
        double floor = sound.Peak() * .0012;
        int end = sound.Length;
        while (end > 1 && Math.Abs(sound.Left[end - 1]) < floor && Math.Abs(sound.Right[end - 1]) < floor) end--;
        sound.Resize(end);
        // The end fades over 20 ms (882 samples) or a third of a very short sound, the start over
        // 12 samples at most.
        Fade(sound, Math.Min(end / 3, StereoBuffer.Rate / 50), fromEnd: true);
        Fade(sound, Math.Min(12, end), fromEnd: false);
    }

    static void Fade(StereoBuffer sound, int length, bool fromEnd)
    {
        for (int i = 0; i < length; i++)
        {
            // The outermost sample gets 0 and the gain rises inwards. A length of 0 changes
            // nothing.
            float gain = (float)i / length;
            int at = fromEnd ? sound.Length - 1 - i : i;
            sound.Left[at] *= gain;
            sound.Right[at] *= gain;
        }
    }
}

/// <summary>Seeds for random numbers that are the same on every machine and in every run.</summary>
static class Seed
{
    public static int From(string text, int variant = 0)
    {
        // Relies on uint arithmetic wrapping round. string.GetHashCode would not do here, as it
        // differs from run to run.
        uint hash = 2166136261 + (uint)variant * 97;
        foreach (char c in text) hash = (hash ^ c) * 16777619;
        return (int)(hash & 0x7fffffff);
    }
}
