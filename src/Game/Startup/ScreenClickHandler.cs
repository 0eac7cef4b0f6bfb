namespace Tyrmoria.Game;

/// <summary>A small splash of light wherever the player presses, over everything. A battle has its own on the field.</summary>
sealed class ScreenClickHandler : BehaviourOn<Canvas>
{
    const int OverDialogs = 31400, PoolSize = 4;
    const string Effect = "click";

    readonly EffectView[] m_Pool = new EffectView[PoolSize];
    int m_Next;

    /// <summary>It outlives all scenes.</summary>
    public static void Create() => new Canvas("clicks") { SortingOrder = OverDialogs, OutlivesScene = true, TakesInput = false }.Add<ScreenClickHandler>();

    protected override void OnCreated()
    {
        for (int i = 0; i < PoolSize; i++) m_Pool[i] = new EffectView("splash", Home) { Effect = Effect, Side = 0, At = Edges.Top | Edges.Left };
    }

    protected override void Update()
    {
        if (!InputState.AnyPressBegan || Scenes.ActiveName == SceneNames.Battle) return;
        EffectView splash = m_Pool[m_Next];
        m_Next = (m_Next + 1) % PoolSize;
        splash.Offset = Interface.ToUnits(InputState.PointerPosition);
        splash.Play();
    }
}
