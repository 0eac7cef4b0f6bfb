/*
 * Reads the help pages from the table "helpers" and finds them by mechanic and page number. The
 * storage files each page that has been read into a map of maps, which answers whether a mechanic
 * has help, how many pages there are and what a page contains. Titles don't come from the table:
 * they are localization terms chosen in code.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A page of the help.</summary>
public sealed class GameHelperData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public GameHelperMechanic Mechanic { get; private set; }

    /// <summary>Counted from 1.</summary>
    public int PageNumber { get; private set; }

    public string? m_PicturePath { get; private set; }
    public string? m_HelperText { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        // Read as a required number, unlike the texts, because the page is filed under its
        // mechanic.
        Mechanic = json.RequiredNumber<GameHelperMechanic>("mechanic");
        PageNumber = json.GetInt("page");
        m_PicturePath = json.TextOrNone("image");
        m_HelperText = json.TextOrNone("content");
        return true;
    }

    public string? GetHelperImagePath() => m_PicturePath;
    /// <summary>
    /// A page without a text asks for the term "" instead of passing null on.
    /// </summary>
    public string GetHelperText() => Localization.Get(m_HelperText ?? "");
}

public sealed class GameHelpersDataStorage() : BaseDataStorage<GameHelperData, GameHelpersDataStorage>("helpers")
{
    /// <summary>
    /// The outer key is the mechanic, the inner one the page number. An inner map is created with
    /// its first page, so a mechanic that is present has at least one page.
    /// </summary>
    public Dictionary<GameHelperMechanic, Dictionary<int, GameHelperData>> m_GameHelpers { get; } = [];

    public bool HasGameHelperForMechanic(GameHelperMechanic mechanic) => m_GameHelpers.ContainsKey(mechanic);
    /// <summary>
    /// Counts the pages and doesn't look at their numbers: with pages 1 and 3 the result is 2,
    /// though page 2 is missing and GetHelperData returns null for it.
    /// </summary>
    public int GetPagesAmount(GameHelperMechanic mechanic) => m_GameHelpers.GetValueOrDefault(mechanic)?.Count ?? 0;
    public GameHelperData? GetHelperData(GameHelperMechanic mechanic, int page) =>
        m_GameHelpers.GetValueOrDefault(mechanic)?.GetValueOrDefault(page);

    /// <summary>
    /// A mechanic without an arm of its own gets its name in lower case plus "_title". MageTower
    /// needs its arm because that rule would give "magetower_title" without the underscore.
    /// </summary>
    public static string GetHelperTitle(GameHelperMechanic mechanic) => Localization.Get(GetHelperTitleTerm(mechanic));

    /// <summary>The title uses the localization term of the building or tab that the page explains.</summary>
    public static string GetHelperTitleTerm(GameHelperMechanic mechanic) => mechanic switch
    {
        GameHelperMechanic.MageTower => "mage_tower_title",
        GameHelperMechanic.SmithyEnhance => "smithy_title",
        GameHelperMechanic.Market => "bu_market_ti",
        GameHelperMechanic.Army => "btn_heroes",
        GameHelperMechanic.Heroes => "tab_heroes",
        GameHelperMechanic.SmithyReroll => "reroll_tab",
        GameHelperMechanic.AcademyUnitRankUp => "unit_rank_up",
        GameHelperMechanic.Castle => "btn_guild",
        GameHelperMechanic.Dungeons => "dungeons_title",
        GameHelperMechanic.Siege => "btn_siege",
        GameHelperMechanic.AcademyAbilityLevelUp => "ability_level_up",
        GameHelperMechanic.Progress => "btn_progress",
        GameHelperMechanic.Grind => "btn_grind",
        GameHelperMechanic.Pvp => "arena",
        GameHelperMechanic.Tactics => "btn_tactic",
        GameHelperMechanic.Ratings => "ratings_title",
        GameHelperMechanic.Mine => "mine",
        GameHelperMechanic.Hassle => "hassle_title",
        _ => mechanic.ToString().ToLowerInvariant() + "_title"
    };

    protected override void DataStorageObjectReaded(GameHelperData page)
    {
        if (!m_GameHelpers.TryGetValue(page.Mechanic, out Dictionary<int, GameHelperData>? pages))
            m_GameHelpers.Add(page.Mechanic, pages = []);
        // Two records with the same mechanic and page number stop the loading, as one of them
        // could never be shown.
        if (!pages.TryAdd(page.PageNumber, page))
            throw new FormatException($"page {page.PageNumber} of {page.Mechanic} stands there twice");
    }

    /// <summary>
    /// Without this, reading the same table again would fail at its first page as a duplicate.
    /// </summary>
    protected override void OnReset() => m_GameHelpers.Clear();
}
