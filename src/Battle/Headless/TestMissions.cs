namespace Tyrmoria.Battle;

/// <summary>Missions by the names that people type.</summary>
public static class TestMissions
{
    public static IEnumerable<string> Names => EpisodesDataStorage.Instance.Records.Select(static episode => $"{episode.Number}");

    /// <summary>
    /// Finds a mission by its number in the campaign or by its id, also those of
    /// <c>balance/test_missions.json</c>. "2-3" is the third mission of the second place.
    /// </summary>
    public static MissionData? Find(string name)
    {
        string[] numbers = name.Contains('-') ? name.Split('-') : [name, "1"];
        if (numbers.Length != 2 || !int.TryParse(numbers[0], out int episode) || !int.TryParse(numbers[1], out int mission))
            return MissionsDataStorage.Instance.GetById(name) ?? TestMissionsDataStorage.Instance.GetById(name);
        return EpisodesDataStorage.Instance.Records.FirstOrDefault(record => record.Number == episode)
            ?.GetEpisodeMissionsList().ElementAtOrDefault(mission - 1);
    }
}
