using System.Text;

namespace Tyrmoria.DevTools;

/// <summary>The abilities of one hero that have the same texts at several levels.</summary>
sealed class TestAbilityTextInfo
{
    readonly OrderedDictionary<string, AbilityTextReport> m_Reports = [];

    public void Log(AbilityData data, int level, GameLanguage language, string description, string levelDescription)
    {
        if (!m_Reports.TryGetValue(data.Id, out AbilityTextReport? report)) m_Reports[data.Id] = report = new(data);
        report.m_Levels.Add(level);
        report.m_Descriptions.TryAdd(language, (description, levelDescription));
    }

    public string Dump()
    {
        StringBuilder text = new();
        foreach (AbilityTextReport report in m_Reports.Values)
        {
            AbilityData ability = report.Data;
            text.Append($"Ability: name = {ability.Name}, id = {ability.Id}\n\n"
                + $"Translation: description = {ability.Description}, level description = {ability.LevelDescription}\n");
            text.Append($"Levels: {string.Join(", ", report.m_Levels)}\n\nLanguages:\n");
            foreach ((GameLanguage language, (string description, string levelDescription)) in report.m_Descriptions)
                text.Append(
                    $"* {Localization.GetLocaleKey(language)}\n{ability.Description}: {description}\n{ability.LevelDescription}: {levelDescription}\n\n");
            text.Append("\n~~~\n");
        }
        return text.ToString();
    }
}

sealed record AbilityTextReport(AbilityData Data)
{
    public readonly SortedSet<int> m_Levels = [];
    public readonly OrderedDictionary<GameLanguage, (string Description, string LevelDescription)> m_Descriptions = [];
}
