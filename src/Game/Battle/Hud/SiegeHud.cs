using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>How much damage the player has done to a besieged place in this battle.</summary>
sealed partial class SiegeHud : Behaviour
{
    [FromLayout] Label CurrentSiegeDamageText = null!;

    Contexts m_Contexts = null!;
    bool m_IsOld;

    public void Initialize(Contexts contexts)
    {
        m_Contexts = contexts;
        if (contexts.meta.missionConfig.value.Mode() == BattleMode.Siege) ShowDamage(0);
    }

    public void Show() => Object.SetActive(true);
    public void Hide() => Object.SetActive(false);

    [Listens(typeof(BattleStatistics), nameof(BattleStatistics.OnLogDamageReceived))]
    void OnLogDamageReceived(UnitEntity unit) => m_IsOld |= unit.isSideEnemy;

    /// <summary>Writes the text at most once a frame, however many blows there were.</summary>
    protected override void Update()
    {
        if (!m_IsOld) return;
        m_IsOld = false;
        if (m_Contexts.gameState.statistics.Value is { } statistics) ShowDamage(Math.Round(statistics.GetPlayerDamageDoneInSiege()));
    }

    internal void ShowDamage(double damage) => CurrentSiegeDamageText.Text = Localization.Format("siege_all_damage", UIHelper.FormatLongNumber(damage, 0));
}
