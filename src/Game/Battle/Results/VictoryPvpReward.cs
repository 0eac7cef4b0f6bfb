using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>What a fight against another player has brought, or cost.</summary>
/// <param name="Rating">by how much the player's rating has changed</param>
sealed record ArenaGain(int Rating, IReadOnlyList<(MaterialData Material, int Amount)> Materials)
{
    /// <summary>Where the player stands now, when no other line says so.</summary>
    public string League { get; init; } = "";

    public static ArenaGain Read(JsonObject reply) => new(reply.GetInt("rating", 0), MaterialAmounts.Read(reply, "materials"));
}

/// <summary>The strip below the word: rating, league and materials.</summary>
sealed class VictoryPvpReward : BehaviourOn<Widget>
{
    [FromLayout] Widget m_Points = null!;
    [FromLayout] Label m_PointsText = null!;
    [FromLayout] Label m_LeagueText = null!;
    [FromLayout] Widget[] m_Materials = null!;
    [FromLayout] Icon[] m_MaterialIcons = null!;
    [FromLayout] Label[] m_MaterialTexts = null!;

    public void UpdateView(ArenaGain? gain)
    {
        Home.SetActive(gain is not null && (gain.Rating != 0 || gain.Materials.Count > 0));
        if (gain is null) return;
        // The fight that leads into a league gives the first rating, which is no gain.
        m_Points.SetActive(gain.Rating != 0);
        m_PointsText.Tone = gain.Rating < 0 ? "rose" : null;
        m_PointsText.Text = gain.Rating >= 0 ? $"+{UIHelper.FormatLongNumber(gain.Rating)}" : UIHelper.FormatLongNumber(gain.Rating);
        m_LeagueText.Text = gain.League;
        m_LeagueText.SetActive(gain.League.Length > 0);
        for (int i = 0; i < m_Materials.Length; i++)
        {
            m_Materials[i].SetActive(i < gain.Materials.Count);
            if (i >= gain.Materials.Count) continue;
            (MaterialData material, int amount) = gain.Materials[i];
            m_MaterialIcons[i].Drawing = Cost.Of(material, amount).Icon;
            m_Materials[i].Tip = material.GetFullName();
            m_MaterialTexts[i].Text = $"+{UIHelper.FormatLongNumber(amount)}";
        }
    }
}
