/*
 * Keeps the device's settings in one PreferenceFile, which is opened at the first access. The
 * methods that take a PlayerPrefKey turn it into a text key and call their global counterparts, so
 * both kinds share the same file. Setting a value changes it in memory, and the file then saves
 * itself on another thread; ForceSave writes before it returns. The current game server must be
 * chosen before its settings are read, because its id is part of their keys.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>The settings that are stored on this device. Keys for one game server begin with the server's id, global ones do not.</summary>
public static class LocalPlayerPrefs
{
    /// <summary>
    /// Null before the first access and after Reload; ForceSave then has nothing to write and
    /// doesn't open the file.
    /// </summary>
    static PreferenceFile? s_File;

    /// <summary>
    /// Runs once, before the first use of this class, so the handlers are added only once, even if
    /// Reload is called.
    /// </summary>
    static LocalPlayerPrefs()
    {
        FrameLoop.Quitting += ForceSave;
        FrameLoop.Paused += paused => { if (paused) ForceSave(); };
    }

    static PreferenceFile File => s_File ??= Open();

    static PreferenceFile Open()
    {
        PreferenceFile file = new(DataFolder.File("preferences.json"));
        // The file finds damage while it is being opened, so the player is told once for each
        // opening, not for each access.
        if (file.WasDamaged) PlatformPlugins.TellPlayer("settings_damaged");
        return file;
    }

    /// <summary>Reads the file again, for tests and tools that change <see cref="DataFolder.Root"/>.</summary>
    public static void Reload() => s_File = null;

    /// <summary>Writes to the disk at once. For everything that must not be lost whatever happens next: identities, keys, hashes.</summary>
    public static void ForceSave() => s_File?.Save();

    /// <summary>
    /// A server with the id 7 and the name shown_offers give "7_shown_offers". Unlike Key, this
    /// throws without a current server.
    /// </summary>
    public static string FormatCurrentServerKeyName(string name) =>
        $"{(LocalGameState.CurrentGameServerInfo ?? throw new InvalidOperationException("There is no current game server")).m_Id}_{name}";

    /// <summary>
    /// Without a current server the bare name is the key. A value stored that way isn't found under
    /// the server's key later.
    /// </summary>
    static string Key(PlayerPrefKey key) =>
        LocalGameState.CurrentGameServerInfo is null ? key.ToString() : FormatCurrentServerKeyName(key.ToString());

    public static int GetInt(PlayerPrefKey key, int fallback = 0) => GetGlobalInt(Key(key), fallback);
    public static void SetInt(PlayerPrefKey key, int value) => SetGlobalInt(Key(key), value);
    public static string? GetString(PlayerPrefKey key, string? fallback = null) => GetGlobalString(Key(key), fallback);
    public static void SetString(PlayerPrefKey key, string? value) => SetGlobalString(Key(key), value);
    public static bool GetBool(PlayerPrefKey key, bool fallback = false) => GetGlobalBool(Key(key), fallback);
    public static void SetBool(PlayerPrefKey key, bool value) => SetGlobalBool(Key(key), value);
    public static DateTime GetTimeUtc(PlayerPrefKey key, DateTime fallback) => GetGlobalTimeUtc(Key(key), fallback);
    public static void SetTimeUtc(PlayerPrefKey key, DateTime value) => SetGlobalTimeUtc(Key(key), value);
    public static bool HasPref(PlayerPrefKey key) => HasGlobalPref(Key(key));

    public static int GetGlobalInt(string key, int fallback = 0) => File.GetInt(key, fallback);
    public static void SetGlobalInt(string key, int value) => File.Set(key, JsonValue.Create(value));
    public static string? GetGlobalString(string key, string? fallback = null) => File.GetString(key, fallback);
    /// <summary>
    /// Null is stored as an empty text, so the key exists afterwards and reading it gives ""
    /// instead of the fallback.
    /// </summary>
    public static void SetGlobalString(string key, string? value) => File.Set(key, JsonValue.Create(value ?? ""));

    /// <inheritdoc cref="PreferenceFile.SetIfFirst"/>
    public static string SetGlobalStringIfFirst(string key, string value) => File.SetIfFirst(key, value);

    public static float GetGlobalFloat(string key, float fallback = 0) => File.GetFloat(key, fallback);
    public static void SetGlobalFloat(string key, float value) => File.Set(key, JsonValue.Create(value));

    /// <summary>Stored as 1 and 0. Any other number is false.</summary>
    public static bool GetGlobalBool(string key, bool fallback = false) => GetGlobalInt(key, fallback ? 1 : 0) == 1;
    public static void SetGlobalBool(string key, bool value) => SetGlobalInt(key, value ? 1 : 0);

    public static DateTime GetGlobalTimeUtc(string key, DateTime fallback) =>
        Helper.TryParseDateTime(GetGlobalString(key), out DateTime time) ? time : fallback;
    /// <summary>
    /// The "O" format keeps the full precision and the kind of the time. Nothing is converted here,
    /// so callers must pass UTC.
    /// </summary>
    public static void SetGlobalTimeUtc(string key, DateTime value) =>
        SetGlobalString(key, value.ToString("O", CultureInfo.InvariantCulture));

    public static bool HasGlobalPref(string key) => File.Has(key);
    public static void DeleteGlobalPref(string key) => File.Delete(key);
}
