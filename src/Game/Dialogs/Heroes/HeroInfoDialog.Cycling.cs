namespace Tyrmoria.Game;

/// <summary>The arrows lead from hero to hero. If the player has lost the hero who is shown, another one takes his place.</summary>
public sealed partial class HeroInfoDialog
{
    public enum CyclingMode { None = 0, Army = 1, Collection = 2 }

    [FromLayout] RoundButton m_ButtonArrowLeft = null!;
    [FromLayout] RoundButton m_ButtonArrowRight = null!;

    readonly List<UnitInfo> m_UnitsCircleList = [];
    CyclingMode m_CyclingMode;
    UnitInfo? m_Risen;

    bool IsLost => m_Unit?.m_DbId is { } id && PlayerProfile.Instance.GetHero(id) is null;

    void BeginCycle(CyclingMode mode, IReadOnlyList<UnitInfo>? circle)
    {
        m_CyclingMode = mode;
        m_UnitsCircleList.Clear();
        if (circle is not null && mode == CyclingMode.Army) m_UnitsCircleList.AddRange(circle);
        m_ButtonArrowLeft.SetActive(mode != CyclingMode.None);
        m_ButtonArrowRight.SetActive(mode != CyclingMode.None);
    }

    void EndCycle()
    {
        m_UnitsCircleList.Clear();
        m_CyclingMode = CyclingMode.None;
    }

    void OnClickLeft() => Cycle(-1);
    void OnClickRight() => Cycle(1);

    void Cycle(int step)
    {
        if (m_Unit is null || m_CyclingMode == CyclingMode.None) return;
        if ((m_UnitsCircleList.Count > 0 ? NextOwned(step) : NextKind(m_Unit, step)) is { } next) UpdateView(next);
    }

    /// <summary>Passes over heroes whom the player has given away meanwhile.</summary>
    UnitInfo? NextOwned(int step)
    {
        int count = m_UnitsCircleList.Count, at = m_UnitsCircleList.IndexOf(m_Unit!);
        for (int tried = 0; tried < count; tried++)
        {
            at += step;
            at = at < 0 ? count - 1 : at % count;
            if (PlayerProfile.Instance.GetHero(m_UnitsCircleList[at].m_DbId) is { } hero) return hero;
        }
        return null;
    }

    /// <summary>The next one among all heroes of the game, who are ordered by race.</summary>
    static UnitInfo? NextKind(UnitInfo shown, int step)
    {
        List<UnitData> all = UnitsDataStorage.Instance.GetHeroesByRace();
        if (all.Count == 0) return null;
        int at = all.FindIndex(kind => kind.Id == shown.GameDataId) + step;
        return new(all[at < 0 ? all.Count - 1 : at % all.Count]);
    }

    [Listens(typeof(UnitInfo), nameof(UnitInfo.OnRankChanged))]
    void OnRankChanged(UnitInfo hero)
    {
        m_Risen = hero;
        LookForUnit();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnHeroesCollectionChanged))]
    void LookForUnit() => FrameLoop.OncePerFrame(m_LeaveLost ??= LeaveLost);
    Action? m_LeaveLost;

    /// <summary>If the shown hero was spent on another hero's rank, that other hero is shown; if he was released, the next one.</summary>
    void LeaveLost()
    {
        (UnitInfo? risen, m_Risen) = (m_Risen, null);
        if (!IsShown() || !IsLost) return;
        if (risen is not null) UpdateView(risen);
        else Cycle(1);
        if (IsLost) Hide();
    }
}
