using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>One of the nine places where the player arranges the army.</summary>
sealed class SpawnSectorViewController : EntityView, IHighlightedListener, IHighlightedRemovedListener, ITacticsUnitListener, ITacticsUnitRemovedListener
{
    const float Side = 1.88f, HeroHeight = 1.88f;

    /// <summary>Of the place's width: beside a hero one sees who stands behind him, and grabs that one.</summary>
    const float HeroWidth = 0.75f;

    readonly SectorMark m_Mark;
    readonly BoxCollider m_Collider;

    SpawnSectorViewController(Node node)
    {
        m_Mark = new SectorMark(node);
        m_Collider = node.Add(new BoxCollider());
        TakeCellShape();
    }

    public static SpawnSectorViewController Create(FieldLayers layers)
    {
        Node node = new("sector", layers.Ground);
        return node.Add(new SpawnSectorViewController(node));
    }

    public SpawnSectorEntity Entity { get; private set; } = null!;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        Entity = (SpawnSectorEntity)entity;
        Entity.AddHighlightedListener(this);
        Entity.AddHighlightedRemovedListener(this);
        Entity.AddTacticsUnitListener(this);
        Entity.AddTacticsUnitRemovedListener(this);
        SpawnSectorsController.OnDragStarted += TakeCellShape;
        SpawnSectorsController.OnDragEnded += TakeShape;
    }

    public void OnHighlighted(SpawnSectorEntity entity) => m_Mark.IsHighlighted = true;
    public void OnHighlightedRemoved(SpawnSectorEntity entity) => m_Mark.IsHighlighted = false;
    public void OnTacticsUnit(SpawnSectorEntity entity, UnitEntity value) => TakeHeroShape();
    public void OnTacticsUnitRemoved(SpawnSectorEntity entity) => TakeCellShape();

    /// <summary>Only the place itself can be pressed.</summary>
    void TakeCellShape() => (m_Collider.Area, m_Collider.Shape) = (SectorMark.Area, null);

    /// <summary>The hero who stands there as well.</summary>
    void TakeHeroShape()
    {
        SKRect area = SectorMark.Area;
        m_Collider.Area = area with { Top = area.Top - HeroHeight * Field.Unit };
        m_Collider.Shape = at => at.Y >= area.Top || MathF.Abs(at.X - area.MidX) < area.Width / 2 * HeroWidth;
    }

    /// <summary>While a hero is dragged, only places count: the others who stand there are in nobody's way.</summary>
    void TakeShape()
    {
        if (Entity.hasTacticsUnit) TakeHeroShape();
        else TakeCellShape();
    }

    public override void OnEntityDestroy()
    {
        Entity.RemoveHighlightedListener(this);
        Entity.RemoveHighlightedRemovedListener(this);
        Entity.RemoveTacticsUnitListener(this);
        Entity.RemoveTacticsUnitRemovedListener(this);
        SpawnSectorsController.OnDragStarted -= TakeCellShape;
        SpawnSectorsController.OnDragEnded -= TakeShape;
        base.OnEntityDestroy();
    }

    /// <summary>A worn patch of ground; the one under the pointer glows.</summary>
    sealed class SectorMark(Node parent) : Node("mark", parent)
    {
        static readonly SKPaint s_Fill = new() { IsAntialias = true }, s_Edge = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 3 };

        public static SKRect Area { get; } = SKRect.Create(-Side / 2 * Tyrmoria.Core.Measures.BattleUnitX, -Side / 2 * Tyrmoria.Core.Measures.BattleUnitZ,
            Side * Tyrmoria.Core.Measures.BattleUnitX, Side * Tyrmoria.Core.Measures.BattleUnitZ);

        public bool IsHighlighted { get; set; }

        protected override void Draw(SKCanvas canvas, float alpha)
        {
            SKColor colour = IsHighlighted ? new SKColor(0xff, 0xe4, 0x7a) : SKColors.White;
            s_Fill.Color = colour.Fade(alpha * (IsHighlighted ? 0.38f : 0.16f));
            s_Edge.Color = colour.Fade(alpha * (IsHighlighted ? 0.95f : 0.5f));
            SKRect area = SKRect.Inflate(Area, -3, -3);
            canvas.DrawRoundRect(area, 16, 12, s_Fill);
            canvas.DrawRoundRect(area, 16, 12, s_Edge);
        }
    }
}
