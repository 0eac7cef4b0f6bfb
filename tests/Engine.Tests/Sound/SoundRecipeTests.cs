/*
 * Renders sounds from the catalogue and checks the samples that come out. IsMusic splits the
 * names: short sounds are rendered in each variant, while music is only parsed, apart from four
 * named pieces that are rendered whole. The last two tests compare renders by hash and hand broken
 * recipe text straight to SoundRecipe. The tests share no fields, so each one stands alone.
 */
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Tyrmoria.Core;
using Tyrmoria.Engine.Synthesis;

namespace Tyrmoria.Engine.Tests;

public class SoundRecipeTests
{
    /// <summary>
    /// Faults are gathered rather than asserted one by one, so a single run can list several bad
    /// sounds.
    /// </summary>
    [Fact, Slow]
    public void Every_short_sound_renders_clean()
    {
        string[] names = [.. SoundCatalogue.Names.Where(name => !SoundCatalogue.IsMusic(name))];
        // An empty list would let the loop below pass without testing anything.
        Assert.NotEmpty(names);
        List<string> faults = [];
        Parallel.ForEach(names, name =>
        {
            for (int variant = 0; variant < SoundCatalogue.Variants(name); variant++)
            {
                SoundClip clip = SoundCatalogue.Render(name, variant);
                // Widening to int comes first because Math.Abs overflows on the lowest 16-bit
                // value, -32768.
                int peak = clip.Samples.ToArray().Max(sample => Math.Abs((int)sample));
                // A clip that begins or ends far from zero would click, hence the limit of 70 at
                // both ends.
                bool clean = peak is > 300 and < 29500 && clip.Seconds is > .02f and < 12
                    && Math.Abs((int)clip.Samples[^1]) < 70 && Math.Abs((int)clip.Samples[0]) < 70;
                // The loop body runs on several threads and List is not made for that, so adding
                // needs the lock.
                if (!clean) lock (faults) faults.Add($"{name} {variant}: peak {peak}, {clip.Seconds:0.00} s, ends at {clip.Samples[^1]}");
            }
        });
        Assert.Empty(faults);
    }

    [Fact]
    public void Every_piece_of_music_can_be_read()
    {
        string[] names = [.. SoundCatalogue.Names.Where(SoundCatalogue.IsMusic)];
        Assert.NotEmpty(names);
        string band = ContentFolder.ReadText("sounds/music/band.inst")!;
        Assert.All(names, name => Assert.NotEmpty(new MusicScore(name, ContentFolder.ReadText($"sounds/music/{name}.music")!, band).Order));
    }

    /// <summary>Each visit begins with another section: one that is much softer would seem to be another volume.</summary>
    [Theory, Slow]
    [InlineData("battle")]
    [InlineData("castle")]
    [InlineData("castle_evening")]
    [InlineData("map")]
    public void A_piece_of_music_closes_its_loop_without_a_click_and_keeps_its_loudness(string name)
    {
        SoundClip clip = SoundCatalogue.Render(name, 0, Environment.ProcessorCount);
        Assert.InRange(clip.Seconds, 60, 120);
        int usual = 0;
        // Left and right samples alternate, so a step of two compares left with left. The largest
        // step near the start is the measure for the jump at the seam.
        for (int i = 2; i < 400; i += 2) usual = Math.Max(usual, Math.Abs(clip.Samples[i] - clip.Samples[i - 2]));
        // Samples[^2] is the last left sample, which is followed by Samples[0] when the piece
        // loops.
        Assert.InRange(Math.Abs(clip.Samples[0] - clip.Samples[^2]), 0, usual * 1.5 + 4);

        StereoBuffer sound = new(clip.Samples.Length / 2);
        for (int i = 0; i < sound.Length; i++) (sound.Left[i], sound.Right[i]) = (clip.Samples[2 * i] / 32768f, clip.Samples[2 * i + 1] / 32768f);
        double[] power = Loudness.Power(sound);
        // The end of the clip is added as a last border: sections at 0 and 30 s in a clip of 90 s
        // give the spans 0 to 30 and 30 to 90, here counted in hops.
        int[] borders = [.. clip.Sections.Append(clip.Seconds).Select(static second => (int)(second * StereoBuffer.Rate / Loudness.Hop))];
        double whole = Loudness.OfWhole(power);
        Assert.All(borders.Zip(borders.Skip(1)), section => Assert.InRange(Loudness.OfWhole(power.AsSpan(section.First..section.Second)) - whole, -3, 3));
    }

    [Fact]
    public void The_same_recipe_gives_the_same_samples_however_many_work_on_it()
    {
        static string Hash(SoundClip clip) => Convert.ToHexString(SHA256.HashData(MemoryMarshal.AsBytes(clip.Samples)));
        Assert.Equal(Hash(SoundCatalogue.Render("victory", 0, 1)), Hash(SoundCatalogue.Render("victory", 0, 8)));
        Assert.NotEqual(Hash(SoundCatalogue.Render("bow", 0)), Hash(SoundCatalogue.Render("bow", 1)));
    }

    [Theory]
    [InlineData("noise g=1", "x: the first line must be 'mix'")]
    [InlineData("mix level=-18\nsine q=7\nviolin f=440", "x.sound:3: 'violin' is no voice")]
    [InlineData("mix level=-18\n\nsine f=44o", "x.sound:3: '44o' is no number")]
    [InlineData("mix level=-18\nsine colour=red", "x.sound:2: 'sine' does not know 'colour'")]
    [InlineData("mix level=-18\nlike x", "x.sound:2: cannot use 'x'")]
    [InlineData("mix level=-18\nsine rep=3", "x.sound:2: a value has too few parts")]
    public void A_broken_recipe_names_its_line(string text, string expected)
    {
        // The lookup knows only "x", so "like x" makes the recipe refer to itself. StartsWith
        // leaves room for more text after the expected part.
        SoundRecipeException error = Assert.Throws<SoundRecipeException>(() => SoundRecipe.Render("x", name => name == "x" ? text : null, 0));
        Assert.StartsWith(expected, error.Message);
    }
}
