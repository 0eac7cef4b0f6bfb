using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>One language's texts: an array of objects with "key" and "value". Game, server and tools find and read them here.</summary>
public static class TextsFile
{
    public const string English = "texts/en.json";

    /// <summary>The files that ship with the game. Each is named after its language.</summary>
    public static string[] Shipped => ContentFolder.Files("texts", "*.json");

    public static string Of(string locale) => $"texts/{locale}.json";

    /// <param name="file">one of <see cref="Shipped"/>; a missing file gives no texts</param>
    public static Dictionary<string, string> Read(string file) => Parse(ContentFolder.ReadText(file), file);

    /// <summary>Why a shipped file can't be read and in which line, for example because of a missing comma. Null when it can be read.</summary>
    public static string? Fault(string file)
    {
        try { Helper.ParseJsonArray(ContentFolder.ReadText(file)!); }
        catch (JsonReadException mistake) { return Place(file, mistake); }
        return null;
    }

    static string Place(string file, JsonReadException mistake) =>
        mistake.InnerException is JsonException { LineNumber: { } line } reason ? $"{file}:{line + 1}: {reason.Message.Split(" LineNumber")[0]}"
            : $"{file}: {mistake.Message}";

    /// <summary>The downloaded texts of a language; empty when the file is missing or cannot be read.</summary>
    public static Dictionary<string, string> ReadLocal(GameLanguage language)
    {
        string file = Helper.GetLocalizationLocalFilePath(language);
        if (!File.Exists(file))
        {
            Log.Error($"Missing localization file for: {Localization.GetLocaleKey(language)}");
            return [];
        }
        try
        {
            Dictionary<string, string> texts = Parse(File.ReadAllText(file), file);
            if (texts.Count > 0) return texts;
            // The shipped texts are used until the next start, which finds the file missing and downloads it again.
            File.Delete(file);
            PlatformPlugins.TellPlayer("texts_damaged");
        }
        // Another program may lock the file for a moment. That must not keep the player out of the game.
        catch (Exception reason) when (reason is IOException or UnauthorizedAccessException) { Log.Error($"The texts in '{file}' are out of reach", reason); }
        return [];
    }

    /// <summary>
    /// A later entry with the same key wins; backslash and n stand for a line break. Servers send the files without their names, so a file in another format
    /// could only be recognised by its contents.
    /// </summary>
    public static Dictionary<string, string> Parse(string? text, string name)
    {
        Dictionary<string, string> texts = [];
        if (text is null) return texts;
        try
        {
            foreach (JsonObject entry in Helper.ParseJsonArray(text).OfType<JsonObject>())
                if (entry.Get<string>("key") is { } term) texts[term] = (entry.Get<string>("value") ?? "").Replace("\\n", "\n");
        }
        catch (JsonReadException mistake) { Log.Error($"Error parsing localization! data: {Place(name, mistake)}"); }
        return texts;
    }
}
