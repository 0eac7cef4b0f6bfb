/*
 * Lines up units of one size in a row next to a reference unit and lets the arrow keys page
 * through them. Initialize starts Load, which gathers the units, spawns the reference and shows
 * the first page. ShowPage clears the enemies, moves back if asked, and spawns as many units as
 * fit. _unitIndex is the next unit to show and m_First the first one of the present page; turning
 * back relies on both.
 */
using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>All units of one size, a page at a time, beside a well-known unit. The arrow keys turn the pages.</summary>
sealed class UnitsDebugPreview(Label label) : Behaviour
{
    const float Edge = 6.22f, FieldTop = 4, Begins = 0.1f;

    readonly List<UnitData> _units = [];
    Contexts? _contexts;
    int _unitIndex, m_First;
    bool m_WasLeft, m_WasRight;

    public UnitRadius ReferenceRadius { get; init; }
    public UnitRadius TargetRadius { get; init; }

    public void Initialize(Contexts contexts)
    {
        _contexts = contexts;
        _units.Clear();
        _unitIndex = 0;
        StartRoutine(Load());
    }

    /// <summary>The unit that the others are compared with.</summary>
    static string? ReferenceUnit(UnitRadius radius) => radius switch
    {
        UnitRadius.Big => Cast.Saril,
        UnitRadius.Boss => "b8e9fec2-c530-4590-b281-e8f895e926e0",
        UnitRadius.BigBoss => "e7bc558f-dece-49cf-88b1-0d6ec6ba234e",
        _ => null,
    };

    IEnumerator Load()
    {
        yield return Wait.Seconds(Begins);
        // Units without a figure in the art library are left out, so the total in the label counts
        // only those that can be shown.
        foreach (UnitData unit in UnitsDataStorage.Instance.Records)
            if (unit.DefaultRadius == TargetRadius && unit.TemplateName is { } figure && ArtLibrary.Shared.HasFigure(figure)) _units.Add(unit);
        float radius = UnitLogic.CalculateColliderRadius(ReferenceRadius);
        // The reference joins the player's side; ShowPage removes only enemies, so it stays while
        // pages turn.
        if (ReferenceUnit(ReferenceRadius) is { } reference) Spawn(reference, new(-Edge, 0, FieldTop - radius), isPlayer: true);
        ShowPage(forward: true);
    }

    protected override void Update()
    {
        (bool left, bool right) = (InputState.IsHeld(Key.Left), InputState.IsHeld(Key.Right));
        // A page turns when the key is released, so holding it down doesn't race through the
        // pages. If both keys are released in the same frame, right wins.
        if (m_WasRight && !right) ShowPage(forward: true);
        else if (m_WasLeft && !left) ShowPage(forward: false);
        (m_WasLeft, m_WasRight) = (left, right);
    }

    void Spawn(string unitId, Vector3D place, bool isPlayer)
    {
        SpawnEntity spawn = _contexts!.spawn.CreateEntity();
        spawn.AddUnitPreset(unitId, 1, 1, 1, null, null, null);
        spawn.AddPosition(place);
        spawn.isSidePlayer = isPlayer;
        spawn.isSideEnemy = !isPlayer;
    }

    void ShowPage(bool forward)
    {
        if (_contexts is null) return;
        if (_units.Count == 0)
        {
            Tell("Empty units list!");
            return;
        }
        foreach (UnitEntity unit in _contexts.meta.groups.value.EnemyUnits.GetEntities([])) unit.isDestroyed = true;
        // Units that are still loading would otherwise appear on the next page.
        foreach (SpawnEntity spawn in _contexts.spawn.GetEntities([]))
            if (spawn.isSideEnemy) spawn.isDestroyed = true;
        // The row begins at the right edge of the reference unit, whose centre is at -Edge.
        float radius = UnitLogic.CalculateColliderRadius(TargetRadius), begin = UnitLogic.CalculateColliderRadius(ReferenceRadius) - Edge;
        if (!forward) TurnBack(PageSize(begin, radius));

        m_First = _unitIndex;
        for (float right = begin + 2 * radius; right <= Edge; right += 2 * radius)
        {
            if (_unitIndex >= _units.Count)
            {
                Tell("Cycle completed to right!");
                break;
            }
            // "right" is the right edge of the unit's slot, so its centre lies one radius further
            // left.
            Spawn(_units[_unitIndex++].Id, new(right - radius, 0, FieldTop - radius), isPlayer: false);
        }
        label.Text = $"[{m_First + 1} - {_unitIndex}] from {_units.Count}";
    }

    void TurnBack(int page)
    {
        // Counts from the start of the present page, not from _unitIndex, which is already past
        // its end: from a page that starts at 10, with five units to a page, it goes to 5. Below
        // zero it stops at the first unit.
        _unitIndex = m_First - page;
        if (_unitIndex >= 0) return;
        _unitIndex = 0;
        Tell("Cycle completed to left!");
    }

    /// <summary>
    /// Must step exactly as the loop in ShowPage does, or turning back would skip or repeat units.
    /// With begin -5.22 and radius 1 the right edges are -3.22, -1.22, 0.78, 2.78 and 4.78, which
    /// makes five. The radius must be above zero, or the loop would not end.
    /// </summary>
    public static int PageSize(float begin, float radius)
    {
        int count = 0;
        for (float right = begin + 2 * radius; right <= Edge; right += 2 * radius) count++;
        return count;
    }

    static void Tell(string text) => UIManager.Instance?.ShowNotifyPopup(text);
}
