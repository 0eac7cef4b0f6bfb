namespace Tyrmoria.Client;

/// <summary>A division of a league, or one of the season's first places, with what it pays.</summary>
public sealed class LeagueInfoData
{
    /// <summary>The term of the league's name.</summary>
    public readonly string m_AnalyticsName;

    public readonly int DailyGold, DailyCrystals, SeasonGold, SeasonCrystals;
    public readonly string? DailyMaterialId_1, DailyMaterialId_2, SeasonMaterialId_1, SeasonMaterialId_2, SeasonMaterialId_3;
    public readonly int DailyMaterialAmount_1, DailyMaterialAmount_2, SeasonMaterialAmount_1, SeasonMaterialAmount_2, SeasonMaterialAmount_3;

    /// <summary>For one of the first places, its number from 1; 0 for a division.</summary>
    public readonly int Position;

    public readonly int LeagueNum, Division;

    /// <summary>Counts all divisions from the lowest one.</summary>
    public readonly int Number;

    public readonly string? LootboxId;

    /// <summary>The rating that the league requires. For one of the first places it is the rating of the player who holds it.</summary>
    public int RequiredMMR { get; private set; }

    public string Name => Localization.Get(m_AnalyticsName);

    public LeagueInfoData(JsonObject json)
    {
        m_AnalyticsName = json.Get<string>("name") ?? "";
        (DailyGold, DailyCrystals) = (json.GetInt("daily_gold"), json.GetInt("daily_crystals"));
        (DailyMaterialId_1, DailyMaterialAmount_1) = Material("daily_material_1");
        (DailyMaterialId_2, DailyMaterialAmount_2) = Material("daily_material_2");
        (SeasonGold, SeasonCrystals) = (json.GetInt("season_gold"), json.GetInt("season_crystals"));
        (SeasonMaterialId_1, SeasonMaterialAmount_1) = Material("season_material_1");
        (SeasonMaterialId_2, SeasonMaterialAmount_2) = Material("season_material_2");
        (SeasonMaterialId_3, SeasonMaterialAmount_3) = Material("season_material_3");
        Position = json.GetInt("position", 0);
        Division = json.GetInt("division", 0);
        if (Position > 0) return;
        (LeagueNum, Number, RequiredMMR) = (json.GetInt("league"), json.GetInt("number"), json.GetInt("min_mmr"));
        LootboxId = json.Get<string>("progress_lootbox");

        (string?, int) Material(string key) => (json.Get<string>(key), json.GetInt($"{key}_amount"));
    }

    public void UpdateRequiredMMRForLeaderData(int mmr)
    {
        if (Position > 0) RequiredMMR = mmr;
    }
}
