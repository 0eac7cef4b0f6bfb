using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Announces heavy blows of enemies: the enemy has a sign over his head, and the heroes whom he will hit stand in a red ring.</summary>
sealed class AimMarks(Contexts contexts) : Behaviour
{
    const string Aims = "takes_aim", Struck = "aimed_at";

    readonly Dictionary<UnitViewController, EffectNode> m_Aiming = [], m_Aimed = [];
    readonly List<UnitEntity> m_Enemies = [], m_Struck = [];
    readonly HashSet<UnitViewController> m_Marked = [];
    readonly List<UnitViewController> m_Over = [];

    protected override void Update()
    {
        GameStateContext game = contexts.gameState;
        m_Enemies.Clear();
        m_Struck.Clear();
        if (game is { hasState: true, state.Value: BattleState.StageInProgress })
        {
            foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyLiveUnits)
            {
                int before = m_Struck.Count;
                BlowAhead.AddStruck(contexts, enemy, m_Struck);
                if (m_Struck.Count > before) m_Enemies.Add(enemy);
            }
        }
        Show(m_Aiming, m_Enemies, Aims);
        Show(m_Aimed, m_Struck, Struck);
    }

    void Show(Dictionary<UnitViewController, EffectNode> shown, List<UnitEntity> units, string effect)
    {
        m_Marked.Clear();
        foreach (UnitEntity unit in units)
        {
            if (unit is not { hasView: true, view.Value: UnitViewController view } || !m_Marked.Add(view)) continue;
            if (!shown.ContainsKey(view)) shown[view] = Mark(view, effect);
        }
        m_Over.Clear();
        foreach ((UnitViewController view, EffectNode mark) in shown)
        {
            mark.IsPaused = contexts.gameState.isPause;
            if (!m_Marked.Contains(view)) m_Over.Add(view);
        }
        foreach (UnitViewController view in m_Over)
            if (shown.Remove(view, out EffectNode? mark) && !mark.IsDestroyed) mark.Stop();
    }

    static EffectNode Mark(UnitViewController view, string effect)
    {
        EffectNode mark = new(effect, view.VisualContainer) { EndsAlone = true, SortingOrder = 3 };
        if (effect == Aims) mark.Position = view.GetSkeletonSpacePosition(UnitViewController.HeadBone);
        mark.Play();
        return mark;
    }
}
