using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Reflection;

namespace Tyrmoria.DevTools;

/// <summary>
/// Everything that the client knows of a player, field by field, one line for each value. What a feature adds to the state is included without being named
/// here.
/// </summary>
sealed class Books
{
    /// <summary>Fields that are no part of the account, or that go on counting until they are read.</summary>
    static readonly HashSet<string> s_Local =
    [
        // Switches and marks of this run.
        "HasLoggedIn", "WasLevelUpped", "m_IsBattleSpeedUpped", "IsWatchingSpeedUpped", "m_IsAutoBattleOn", "IsChanged", "IsFresh", "m_ShownNotifications",
        "m_DungeonsShownUntil", "m_TowerShownUntil", "m_HasCounted", "m_HasChanged", "IsMeantForWearer", "AdvancedOn",
        // When and what was posted last is forgotten with each start.
        "LastPostedHeroesPowerTime", "m_LastPostedHeroesPower",
        // When the game looks for letters again.
        "m_NextUnreadCheckTime",
        // Members of the scene object that a manager lives on.
        "Object", "Stage", "IsListening", "Enabled",
    ];

    readonly SortedDictionary<string, string> m_Lines = new(StringComparer.Ordinal);
    readonly long m_ReadAt = Stopwatch.GetTimestamp();
    readonly HashSet<object> m_Seen = new(ReferenceEqualityComparer.Instance);

    public static Books Of(IEnumerable<object> managers)
    {
        Books books = new();
        foreach (object manager in managers) books.Write(manager.GetType().Name, manager);
        return books;
    }

    /// <summary>"what: here, there" for each value that differs.</summary>
    public IEnumerable<string> Differences(Books other)
    {
        // Values that grow with time are later by the time between the reading of both books. Besides, two clocks that were set at different moments are never
        // quite the same, least of all where a call was lost and sent again.
        TimeSpan apart = TimeSpan.FromSeconds(20) + Stopwatch.GetElapsedTime(Math.Min(m_ReadAt, other.m_ReadAt), Math.Max(m_ReadAt, other.m_ReadAt));
        foreach (string what in m_Lines.Keys.Union(other.m_Lines.Keys))
        {
            string here = m_Lines.GetValueOrDefault(what, "nothing"), there = other.m_Lines.GetValueOrDefault(what, "nothing");
            if (here != there && !AreNear(here, there, apart)) yield return $"{what}: {here}, but {there}";
        }
    }

    static bool AreNear(string here, string there, TimeSpan apart) =>
        DateTime.TryParseExact(here, "O", CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime one)
        && DateTime.TryParseExact(there, "O", CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime other)
        && (one - other).Duration() < apart;

    void Write(string place, object? value)
    {
        switch (value)
        {
            case null or Delegate: return;
            case string text: m_Lines[place] = text; return;
            case DateTime time: m_Lines[place] = time.ToString("O", CultureInfo.InvariantCulture); return;
            case IFormattable number when value.GetType().IsValueType: m_Lines[place] = number.ToString(null, CultureInfo.InvariantCulture); return;
            case bool flag: m_Lines[place] = flag.ToString(); return;
            case IDataStorageObject record: m_Lines[place] = record.Id; return;
        }
        // An object is written at the first place where it is found; other places only name it.
        if (!value.GetType().IsValueType && !m_Seen.Add(value)) m_Lines[place] = Name(value);
        else if (value is IDictionary map)
            foreach (DictionaryEntry entry in map) Write($"{place}[{entry.Key}]", entry.Value);
        else if (value is IEnumerable list) WriteList(place, list);
        else
            foreach (FieldInfo field in Fields(value.GetType())) Write($"{place}.{Plain(field.Name)}", field.GetValue(value));
    }

    void WriteList(string place, IEnumerable list)
    {
        bool isSet = list.GetType() is { IsGenericType: true } type && type.GetGenericTypeDefinition() == typeof(HashSet<>);
        int at = 0;
        foreach (object? item in list) Write(isSet ? $"{place}[{item}]" : $"{place}[{at++}]", item);
    }

    static string Name(object value) =>
        Fields(value.GetType()).Select(field => field.GetValue(value)).OfType<string>().FirstOrDefault() ?? value.GetType().Name;

    static IEnumerable<FieldInfo> Fields(Type type)
    {
        for (Type? part = type; part is not null && part.Namespace?.StartsWith(nameof(Tyrmoria), StringComparison.Ordinal) == true; part = part.BaseType)
            foreach (FieldInfo field in part.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (!s_Local.Contains(Plain(field.Name))) yield return field;
    }

    /// <summary>The compiler calls the field of a property "&lt;Level&gt;k__BackingField", and of a parameter "&lt;id&gt;P".</summary>
    static string Plain(string name) => name[0] == '<' ? name[1..name.IndexOf('>')] : name;
}
