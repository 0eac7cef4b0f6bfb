using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The army's power against the last stage of a mission.</summary>
sealed class MissionPowerView : Behaviour
{
    [FromLayout] PowerLabel m_PlayerPower = null!;
    [FromLayout] PowerLabel m_MissionLastStagePower = null!;
    [FromLayout] Label m_Outlook = null!;

    IMissionConfig? m_Mission;

    /// <param name="mission">none hides it</param>
    public void Show(MissionData? mission, MissionDifficulty difficulty)
    {
        m_Mission = mission is null ? null : PlayerProfile.Instance.FightIn(mission, difficulty);
        Object.SetActive(mission is not null);
        if (mission is not null) UpdateView(mission.GetSquadsForDifficulty(difficulty));
    }

    /// <param name="squads">a list for each stage</param>
    public void UpdateView(IReadOnlyList<List<SquadData>?> squads)
    {
        double enemies = (m_Mission is { } fight ? BattleKind.Of(fight).GetEnemyPower(fight) : null)
            ?? squads.LastOrDefault()?.Sum(static squad => squad.GetSquadPower()) ?? 0;
        m_MissionLastStagePower.Show(enemies);
        if (m_Mission is { } mission) m_PlayerPower.Foresee(mission, enemies, m_Outlook);
    }
}
