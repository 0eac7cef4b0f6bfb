using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class GuildData() : GameDataBase("guild")
{
    public int CostToCreate { get; private set; }
    public int CostToEdit { get; private set; }
    public int MaxMembers { get; private set; }

    /// <summary>The account level that a new guild requires of its members by default.</summary>
    public int MinimalMemberLevel { get; private set; }

    public string RequiredMission { get; private set; } = "";
    public int[] WorldBossesAttemptsCosts { get; private set; } = [];
    public int WorldBossFreeTries { get; private set; }
    public int[] m_CoinsToGuildLevelUp { get; private set; } = [];

    /// <summary>The guild coins for the step from a level to the next one. For levels outside the table it is a price that nobody can pay.</summary>
    public int GetCoinsToLevelUpAmount(int currentGuildLevel) =>
        currentGuildLevel >= 1 && currentGuildLevel <= m_CoinsToGuildLevelUp.Length
            ? m_CoinsToGuildLevelUp[currentGuildLevel - 1] : Steps.NotOffered;

    /// <summary>The only member of a private guild changes its rules for free, because the guild may have been closed by mistake.</summary>
    public int GetCostToEdit(GuildPrivacyType privacy, int members) => privacy == GuildPrivacyType.Private && members <= 1 ? 0 : CostToEdit;

    public int GetMaxGuildLevel() => m_CoinsToGuildLevelUp.Length;

    /// <summary>Crystals for the next attempt at a world boss, by how many were bought.</summary>
    public int GetWorldBossAttemptPrice(int step) => WorldBossesAttemptsCosts.PriceAt(step);

    /// <summary>The same, by the number of fights against the boss; 0 while fights are free.</summary>
    public int GetWorldBossFightPrice(int fights) => fights < WorldBossFreeTries ? 0 : GetWorldBossAttemptPrice(fights - WorldBossFreeTries);

    protected override void OnInit(JsonElement json)
    {
        CostToCreate = json.GetInt("CostToCreate");
        CostToEdit = json.GetInt("CostToEdit");
        MaxMembers = json.GetInt("MaxMembers");
        MinimalMemberLevel = json.GetInt("MinLvl");
        RequiredMission = json.TextOrEmpty("required_mission");
        JsonElement bosses = json.Object("bosses");
        WorldBossesAttemptsCosts = bosses.Prices("attempts", "crystals");
        WorldBossFreeTries = bosses.GetInt("free_attempts");
        m_CoinsToGuildLevelUp = json.Prices("levels", "coins");
    }
}
