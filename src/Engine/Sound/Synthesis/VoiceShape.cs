/*
 * Shapes the samples of a voice in place. Apply runs the stages that the line asks for in a fixed
 * order, whatever their order in the recipe: drive, the filters, the form, the tremolo. Drive
 * comes first so that the filters can take away the overtones it adds. Filters are made anew in
 * each call, so nothing carries over between voices or channels.
 */
namespace Tyrmoria.Engine.Synthesis;

/// <summary>What a voice passes after its source: drive, filters, a hollow body, tremolo.</summary>
static class VoiceShape
{
    const int Rate = StereoBuffer.Rate;
    /// <summary>
    /// Also the order in which they run, one after the other.
    /// </summary>
    static readonly string[] s_Filters = ["hp", "lp", "bp"];

    /// <summary>Hollow bodies and mouths: centre, gain and q of parallel resonances.</summary>
    static readonly Dictionary<string, double[]> s_Forms = new()
    {
        ["lute"] = [115, 1, 5, 215, 1, 6, 420, .7, 6, 780, .4, 5, 1500, .2, 3],
        ["viol"] = [280, .9, 5, 460, 1, 6, 900, .6, 4, 1400, .4, 4, 2600, .5, 2],
        ["ah"] = [700, 1, 7, 1150, .6, 8, 2700, .25, 9, 3400, .12, 9],
        ["oh"] = [430, 1, 7, 820, .5, 8, 2600, .12, 9, 3300, .08, 9],
        ["oo"] = [320, 1, 6, 750, .25, 7, 2400, .05, 9],
    };

    public static void Apply(RecipeLine line, in Play play, double[] samples, double seconds)
    {
        if (line.Options.ContainsKey("drive")) Drive(samples, Decibels.ToGain(line.Number("drive", 0, play)));
        foreach (string kind in s_Filters)
            if (line.Options.ContainsKey(kind)) Filter(line, play, kind, samples, seconds);
        if (line.Options.TryGetValue("form", out string? form)) Resonate(line, play, form.Split(','), samples);
        if (line.Options.ContainsKey("trem"))
        {
            double[] tremolo = line.Numbers("trem", "", play);
            // Starts at full gain and dips to 1 minus the depth: trem=5,.4 swings between 1 and .6
            // five times a second.
            for (int i = 0; i < samples.Length; i++) samples[i] *= 1 - tremolo[1] * (.5 - .5 * Math.Cos(i * tremolo[0] * 6.2832 / Rate));
        }
    }

    static void Drive(double[] samples, double gain)
    {
        // Brings a sample of 1 back to 1, so that more drive changes the shape and not the peak.
        double norm = 1 / Math.Tanh(gain);
        for (int i = 0; i < samples.Length; i++) samples[i] = Math.Tanh(samples[i] * gain) * norm;
    }

    static void Filter(RecipeLine line, in Play play, string kind, double[] samples, double seconds)
    {
        // Hard notes are bright ones.
        double bright = kind == "lp" ? Math.Pow(2, 1.6 * (play.Velocity - 1)) : 1;
        double q = kind == "hp" ? .7 : line.Number("q", .7, play);
        // Without a note, the cut-off follows a shifted pitch by half the way: a pitch factor of 4
        // doubles it. With a note it stays put, and the recipe can tie it to the note with x
        // values. At a velocity of .5, a low-pass opens to about .57 of its cut-off.
        Course cut = line.Course(kind, "", play, seconds, play.Note > 0 ? 1 : Math.Sqrt(play.Pitch));
        StateFilter filter = default;
        for (int i = 0; i < samples.Length; i++)
        {
            // Moves the cut-off every 16 samples. The round at 0 is needed, as the filter has no
            // coefficients before it.
            if (i % 16 == 0) filter.Set(cut.At((double)i / Rate) * bright, q);
            samples[i] = kind switch { "hp" => filter.High(samples[i]), "lp" => filter.Low(samples[i]), _ => filter.Band(samples[i]) };
        }
    }

    static void Resonate(RecipeLine line, in Play play, string[] form, double[] samples)
    {
        if (!s_Forms.TryGetValue(form[0], out double[]? peaks)) throw line.Error("form is one of: " + string.Join(' ', s_Forms.Keys));
        double amount = form.Length > 1 ? line.Parse(form[1], play) : .8;
        StateFilter[] bank = new StateFilter[peaks.Length / 3];
        // The filters are structs, so they are set and run inside the array; a copy in a variable
        // would lose its state.
        for (int k = 0; k < bank.Length; k++) bank[k].Set(peaks[k * 3], peaks[k * 3 + 2]);
        for (int i = 0; i < samples.Length; i++)
        {
            double sum = 0;
            for (int k = 0; k < bank.Length; k++) sum += bank[k].Band(samples[i]) * peaks[k * 3 + 1];
            // An amount of 0 leaves the sound as it was, 1 leaves just the resonances. The default
            // of .8 keeps a fifth of it.
            samples[i] = samples[i] * (1 - amount) + sum * amount * 2;
        }
    }
}
