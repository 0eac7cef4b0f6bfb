using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>What a fight against another player has brought or cost.</summary>
/// <param name="Rating">the change of the player's rating</param>
sealed record ArenaGain(int Rating, IReadOnlyList<(MaterialData Material, int Amount)> Materials)
{
    /// <summary>The player's present league; empty if another line names it.</summary>
    public string League { get; init; } = "";

    public static ArenaGain Read(JsonObject reply) => new(reply.GetInt("rating", 0), MaterialAmounts.Read(reply, "materials"));
}

/// <summary>The row below the large word: rating, league and materials.</summary>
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
        // The fight with which the player enters a league gives the first rating. That isn't a gain, so the change is 0.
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
