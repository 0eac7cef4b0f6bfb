using System.Globalization;

namespace Tyrmoria.Engine.Synthesis;

/// <summary>Renders a score to samples. A looping piece has no audible seam between its end and its beginning.</summary>
static class MusicRecipe
{
    /// <summary>A recording of a note, for all places where it is played like this.</summary>
    readonly record struct Take(double Pitch, double Length, double Velocity, int Number);

    const int Rate = StereoBuffer.Rate;

    /// <summary>How many takes are in memory at the same time: a long pad with many players is large.</summary>
    const int TakesAtOnce = 16;
    const int TakesOfANote = 3;

    /// <param name="isOpening">only its first sections, which are repeated until the rest is there</param>
    public static StereoBuffer Render(string name, string text, string instruments, int workers = 1, bool isOpening = false)
    {
        MusicScore score = new(name, text, instruments, isOpening);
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
        IGrouping<Take, Note>[] takes = [.. Takes(notes)];
        StereoBuffer[] made = new StereoBuffer[TakesAtOnce];
        for (int from = 0; from < takes.Length; from += TakesAtOnce)
        {
            int count = Math.Min(TakesAtOnce, takes.Length - from);
            Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = workers }, i => made[i] = Render(part, takes[from + i].Key));
            // Added in order, so that the sum is the same to the last digit on every machine.
            for (int i = 0; i < count; i++) Add(part, takes[from + i], made[i], track);
        }
        (double right, double left) = Math.SinCos((Math.Clamp(MusicScore.Number(part.Line, "pan", 0), -1, 1) + 1) * Math.PI / 4);
        track.Scale(left * 1.414, right * 1.414);
        return track;
    }

    /// <summary>
    /// Groups equal notes, so that each is rendered only once. Frequent notes have several
    /// takes that alternate, because no player strikes a note twice in the same way.
    /// </summary>
    static IEnumerable<IGrouping<Take, Note>> Takes(List<Note> notes)
    {
        Dictionary<Take, int> played = [];
        return notes.GroupBy(note =>
        {
            Take first = new(note.Pitch, Math.Round(note.Length, 3), Math.Round(note.Velocity, 1), 0);
            int times = played[first] = played.GetValueOrDefault(first) + 1;
            return first with { Number = times % TakesOfANote };
        });
    }

    static StereoBuffer Render(MusicScore.Part part, Take take)
    {
        StereoBuffer sound = new((int)(take.Length * Rate));
        Random dice = new(Seed.From(string.Create(CultureInfo.InvariantCulture, $"{part.Name} {take.Pitch} {take.Length} {take.Velocity}"), take.Number));
        Play play = new(dice, Pitch.ToHertz(take.Pitch), take.Length * MusicScore.Number(part.Line, "gate", .96), take.Velocity);
        foreach (RecipeLine voice in part.Voices) Voice.Add(voice, play, sound, 0, 0);
        return sound;
    }

    static void Add(MusicScore.Part part, IEnumerable<Note> notes, StereoBuffer sound, StereoBuffer track)
    {
        double gain = MusicScore.Number(part.Line, "g", 0);
        foreach (Note note in notes)
        {
            // People are never exactly together.
            double at = note.Start + (new Random(Seed.From(part.Name, (int)(note.Start * 1000))).NextDouble() - .5) * .008;
            track.Add(sound, (int)(Math.Max(0, at) * Rate), Decibels.ToGain(gain + (note.Velocity - .75) * 22 + note.Gain));
        }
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
