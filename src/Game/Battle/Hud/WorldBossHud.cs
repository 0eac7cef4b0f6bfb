using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Health and mana of a world boss, over the field instead of over its head.</summary>
sealed class WorldBossHud : Behaviour, IUnitBars, IUnitManaListener, IHealthListener
{
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_Beside = null!;
    [FromLayout] MaskableProgressBar HealthBar = null!;
    [FromLayout] MaskableProgressBar ManaBar = null!;

    UnitEntity? m_Unit;

    /// <summary>Shows the bars of this unit, unless they show another one already.</summary>
    public void Initialize(Contexts contexts, UnitEntity unit)
    {
        if (IsInitialized()) return;
        m_Unit = unit;
        m_NameText.Text = Localization.Get(unit.unitInfo.Data.Name ?? "");
        // The bar doesn't include the blows of others who fight the same boss at the same
        // time. Their names are shown so that the player isn't surprised by the result.
        IReadOnlyList<string> others = (contexts.meta.missionConfig.value as WorldBossMissionConfig)?.Info.Fighters ?? [];
        m_Beside.SetActive(others.Count > 0);
        m_Beside.Text = Localization.Format("boss_beside_you", string.Join(" · ", others));
        HealthBar.Setup(unit.health.Value, unit.maxHealth.Value);
        ManaBar.Setup(unit.mana.Value, BattleConstants.MaxMana);
        Show();
        unit.AddHealthListener(this);
        unit.AddUnitManaListener(this);
    }

    public bool IsInitialized() => m_Unit is not null;

    public void UnsubscribeFromEvents()
    {
        if (m_Unit is { Exists: true, hasHealthListener: true } unit && unit.healthListener.value.Contains(this))
        {
            unit.RemoveHealthListener(this);
            unit.RemoveUnitManaListener(this);
        }
        m_Unit = null;
        Hide();
    }

    public void Show() => Object.SetActive(true);
    public void Hide() => Object.SetActive(false);
    public void OnMana(UnitEntity entity, int value) => ManaBar.SetValue(value);
    public void OnHealth(UnitEntity entity, float value) => HealthBar.SetValue(value);
}
