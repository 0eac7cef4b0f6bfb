namespace Tyrmoria.Game;

/// <summary>The army's power against the last stage of a mission.</summary>
sealed class MissionPowerView : Behaviour
{
    [FromLayout] PowerLabel m_PlayerPower = null!;
    [FromLayout] PowerLabel m_MissionLastStagePower = null!;

    /// <param name="mission">none hides it</param>
    public void Show(MissionData? mission, MissionDifficulty difficulty)
    {
        Object.SetActive(mission is not null);
        if (mission is not null) UpdateView(mission.GetSquadsForDifficulty(difficulty));
    }

    /// <param name="squads">a list for each stage</param>
    public void UpdateView(IReadOnlyList<List<SquadData>?> squads)
    {
        double own = Math.Round(PlayerProfile.Instance.GetArmy(PlayerArmyType.Default)?.GetPower() ?? 0);
        double enemies = Math.Round(squads.LastOrDefault()?.Sum(static squad => squad.GetSquadPower()) ?? 0);
        m_PlayerPower.Show(own, enemies, squads.Count);
        m_MissionLastStagePower.Show(enemies);
    }
}
