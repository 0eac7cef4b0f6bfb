using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Presents two players to each other before their armies meet.</summary>
sealed class PvpIntro : Behaviour
{
    const float VersusSeconds = 1.5f, FightSeconds = 1.833f;

    [FromLayout] Label m_PlayerOneText = null!;
    [FromLayout] Label m_PlayerTwoText = null!;
    [FromLayout] Widget m_BattleTextVs = null!;
    [FromLayout] Widget m_BattleTextFight = null!;

    Sequence? m_Motion;

    public void Hide()
    {
        m_Motion?.Kill();
        Object.SetActive(false);
    }

    /// <param name="wait">seconds until the field can be seen</param>
    public void Play(Contexts contexts, float wait)
    {
        Hide();
        m_PlayerOneText.Text = contexts.meta.services.value.Game.GetPlayerName();
        m_PlayerTwoText.Text = (contexts.meta.missionConfig.value as PvPMissionConfig)?.OpponentInfo.Name ?? "";
        m_BattleTextVs.SetActive(true);
        m_BattleTextFight.SetActive(false);
        m_Motion = new Sequence()
            .AppendInterval(wait)
            .AppendCallback(() => Object.SetActive(true))
            .AppendInterval(VersusSeconds)
            .AppendCallback(() =>
            {
                m_BattleTextVs.SetActive(false);
                m_BattleTextFight.SetActive(true);
            })
            .AppendInterval(FightSeconds)
            .AppendCallback(() => Object.SetActive(false))
            .OwnedBy(Object);
    }
}
