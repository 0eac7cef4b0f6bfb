using System.Security.Cryptography;
using System.Text;
using Tyrmoria.Engine.Synthesis;

namespace Tyrmoria.Engine;

/// <summary>Lists the sound recipes of the content folder and renders them to samples.</summary>
public static class SoundCatalogue
{
    /// <summary>Increase this number when the same recipe renders to other samples than before, so that stored sounds are rendered again.</summary>
    const int SynthesisVersion = 2;
    const int VariantsOfASound = 3;
    const string Opening = " opening";

    public static string[] Names => [.. ContentFolder.Files("sounds", "*.*").Where(IsRecipe)
        .Select(file => Path.GetFileNameWithoutExtension(file)!).Distinct().Order(StringComparer.Ordinal)];

    static bool IsRecipe(string file) => file.EndsWith(".sound", StringComparison.Ordinal) || file.EndsWith(".music", StringComparison.Ordinal);

    public static bool Exists(string name) => FileOf(name) is not null;

    /// <summary>Sounds have three variants, so that a fight doesn't sound monotonous; music and jingles have one.</summary>
    public static int Variants(string name) => FileOf(name)?.EndsWith(".sound", StringComparison.Ordinal) == true ? VariantsOfASound : 1;

    /// <summary>True for the long pieces that loop, false for jingles.</summary>
    public static bool IsMusic(string name) => FileOf(name)?.StartsWith("sounds/music/", StringComparison.Ordinal) == true;

    /// <summary>The first sections of a piece of music are a sound of their own, made in a fifth of the time.</summary>
    public static string OpeningOf(string piece) => piece + Opening;

    static bool IsOpening(string name) => name.EndsWith(Opening, StringComparison.Ordinal);
    public static bool IsWholePiece(string name) => IsMusic(name) && !IsOpening(name);
    public static string WholeOf(string name) => IsOpening(name) ? name[..^Opening.Length] : name;

    static string? FileOf(string name)
    {
        name = WholeOf(name);
        foreach (string file in (string[])[$"sounds/recipes/{name}.sound", $"sounds/recipes/{name}.music", $"sounds/music/{name}.music"])
            if (ContentFolder.Exists(file)) return file;
        return null;
    }

    static string? ReadSound(string name) => ContentFolder.ReadText($"sounds/recipes/{name}.sound");
    static string ReadBand() => ContentFolder.ReadText("sounds/music/band.inst") ?? throw new SoundRecipeException("band.inst", "the instruments are missing");

    /// <summary>Takes up to a few seconds for a piece of music. Never call it on the frame loop.</summary>
    public static SoundClip Render(string name, int variant, int workers = 1)
    {
        string file = FileOf(name) ?? throw new SoundRecipeException(name, "there is no such recipe");
        StereoBuffer sound = file.EndsWith(".music", StringComparison.Ordinal)
            ? MusicRecipe.Render(name, ContentFolder.ReadText(file)!, ReadBand(), workers, IsOpening(name))
            : SoundRecipe.Render(name, ReadSound, variant);
        return new SoundClip(name, sound.ToInterleaved(), Sections(name));
    }

    /// <summary>Seconds at which the sections of a piece of music begin; null for other sounds. Call it on another thread than the frame loop's.</summary>
    public static double[]? Sections(string name) =>
        IsMusic(name) ? new MusicNotes(new MusicScore(name, ContentFolder.ReadText(FileOf(name)!)!, ReadBand(), IsOpening(name))).Sections : null;

    /// <summary>Changes with every text that the sound is made from.</summary>
    public static string Fingerprint(string name)
    {
        StringBuilder all = new($"{SynthesisVersion}\n");
        string? file = FileOf(name);
        if (file is null) return "";
        if (file.EndsWith(".music", StringComparison.Ordinal)) all.Append(ContentFolder.ReadText(file)).Append(ReadBand());
        else AddWithLikes(name, all, []);
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(all.ToString())))[..16];
    }

    static void AddWithLikes(string name, StringBuilder all, HashSet<string> seen)
    {
        if (!seen.Add(name) || ReadSound(name) is not { } text) return;
        all.Append(text);
        foreach (string line in text.Split('\n'))
            if (line.StartsWith("like ", StringComparison.Ordinal)) AddWithLikes(line.Split(' ', StringSplitOptions.RemoveEmptyEntries)[1], all, seen);
    }
}
