using System.Collections;
using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>Arrows that fall around a place, one after another.</summary>
sealed class AbilityFxArrowRainController : AbilityFxController
{
    const float ArrowsDelay = 0.04f;
    const string FallingArrow = "falling_arrow";

    /// <summary>Where the arrows fall, relative to the middle, in units of the field.</summary>
    static readonly Vector3D[] DefaultPositions =
    [
        new(-1.34f, 0, 1.79f), new(1.475f, 0, -1.701f), new(0, 0, 0), new(2.12f, 0, 1.01f), new(-0.73f, 0, -1.64f), new(-2.118f, 0, -0.412f)
    ];

    readonly EffectNode[] m_Arrows;
    readonly bool[] m_WasEmitting;
    Routine? m_Routine;
    float m_Time;

    public AbilityFxArrowRainController(EffectNode particles, Node field) : base(particles)
    {
        m_Arrows = [.. DefaultPositions.Select(_ => new EffectNode(FallingArrow, field) { Scale = new Vector2(Measures.FigureScale) })];
        m_WasEmitting = new bool[m_Arrows.Length];
    }

    protected override void OnMoved()
    {
        for (int i = 0; i < m_Arrows.Length; i++)
        {
            Vector3D place = Place + DefaultPositions[i];
            m_Arrows[i].Position = Field.ToPicture(place);
            m_Arrows[i].SortingOrder = Field.OrderOf(place);
        }
    }

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        foreach (EffectNode arrow in m_Arrows) arrow.SetActive(false);
        m_Routine = StartRoutine(Fall());
    }

    IEnumerator Fall()
    {
        int next = Array.FindIndex(m_Arrows, static arrow => !arrow.ActiveSelf);
        while (next >= 0 && next < m_Arrows.Length)
        {
            for (m_Time += GameTime.DeltaTime; next < m_Arrows.Length && m_Time > ArrowsDelay; m_Time -= ArrowsDelay) m_Arrows[next++].SetActive(true);
            yield return null;
        }
    }

    protected override void OnPaused(bool paused)
    {
        for (int i = 0; i < m_Arrows.Length; i++)
        {
            if (paused) m_WasEmitting[i] = m_Arrows[i] is { ActiveSelf: true, IsAlive: true };
            if (m_WasEmitting[i]) m_Arrows[i].IsPaused = paused;
        }
        if (paused) StopRoutine(m_Routine);
        else m_Routine = StartRoutine(Fall());
        base.OnPaused(paused);
    }

    public override void OnEntityDestroy()
    {
        StopRoutine(m_Routine);
        foreach (EffectNode arrow in m_Arrows)
            if (!Outlives(arrow)) arrow.Destroy();
        base.OnEntityDestroy();
    }
}
