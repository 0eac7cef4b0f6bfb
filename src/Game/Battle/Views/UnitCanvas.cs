using System.Collections;
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Health, shield and mana over a unit's head.</summary>
sealed class UnitCanvas : Behaviour, IUnitBars, IHealthListener, IKilledListener, IShieldListener, IShieldRemovedListener, IResurrectingRemovedListener,
    ISummoningRemovedListener, IUnitManaListener, IHealthBarViewModeListener
{
    const float Width = 66, BossWidth = 104, Height = 10, ManaHeight = 7, OverHead = 8;
    const int OverAll = 100_000;

    /// <summary>The skull of a unit that falls lies on its body, at this share of the head's height. Over the head it would soon hang in the air.</summary>
    const float OnBody = 0.3f;

    /// <summary>Offset of the skull towards the side from which the last blow came. The number of the blow is on the other side.</summary>
    const float BesideNumber = 21;

    /// <summary>Seconds for which the skull stays, until the unit is seen to fall.</summary>
    const float EmptySeconds = 0.7f;

    readonly Contexts m_Contexts;
    readonly UnitEntity m_Unit;
    readonly HealthBar HealthBar;
    Vector2 m_Feet, m_Head;
    int m_Order;
    readonly UnitProgressBar ManaBar;

    UnitCanvas(Contexts contexts, UnitEntity unit, Node node)
    {
        m_Contexts = contexts;
        m_Unit = unit;
        Number = unit.id.Value;
        float width = unit.unitInfo.Data.DefaultRadius == UnitRadius.Big ? Width : BossWidth;
        Bar mana = new("mana", node) { Width = width - 6, Height = ManaHeight, Tone = "bar-mana", Position = new Vector2(0, ManaHeight / 2 - 1.5f) };
        ManaBar = mana.Add(new UnitProgressBar());
        HealthBar = new HealthBar(SKRect.Create(-width / 2, -Height, width, Height), node);
    }

    public static UnitCanvas Create(Contexts contexts, UnitEntity unit, Node bars)
    {
        Node node = new("unit bars", bars);
        UnitCanvas canvas = node.Add(new UnitCanvas(contexts, unit, node));
        canvas.Initialize();
        (bars.Get<BarRoom>() ?? bars.Add(new BarRoom())).Add(canvas);
        return canvas;
    }

    void Initialize()
    {
        HealthBar.Setup(m_Unit.isSidePlayer, m_Unit.health.Value, m_Unit.maxHealth.Value);
        ManaBar.Setup(m_Unit.mana.Value, BattleConstants.MaxMana);
        m_Unit.AddHealthListener(this);
        m_Unit.AddKilledListener(this);
        m_Unit.AddShieldListener(this);
        m_Unit.AddShieldRemovedListener(this);
        m_Unit.AddResurrectingRemovedListener(this);
        m_Unit.AddSummoningRemovedListener(this);
        m_Unit.AddUnitManaListener(this);
        m_Contexts.gameState.healthBarViewModeEntity?.AddHealthBarViewModeListener(this);
    }

    public void UnsubscribeFromEvents()
    {
        m_Unit.RemoveHealthListener(this);
        m_Unit.RemoveKilledListener(this);
        m_Unit.RemoveShieldListener(this);
        m_Unit.RemoveShieldRemovedListener(this);
        m_Unit.RemoveResurrectingRemovedListener(this);
        m_Unit.RemoveSummoningRemovedListener(this);
        m_Unit.RemoveUnitManaListener(this);
        m_Contexts.gameState.healthBarViewModeEntity?.RemoveHealthBarViewModeListener(this);
    }

    /// <summary>Where the bars belong. <see cref="Room"/> is the height that they get among their neighbours.</summary>
    public Vector2 Wanted { get; private set; }
    public float Room { get; set; }
    public int Number { get; }
    public bool IsInDanger => HealthBar.IsInDanger || HealthBar.IsEmpty;

    /// <summary>The side of the last blow: -1 is the left one, 1 the right one.</summary>
    public int StruckFrom { get; set; }

    /// <summary>How far they have moved up to make room.</summary>
    public float Lift
    {
        get;
        set
        {
            field = value;
            ((Node)Object).Position = Wanted - new Vector2(0, value);
        }
    }

    /// <summary>Moves the bars along with the unit, over all units that stand near.</summary>
    public void Place(Vector2 feet, Vector2 head, int order)
    {
        (m_Feet, m_Head, m_Order) = (feet, head, order);
        Place();
    }

    void Place()
    {
        Node node = (Node)Object;
        Wanted = m_Feet + (HealthBar.IsEmpty ? new Vector2(BesideNumber * StruckFrom, m_Head.Y * OnBody) : new Vector2(m_Head.X, m_Head.Y - OverHead));
        node.Position = Wanted - new Vector2(0, Lift);
        node.SortingOrder = IsInDanger ? m_Order + OverAll : m_Order;
    }

    public void OnHealth(UnitEntity entity, float value)
    {
        HealthBar.UpdateValue(value, m_Unit.hasShield ? m_Unit.shield.Hp : 0);
        ManaBar.Object.SetActive(!HealthBar.IsEmpty);
        Place();
    }

    public void OnShield(UnitEntity entity, float hp, int impactId) => HealthBar.UpdateValue(m_Unit.health.Value, hp);
    public void OnShieldRemoved(UnitEntity entity) => HealthBar.UpdateValue(m_Unit.health.Value, 0);
    public void OnMana(UnitEntity entity, int value) => ManaBar.SetValue(value);
    public void OnKilled(UnitEntity entity) => StartRoutine(HideEmpty());

    IEnumerator HideEmpty()
    {
        yield return Wait.Seconds(EmptySeconds);
        if (!m_Unit.IsAlive()) Hide();
    }

    public void OnResurrectingRemoved(UnitEntity entity) => Show();
    public void OnSummoningRemoved(UnitEntity entity) => Show();

    public void OnHealthBarViewMode(GameStateEntity entity, HealthBarsViewMode value)
    {
        if (!m_Unit.IsAlive() || m_Unit.isSummoning || !m_Contexts.gameState.isBattleStarted) return;
        if (value == HealthBarsViewMode.Hide) Hide();
        else Show();
    }

    public void Show()
    {
        if (m_Contexts.gameState.healthBarViewMode.Value == HealthBarsViewMode.Hide) return;
        Object.SetActive(true);
        HealthBar.Show();
    }

    public void Hide()
    {
        HealthBar.Hide();
        Object.SetActive(false);
    }
}
