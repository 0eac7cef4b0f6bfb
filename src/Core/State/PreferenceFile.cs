using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>
/// Whole numbers, fractions and texts by key, in a file that only the player can read, because login identities are among them. Each entry has its own line,
/// so that the undamaged lines of a damaged file can still be read. The rest comes from a copy. Two games of the same player may be open: each writes only
/// the values that it has changed itself.
/// </summary>
public sealed class PreferenceFile
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(0.5);
    static readonly JsonSerializerOptions s_Lines = new() { WriteIndented = true };

    readonly string m_Path;
    readonly JsonObject m_Values;
    readonly Dictionary<string, long> m_ChangedAt = [];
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

    /// <summary>Some settings may be missing in this run, and the player should be told.</summary>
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
        if (m_Values.TryGetPropertyValue(key, out JsonNode? known) && JsonNode.DeepEquals(known, value)) return;
        m_Values[key] = value;
        Changed(key);
    }

    public void Delete(string key)
    {
        if (m_Values.Remove(key)) Changed(key);
    }

    /// <summary>Sets the value, unless another game has changed it since this one has read the file: then the other game's value stays.</summary>
    /// <returns>the value that the key has now</returns>
    public string SetIfFirst(string key, string value)
    {
        lock (m_Writing)
        {
            using FileStream? turn = TakeTurn();
            string? known = GetString(key, null);
            if (!m_IsOutOfReach && ReadWritten()?[key] is JsonValue written && written.TryGetValue(out string? other) && other != known) value = other;
            Set(key, JsonValue.Create(value));
            Write(Collect(), isCopied: true);
        }
        return value;
    }

    /// <summary>
    /// Everything that was set so far is on the disk when this returns, and in the copy. It matters most for a guest's identity: without it the castle could
    /// never be opened again.
    /// </summary>
    public void Save() => WriteInTurn(Collect(), isCopied: true);

    /// <summary>Saves a change late in the same frame, on another thread, so that the frame doesn't wait for the disk.</summary>
    void Changed(string key)
    {
        m_ChangedAt[key] = ++m_Changes;
        FrameLoop.OncePerFrame(SaveAside);
    }

    void SaveAside()
    {
        State state = Collect();
        Task.Run(() => WriteInTurn(state, isCopied: false));
    }

    /// <summary>A snapshot that another thread can write while the game goes on.</summary>
    sealed record State(JsonObject Values, KeyValuePair<string, long>[] ChangedAt, long Changes);

    State Collect() => new((JsonObject)m_Values.DeepClone(), [.. m_ChangedAt], m_Changes);

    void WriteInTurn(State state, bool isCopied)
    {
        lock (m_Writing)
        {
            // A newer state has been written already, and the folder may have been deleted since.
            if (!isCopied && state.Changes <= m_Written) return;
            using FileStream? turn = TakeTurn();
            Write(state, isCopied);
        }
    }

    void Write(State state, bool isCopied)
    {
        bool isNew = state.Changes > m_Written;
        if (m_IsOutOfReach || !isNew && !isCopied) return;
        string text = Join(state).ToJsonString(s_Lines);
        try
        {
            if (isNew) SafeFile.Write(m_Path, text, isPrivate: true);
            m_Written = Math.Max(m_Written, state.Changes);
            if (isCopied) SafeFile.Write(CopyPath, text, isPrivate: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("The settings could not be saved", exception);
        }
    }

    /// <summary>Keeps the values that another game has written, except for those that have changed here since the last time.</summary>
    JsonObject Join(State state)
    {
        if (ReadWritten() is not { } joined) return state.Values;
        foreach ((string key, long change) in state.ChangedAt)
        {
            if (change <= m_Written) continue;
            if (state.Values.TryGetPropertyValue(key, out JsonNode? value)) joined[key] = value?.DeepClone();
            else joined.Remove(key);
        }
        return joined;
    }

    /// <summary>Null when the file is missing or damaged: then the values of this game are used.</summary>
    JsonObject? ReadWritten()
    {
        try { return File.Exists(m_Path) ? Helper.ParseJson(File.ReadAllText(m_Path)) : null; }
        catch (Exception exception) when (exception is JsonReadException or IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>Null when another game doesn't release the lock in time: it is better to lose a setting than to hang.</summary>
    FileStream? TakeTurn()
    {
        FileStream? turn = null;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(m_Path)!);
            SpinWait.SpinUntil(() => (turn = SafeFile.TryLock(m_Path + ".lock")) is not null, s_Patience);
        }
        // A folder that can't be read can't be written either: this run keeps its settings in memory.
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { }
        return turn;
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
            // The next run may be able to read the file. Its identities are worth more than anything that this run could write.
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
            Log.Error(string.Create(CultureInfo.InvariantCulture,
                $"'{m_Path}' is damaged and is kept aside; {whole.Count} settings are still known: {exception.Message}"));
            KeepAside();
            return whole;
        }
    }

    string CopyPath => m_Path + ".copy";

    JsonObject ReadCopy()
    {
        try { return File.Exists(CopyPath) ? Salvage(File.ReadAllText(CopyPath)) : []; }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { return []; }
    }

    /// <summary>If the damaged file can't be renamed, the game must start all the same.</summary>
    void KeepAside()
    {
        try { File.Move(m_Path, m_Path + ".damaged", overwrite: true); }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("The damaged settings stay where they are", exception);
        }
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
