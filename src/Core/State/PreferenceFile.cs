using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>
/// Whole numbers, fractions and texts by key, in a file that only the player can read: login identities are among them.
/// One entry a line, so that a damaged file gives back all that is still whole; the rest comes from a copy.
/// </summary>
public sealed class PreferenceFile
{
    static readonly JsonSerializerOptions s_Lines = new() { WriteIndented = true };

    readonly string m_Path;
    readonly JsonObject m_Values;
    readonly Lock m_Writing = new();
    long m_Changes;
    long m_Written;
    bool m_IsOutOfReach;

    public PreferenceFile(string path)
    {
        m_Path = path;
        m_Values = Read();
        if (!WasDamaged) return;
        m_Changes++;
        Save();
    }

    /// <summary>Something of the file is missing in this run; the player should hear of it.</summary>
    public bool WasDamaged { get; private set; }

    public string? GetString(string key, string? fallback) =>
        m_Values[key] is JsonValue value && value.TryGetValue(out string? text) ? text : fallback;
    public int GetInt(string key, int fallback) =>
        m_Values[key] is JsonValue value && value.TryGetValue(out int number) ? number : fallback;
    public float GetFloat(string key, float fallback) =>
        m_Values[key] is JsonValue value && value.TryGetValue(out float number) ? number : fallback;
    public bool Has(string key) => m_Values.ContainsKey(key);

    public void Set(string key, JsonValue? value)
    {
        m_Values[key] = value;
        Changed();
    }

    public void Delete(string key)
    {
        if (m_Values.Remove(key)) Changed();
    }

    /// <summary>Everything set so far is on the disk when this returns.</summary>
    public void Save()
    {
        string text = m_Values.ToJsonString(s_Lines);
        Write(text, m_Changes);
        KeepCopy(text);
    }

    /// <summary>Saves by itself: late in the frame of a change, and without making the frame wait for the disk.</summary>
    void Changed()
    {
        m_Changes++;
        FrameLoop.OncePerFrame(SaveAside);
    }

    void SaveAside()
    {
        (string text, long changes) = (m_Values.ToJsonString(s_Lines), m_Changes);
        Task.Run(() => Write(text, changes));
    }

    void Write(string text, long changes)
    {
        lock (m_Writing)
        {
            if (m_IsOutOfReach || changes <= m_Written) return;
            try
            {
                SafeFile.Write(m_Path, text, isPrivate: true);
                m_Written = changes;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Error("The settings could not be saved", exception);
            }
        }
    }

    JsonObject Read()
    {
        if (!File.Exists(m_Path))
        {
            JsonObject copy = ReadCopy();
            WasDamaged = copy.Count > 0;
            return copy;
        }
        string text;
        try { text = File.ReadAllText(m_Path); }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The next run may read it again: nothing of this one is worth the identities in it.
            WasDamaged = m_IsOutOfReach = true;
            Log.Error("The settings cannot be read, and none are kept in this run", exception);
            return [];
        }
        try { return Helper.ParseJson(text); }
        catch (JsonReadException exception)
        {
            WasDamaged = true;
            JsonObject whole = Salvage(text);
            foreach ((string key, JsonNode? value) in ReadCopy()) whole.TryAdd(key, value?.DeepClone());
            Log.Error(string.Create(CultureInfo.InvariantCulture, $"'{m_Path}' is damaged and is kept aside; {whole.Count} settings are still known: {exception.Message}"));
            KeepAside();
            return whole;
        }
    }

    string CopyPath => m_Path + ".copy";

    /// <summary>Without his identity a guest would never see his castle again.</summary>
    void KeepCopy(string text)
    {
        if (m_IsOutOfReach) return;
        lock (m_Writing)
        {
            try { SafeFile.Write(CopyPath, text, isPrivate: true); }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { Log.Warning($"The settings have no copy: {exception.Message}"); }
        }
    }

    JsonObject ReadCopy()
    {
        try { return File.Exists(CopyPath) ? Salvage(File.ReadAllText(CopyPath)) : []; }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { return []; }
    }

    /// <summary>What cannot be kept aside must not keep the game from starting.</summary>
    void KeepAside()
    {
        try { File.Move(m_Path, m_Path + ".damaged", overwrite: true); }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { Log.Error("The damaged settings stay where they are", exception); }
    }

    static JsonObject Salvage(string text)
    {
        JsonObject whole = [];
        foreach (string line in text.Split('\n'))
        {
            try
            {
                foreach ((string key, JsonNode? value) in Helper.ParseJson($"{{{line.Trim().TrimEnd(',')}}}"))
                    if (value is JsonValue) whole[key] = value.DeepClone();
            }
            catch (JsonReadException) { }
        }
        return whole;
    }
}
