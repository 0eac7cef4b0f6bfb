using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The army's power against the last stage of the mission that a victory leads to.</summary>
sealed class MissionPowerView : Behaviour
{
    [FromLayout] PowerLabel m_PlayerPower = null!;
    [FromLayout] PowerLabel m_MissionLastStagePower = null!;
    [FromLayout] Label m_Outlook = null!;

    IMissionConfig? m_Mission;
    double m_Enemies;
    Routine? m_Forecast;

    /// <param name="mission">null hides the view</param>
    public void Show(MissionData? mission, MissionDifficulty difficulty)
    {
        m_Mission = mission is null ? null : PlayerProfile.Instance.FightIn(mission, difficulty);
        Object.SetActive(mission is not null);
        if (mission is not null) UpdateView(mission.GetSquadsForDifficulty(difficulty));
    }

    /// <param name="squads">a list for each stage</param>
    public void UpdateView(IReadOnlyList<List<SquadData>?> squads)
    {
        m_Enemies = (m_Mission is { } fight ? BattleKind.Of(fight).GetEnemyPower(fight) : null)
            ?? squads.LastOrDefault()?.Sum(static squad => squad.GetSquadPower()) ?? 0;
        m_MissionLastStagePower.Show(m_Enemies);
        Foresee();
    }

    /// <summary>The forecast ends when the screen is hidden, so it begins again here.</summary>
    protected override void OnEnabled() => Foresee();

    /// <summary>
    /// Shows the chances of the next mission only if the player will probably win. Otherwise "Auto needs twice your power" would take the joy out of a victory
    /// that has perhaps taken many tries. The mission's own page shows the chances early enough, and at once, because the fights that were simulated here are
    /// remembered.
    /// </summary>
    void Foresee()
    {
        m_Forecast?.Stop();
        m_Outlook.SetActive(false);
        if (m_Mission is not { } mission || PlayerProfile.Instance.GetArmy(mission.ArmyType()) is not { } army) return;
        double own = army.GetPower();
        m_PlayerPower.Show(own);
        if (!FightForecast.IsAutoKnown) return;
        m_Forecast = StartRoutine(FightForecast.Run(mission, army.m_Squads, outlook =>
        {
            m_Outlook.SetActive(outlook.IsLikely);
            if (outlook.IsLikely) m_PlayerPower.ShowChance(outlook, m_Outlook, own, m_Enemies);
            else m_PlayerPower.Show(own);
        }, FightForecast.StepsOnPages));
    }
}
