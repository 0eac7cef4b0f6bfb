using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A ladder of missions that is open on some days of the week.</summary>
public sealed class DungeonData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public string? Hint { get; private set; }
    public int Number { get; private set; }
    public string? m_Icon { get; private set; }
    public DayOfWeek[] AvailableDays { get; private set; } = [];

    /// <summary>The rungs, lowest first.</summary>
    public DungeonMissionData[] Levels { get; private set; } = [];

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        Hint = json.TextOrNone("hint");
        Number = json.GetInt("classic");
        json.GetInt("fraction");
        m_Icon = json.TextOrNone("icon");
        // In the balance, Sunday is day 7.
        AvailableDays = json.List("available_days", static day => (DayOfWeek)(day.AsInt() % 7));
        Levels = [.. json.Texts("missions").Select(Rung).OfType<DungeonMissionData>().OrderBy(static rung => rung.LevelNumber)];
        return true;
    }

    /// <param name="unlockedUntil">the time until which the player has paid for the dungeon to be open on every day</param>
    public bool IsOpen(DateTime now, DateTime unlockedUntil) => AvailableDays.Contains(now.DayOfWeek) || now <= unlockedUntil;

    public string GetIconPath() => "Art/map/dungeon/" + m_Icon;

    DungeonMissionData? Rung(string id)
    {
        DungeonMissionData? rung = DungeonMissionsDataStorage.Instance.GetById(id);
        if (rung is null) Log.Warning($"Balance 'dungeons', record '{Id}': no dungeon mission '{id}'");
        return rung;
    }
}

public sealed class DungeonsDataStorage() : BaseDataStorage<DungeonData, DungeonsDataStorage>("dungeons");
