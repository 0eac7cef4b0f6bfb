using System.Collections;
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Shows what happens to a unit: numbers that rise, the pale colour of the fallen, and its bars.</summary>
sealed partial class UnitViewController
{
    /// <summary>The fallen and their rings keep a little of their side's colour, so that a look at the field shows which side has lost more.</summary>
    static readonly SKColor s_DeadColor = new(201, 197, 219),
        s_OwnDead = Tone.Mix(s_DeadColor, Theme.Colour("bar-health"), DeadSide), s_EnemyDead = Tone.Mix(s_DeadColor, Theme.Colour("bar-enemy"), DeadSide);
    const float DeadSide = 0.35f, DeadRing = 0.6f;

    const float CorpseFade = 1;

    /// <summary>The fallen are transparent: in the fullest fight a dozen lie between the feet of those who still stand.</summary>
    const float CorpseAlpha = 0.42f;

    /// <summary>One number after another begins at a height of its own, so that each can be read.</summary>
    static readonly float[] s_Lanes = [-0.1f, -0.45f, 0.25f];

    /// <summary>In a crowd, numbers begin so much lower, because faces are near each other. Where there is room, they begin so far beside the unit.</summary>
    const float BelowChest = 0.2f, BesideBody = 0.3f;

    readonly Comparison<int> m_ByTextType;
    int m_Lane;
    Routine? m_CorpseFade;
    readonly TextViewController?[] m_Latest = new TextViewController?[TextViewController.Kinds];

    /// <summary>Offset from the feet to the bars. It is constant, so that the bars don't nod with every step.</summary>
    Vector2 m_OverFeet;

    /// <summary>Shows the texts of this frame: the first one rises at once, the others one after another.</summary>
    public void OnTextList(UnitEntity unit, List<int> list)
    {
        if (list.Count > 1) list.Sort(m_ByTextType);
        int shown = 0;
        foreach (int id in list)
        {
            if (Contexts.fx.GetEntityWithId(id) is not { hasView: true, view.Value: TextViewController text } fx) continue;
            bool isTold = Feel(fx);
            if (m_Latest[text.Kind]?.TryAdd(text) == true) continue;
            if (!isTold)
            {
                text.End();
                continue;
            }
            // On the side away from the attacker, and near enough that it can't be taken for another unit's.
            text.Outwards = -StruckFrom;
            Vector2 aside = (Feet - Field.ToPicture(Place)) / Field.Unit;
            float beside = text.Outwards * text.Text.Measure().X / 2 / Field.Unit, lane = s_Lanes[m_Lane++ % s_Lanes.Length];
            Vector3D chest = GetBoneWorldPosition(ChestBone);
            if (m_Scene.IsCrowded)
            {
                // A unit that flinches or leaps stretches far towards its neighbour, so the number stays over its place.
                chest = chest with { X = Place.X };
                lane = lane / 2 - BelowChest;
            }
            else beside += text.Outwards * BesideBody;
            text.Position = chest + new Vector3D(beside + aside.X, lane - aside.Y, 0);
            // In a crowd a unit has only one number of each kind.
            if (m_Scene.IsCrowded) m_Latest[text.Kind]?.Leave(this);
            text.Show(shown++);
            m_Latest[text.Kind] = text;
        }
        Contexts.meta.listPool.value.Integers.Release(list);
        unit.RemoveTextList();
    }

    int CompareTexts(int first, int second) =>
        Contexts.fx.GetEntityWithId(first) is { hasText: true } a && Contexts.fx.GetEntityWithId(second) is { hasText: true } b
            ? a.text.Type.CompareTo(b.text.Type) : 0;

    public void OnCorpse(UnitEntity entity)
    {
        StopCorpseFade();
        m_CorpseFade = StartRoutine(FadeToCorpse());
        // The fallen are drawn on the ground, below everybody who stands.
        Node.SortingOrder = Field.GroundOrder + Field.OrderOf(Place);
    }

    public void OnResurrecting(UnitEntity entity)
    {
        StopCorpseFade();
        Figure.Tint = SKColors.White;
        SkeletonAnimation.Alpha = 1;
        m_Side.Alpha = 1;
        Node.SortingOrder = Field.OrderOf(Place);
    }

    SKColor DeadColour => Unit.isSidePlayer ? s_OwnDead : s_EnemyDead;

    IEnumerator FadeToCorpse()
    {
        for (float time = 0; time < CorpseFade; time += GameTime.DeltaTime)
        {
            Figure.Tint = Tone.Mix(SKColors.White, DeadColour, time / CorpseFade);
            SkeletonAnimation.Alpha = 1 - (1 - CorpseAlpha) * time / CorpseFade;
            m_Side.Alpha = 1 - (1 - DeadRing) * time / CorpseFade;
            yield return null;
        }
        Figure.Tint = DeadColour;
        SkeletonAnimation.Alpha = CorpseAlpha;
        m_Side.Alpha = DeadRing;
    }

    void StopCorpseFade()
    {
        StopRoutine(m_CorpseFade);
        m_CorpseFade = null;
    }

    void SetupCanvas()
    {
        BattleMode mode = Contexts.meta.missionConfig.value.Mode();
        if (mode == BattleMode.Siege && Unit.isSideEnemy) return;
        m_Bars = UnitCanvas.Create(Contexts, Unit, m_Scene.Layers.Bars);
        m_OverFeet = GetSkeletonSpacePosition(HeadBone) * VisualContainer.Scale * Node.Scale;
        OnMoved();
        GameStateContext game = Contexts.gameState;
        bool hidden = game.isBattleStarted
            ? Unit.isSummoning || game.healthBarViewMode.Value == HealthBarsViewMode.Hide
            : !(Unit.isSideEnemy && mode is BattleMode.Scout or BattleMode.WorldBoss);
        if (hidden) m_Bars.Hide();
        // For a boss who appears after the line-up.
        if (game.isBattleStarted && Unit.unitInfo.Data.DefaultUnitKind == UnitKind.BigBoss) SetupBossHealthBar();
    }

    public void ShowHealthBar() => m_Bars?.Show();

    public void SetupBossHealthBar()
    {
        if (!Unit.isSideEnemy || Contexts.meta.missionConfig.value.Mode() != BattleMode.WorldBoss) return;
        if (m_Scene.BattleHud.WorldBossHud is not { } boss || boss.IsInitialized()) return;
        m_Bars?.UnsubscribeFromEvents();
        (m_Bars as UnitCanvas)?.Object.Destroy();
        boss.Initialize(Contexts, Unit);
        m_Bars = boss;
    }
}
