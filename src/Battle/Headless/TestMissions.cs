namespace Tyrmoria.Battle;

/// <summary>Missions by the names that people type.</summary>
public static class TestMissions
{
    /// <summary>The first mission of each episode.</summary>
    public static IEnumerable<string> Names => EpisodesDataStorage.Instance.Records.Select(static episode => $"{episode.Number}-1");

    /// <summary>
    /// By its place in the campaign, "2-1" for the first mission of the second episode, or by its id, as those of <c>balance/test_missions.json</c>.
    /// </summary>
    public static MissionData? Find(string name)
    {
        string[] numbers = name.Split('-');
        if (numbers.Length != 2 || !int.TryParse(numbers[0], out int episode) || !int.TryParse(numbers[1], out int mission))
            return MissionsDataStorage.Instance.GetById(name) ?? TestMissionsDataStorage.Instance.GetById(name);
        return EpisodesDataStorage.Instance.Records.FirstOrDefault(record => record.Number == episode)
            ?.GetEpisodeMissionsList().ElementAtOrDefault(mission - 1);
    }
}
