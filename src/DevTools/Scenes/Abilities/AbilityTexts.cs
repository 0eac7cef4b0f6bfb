using System.Text;
using System.Text.Json.Nodes;

namespace Tyrmoria.DevTools;

/// <summary>Reads every text of every hero's abilities in every language, and reports what players should not see.</summary>
static class AbilityTexts
{
    public static readonly string ReportFile = "abilities_texts_report.txt", LevelsFile = "abilities_levels_report.txt";

    /// <summary>All heroes at their highest rank, so that all levels of their abilities can be looked at.</summary>
    public static UnitInfo[] Heroes() => [.. UnitsDataStorage.Instance.GetAllHeroes().OrderBy(static hero => hero.Name, StringComparer.CurrentCulture)
        .Select(static hero => new UnitInfo(new JsonObject
        {
            ["reference_id"] = hero.Id, ["rank"] = GameData.Instance.Global.MaxUnitRank,
            ["level"] = GameData.Instance.Global.GetUnitMaxLevel(GameData.Instance.Global.MaxUnitRank)
        }))];

    /// <summary>Placeholders without a value, and texts that can't be read at all; empty when all is well.</summary>
    public static string Validate(IReadOnlyList<UnitInfo> heroes)
    {
        StringBuilder report = new();
        InEachLanguage(() =>
        {
            foreach (UnitInfo hero in heroes)
                foreach (AbilityInfo ability in hero.GetAbilities())
                {
                    Try(hero, ability, ability.m_Data.Description, "description", AbilityTextParser.ParseDescription);
                    Try(hero, ability, ability.m_Data.LevelDescription, "level description", AbilityTextParser.ParseLevelDescription);
                }
        });
        return report.ToString();

        void Try(UnitInfo hero, AbilityInfo ability, string? key, string kind, Func<AbilityInfo, IAbilityOwner?, bool, string> expand)
        {
            string problem;
            try
            {
                string text = expand(ability, hero, true);
                if (!text.Contains('{')) return;
                problem = $"Wrong keys in localized Text!\n\n{text}\n";
            }
            // Whatever fails in one text, the others are still read.
            catch (Exception fault) { problem = $"Message: {fault.Message}\n\n{fault.StackTrace}\n"; }
            report.Append($"{Unit(hero)}\n{Ability(ability)}\nTranslation: key = {key}, type = {kind}\n"
                + $"Language: {Localization.Instance.ActiveLanguage}\n\n{problem}\n----------\n\n");
        }
    }

    /// <summary>Levels that cost something while their texts don't say what they bring; empty when there are none.</summary>
    public static string TestLevels(IReadOnlyList<UnitInfo> heroes)
    {
        OrderedDictionary<UnitInfo, TestAbilityTextInfo> found = [];
        InEachLanguage(() =>
        {
            foreach (UnitInfo hero in heroes)
                foreach (AbilityInfo shown in hero.GetAbilities())
                    foreach (int level in SilentLevels(hero, shown))
                    {
                        if (!found.TryGetValue(hero, out TestAbilityTextInfo? info)) found[hero] = info = new();
                        AbilityData ability = shown.m_Data;
                        info.Log(ability, level, Localization.Instance.ActiveLanguage,
                            Localization.Get(ability.Description ?? ""), Localization.Get(ability.LevelDescription ?? ""));
                    }
        });
        return string.Concat(found.Select(static pair => $"{Unit(pair.Key)}\n\n{pair.Value.Dump()}\n---------\n"));
    }

    /// <summary>The levels whose texts are the same as those of the level before.</summary>
    static IEnumerable<int> SilentLevels(UnitInfo hero, AbilityInfo shown)
    {
        (string, string)[] texts = [.. Enumerable.Range(1, shown.MaxLevel).Select(level =>
        {
            AbilityInfo ability = new(shown.m_Data) { MaxLevel = shown.MaxLevel, m_Level = level };
            return (AbilityTextParser.ParseDescription(ability, hero, false), AbilityTextParser.ParseLevelDescription(ability, hero, false));
        })];
        return Enumerable.Range(2, Math.Max(0, shown.MaxLevel - 1)).Where(level => texts[level - 1] == texts[level - 2]);
    }

    /// <summary>Runs the action in each language, and then restores the language from before. Nothing is saved.</summary>
    static void InEachLanguage(Action read)
    {
        GameLanguage before = Localization.Instance.ActiveLanguage;
        try
        {
            foreach (GameLanguage language in Localization.SupportedTranslations)
            {
                Choose(language);
                read();
            }
        }
        finally { Choose(before); }
    }

    /// <summary>Chooses a language with its texts as they are written now, not those of the last download.</summary>
    public static void Choose(GameLanguage language)
    {
        Localization.SetActiveLanguage(language, save: false);
        Localization.Instance.Reset();
    }

    public static string Unit(UnitInfo hero) => $"Unit: name = {hero.GetData()!.Name}, id = {hero.GameDataId}";
    static string Ability(AbilityInfo ability) => $"Ability: name = {ability.m_Data.Name}, id = {ability.m_Data.Id}";

    /// <summary>Replaces the last report. An empty report writes no file.</summary>
    /// <returns>the file, or null</returns>
    public static string? Write(string name, string report)
    {
        string file = DataFolder.File(name);
        File.Delete(file);
        if (report.Length == 0) return null;
        SafeFile.Write(file, report);
        return file;
    }
}
