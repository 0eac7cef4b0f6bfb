using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The army's power against the last stage of a mission.</summary>
sealed class MissionPowerView : Behaviour
{
    [FromLayout] PowerLabel m_PlayerPower = null!;
    [FromLayout] PowerLabel m_MissionLastStagePower = null!;
    [FromLayout] Label m_Outlook = null!;

    IMissionConfig? m_Mission;
    Routine? m_Forecast;
    double m_Enemies;

    /// <param name="mission">none hides it</param>
    public void Show(MissionData? mission, MissionDifficulty difficulty)
    {
        m_Mission = mission is null ? null : new CampaignMissionConfig(mission, difficulty);
        Object.SetActive(mission is not null);
        if (mission is null) return;
        UpdateView(mission.GetSquadsForDifficulty(difficulty));
    }

    protected override void OnEnabled() => Foresee();

    /// <summary>In the colour that the line-up will show.</summary>
    void Foresee()
    {
        m_Forecast?.Stop();
        if (m_Mission is null || PlayerProfile.Instance.GetArmy(PlayerArmyType.Default) is not { } army) return;
        double own = army.GetPower();
        m_Outlook.SetActive(FightForecast.IsAutoKnown);
        if (!FightForecast.IsAutoKnown)
        {
            m_PlayerPower.Show(own, m_Enemies);
            return;
        }
        m_PlayerPower.ShowWithoutChance(own, m_Outlook);
        m_Forecast = StartRoutine(FightForecast.Run(m_Mission, army.m_Squads, outlook => m_PlayerPower.ShowChance(outlook, m_Outlook, own, m_Enemies)));
    }

    /// <param name="squads">a list for each stage</param>
    public void UpdateView(IReadOnlyList<List<SquadData>?> squads)
    {
        m_Enemies = squads.LastOrDefault()?.Sum(static squad => squad.GetSquadPower()) ?? 0;
        m_MissionLastStagePower.Show(m_Enemies);
        Foresee();
    }
}
