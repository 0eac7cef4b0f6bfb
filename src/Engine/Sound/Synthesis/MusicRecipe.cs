namespace Tyrmoria.Engine.Synthesis;

/// <summary>Plays a score to samples. A piece that loops closes without a seam.</summary>
static class MusicRecipe
{
    const int Rate = StereoBuffer.Rate;
    /// <summary>As many notes wait in memory at once; a long pad of a crowd is large.</summary>
    const int NotesAtOnce = 16;

    public static StereoBuffer Render(string name, string text, string instruments, int workers = 1)
    {
        MusicScore score = new(name, text, instruments);
        MusicNotes notes = new(score);
        int frames = (int)((notes.Seconds + 4) * Rate);
        StereoBuffer mix = new(frames), room = new(frames);
        foreach (MusicScore.Part part in score.Parts)
        {
            StereoBuffer track = RenderPart(part, notes.Parts[part.Name], frames, workers);
            mix.Add(track, 0, 1);
            room.Add(track, 0, MusicScore.Number(part.Line, "wet", 1));
        }
        double[] roomSize = score.Song.Numbers("room", ".25,1.8", new Play(new Random(1)));
        if (roomSize.Length < 2) throw score.Song.Error("room needs an amount and seconds");
        mix.Add(Room.Answer(room, roomSize[1]), 0, roomSize[0]);
        return Master(score.Song, mix, notes.Seconds);
    }

    static StereoBuffer RenderPart(MusicScore.Part part, List<Note> notes, int frames, int workers)
    {
        StereoBuffer track = new(frames);
        double gain = MusicScore.Number(part.Line, "g", 0), gate = MusicScore.Number(part.Line, "gate", .96);
        (double At, StereoBuffer Sound)[] made = new (double, StereoBuffer)[NotesAtOnce];
        for (int from = 0; from < notes.Count; from += NotesAtOnce)
        {
            int count = Math.Min(NotesAtOnce, notes.Count - from);
            Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = workers }, i => made[i] = RenderNote(part, notes[from + i], from + i, gain, gate));
            // Added in order, so that the sum is the same to the last digit on every machine.
            for (int i = 0; i < count; i++) track.Add(made[i].Sound, (int)(Math.Max(0, made[i].At) * Rate), 1);
        }
        (double right, double left) = Math.SinCos((Math.Clamp(MusicScore.Number(part.Line, "pan", 0), -1, 1) + 1) * Math.PI / 4);
        track.Scale(left * 1.414, right * 1.414);
        return track;
    }

    static (double At, StereoBuffer Sound) RenderNote(MusicScore.Part part, Note note, int number, double gain, double gate)
    {
        Random dice = new(Seed.From(part.Name, number));
        StereoBuffer sound = new((int)(note.Length * Rate));
        Play play = new(dice, Pitch.ToHertz(note.Pitch), note.Length * gate, note.Velocity);
        foreach (RecipeLine voice in part.Voices) Voice.Add(voice, play, sound, 0, gain + (note.Velocity - .75) * 22 + note.Gain);
        // People are never exactly together.
        return (note.Start + (dice.NextDouble() - .5) * .008, sound);
    }

    static StereoBuffer Master(RecipeLine song, StereoBuffer mix, double seconds)
    {
        // Leaves room for the effects and cuts the rumble; both before the loop is closed, so that it closes exactly.
        double dip = Decibels.ToGain(-MusicScore.Number(song, "dip", 3));
        foreach (float[] side in (float[][])[mix.Left, mix.Right])
        {
            StateFilter bell = new(2100, .5), rumble = new(35, .7);
            for (int i = 0; i < side.Length; i++) side[i] = (float)bell.Bell(rumble.High(side[i]), dip);
        }
        double level = MusicScore.Number(song, "level", -20);
        if (MusicScore.Number(song, "loop", 1) == 0)
        {
            SoundRecipe.Master(mix, level, .4);
            return mix;
        }
        int length = (int)Math.Round(seconds * Rate);
        StereoBuffer loop = new(length);
        // The end rings on into the beginning.
        for (int i = 0; i < mix.Length; i++)
        {
            loop.Left[i % length] += mix.Left[i];
            loop.Right[i % length] += mix.Right[i];
        }
        loop.Scale(Decibels.ToGain(level - Loudness.OfWhole(loop)));
        loop.Apply(Decibels.SoftClip);
        return loop;
    }
}
