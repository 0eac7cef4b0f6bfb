using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>One of the nine places where the player arranges the army.</summary>
sealed class SpawnSectorViewController : EntityView, IHighlightedListener, IHighlightedRemovedListener, ITacticsUnitListener, ITacticsUnitRemovedListener
{
    const float Side = 1.88f, HeroHeight = 1.88f;

    /// <summary>Width of a hero as a share of the place's width. Beside him, the hero behind him can be seen and pressed.</summary>
    const float HeroWidth = 0.75f;

    readonly SectorMark m_Mark;
    readonly BoxCollider m_Collider;
    bool m_IsDragged;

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
        SpawnSectorsController.OnDragStarted += OnDragStarted;
        SpawnSectorsController.OnDragEnded += OnDragEnded;
    }

    /// <summary>
    /// In a full squad the free places are marked as well, because a hero of the squad can move there. Only the place under
    /// a dragged hero, or that of a pressed one, glows: a free place that glows would look like room for one more hero.
    /// </summary>
    public void OnHighlighted(SpawnSectorEntity entity) => m_Mark.Sign = m_IsDragged || entity.hasTacticsUnit ? SectorSign.Meant : SectorSign.WayTo;
    public void OnHighlightedRemoved(SpawnSectorEntity entity) => m_Mark.Sign = SectorSign.None;
    public void OnTacticsUnit(SpawnSectorEntity entity, UnitEntity value) => TakeHeroShape();
    public void OnTacticsUnitRemoved(SpawnSectorEntity entity) => TakeCellShape();

    /// <summary>Lets only the place itself be pressed.</summary>
    void TakeCellShape() => (m_Collider.Area, m_Collider.Shape) = (SectorMark.Area, null);

    /// <summary>Lets the hero who stands on the place be pressed as well.</summary>
    void TakeHeroShape() => (m_Collider.Area, m_Collider.Shape) = (s_WithHero, IsHeroOrPlace);

    static readonly SKRect s_WithHero = SectorMark.Area with { Top = SectorMark.Area.Top - HeroHeight * Field.Unit };

    static bool IsHeroOrPlace(Vector2 at) => at.Y >= SectorMark.Area.Top || MathF.Abs(at.X) < SectorMark.Area.Width / 2 * HeroWidth;

    /// <summary>Whether the hero of this place is seen at this point of the field's nodes, also while only places can be pressed.</summary>
    public bool IsHeroAt(Vector2 point) => Entity.hasTacticsUnit && Matrix3x2.Invert(((Node)Object).WorldMatrix, out Matrix3x2 back)
        && Vector2.Transform(point, back) is var at && s_WithHero.Contains(at.X, at.Y) && IsHeroOrPlace(at);

    /// <summary>How high above their place heroes have head, body and feet, and how large these are.</summary>
    static readonly (float Height, float Size)[] s_Body = [(1.43f, 0.6f), (0.78f, 0.42f), (0.1f, 0.28f)];

    /// <summary>Distance to the nearest of these parts, relative to its size: a face is larger than a foot.</summary>
    public float BodyDistance(Vector2 point) => s_Body.Min(part =>
        Vector2.Distance(point, ((Node)Object).WorldPosition - new Vector2(0, part.Height * Field.Unit)) / part.Size);

    /// <summary>While a hero is dragged, only places can be hit, so that other heroes aren't in the way.</summary>
    void OnDragStarted()
    {
        m_IsDragged = true;
        TakeCellShape();
    }

    void OnDragEnded()
    {
        m_IsDragged = false;
        if (Entity.hasTacticsUnit) TakeHeroShape();
        else TakeCellShape();
    }

    public override void OnEntityDestroy()
    {
        Entity.RemoveHighlightedListener(this);
        Entity.RemoveHighlightedRemovedListener(this);
        Entity.RemoveTacticsUnitListener(this);
        Entity.RemoveTacticsUnitRemovedListener(this);
        SpawnSectorsController.OnDragStarted -= OnDragStarted;
        SpawnSectorsController.OnDragEnded -= OnDragEnded;
        base.OnEntityDestroy();
    }

    enum SectorSign { None, WayTo, Meant }

    /// <summary>The mark of a place on the ground. The chosen place glows, and footprints mark those to which a hero can move.</summary>
    sealed class SectorMark(Node parent) : Node("mark", parent)
    {
        static readonly SKPaint s_Fill = new() { IsAntialias = true }, s_Edge = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 3 };

        public static SKRect Area { get; } = SKRect.Create(-Side / 2 * Tyrmoria.Core.Measures.BattleUnitX, -Side / 2 * Tyrmoria.Core.Measures.BattleUnitZ,
            Side * Tyrmoria.Core.Measures.BattleUnitX, Side * Tyrmoria.Core.Measures.BattleUnitZ);

        /// <summary>Two steps towards the enemy, each a heel and a sole, around the middle of the place.</summary>
        static readonly SKRect[] s_Steps =
        [
            SKRect.Create(-27, -12, 9, 8), SKRect.Create(-16, -14, 20, 11), SKRect.Create(-5, 4, 9, 8), SKRect.Create(6, 3, 20, 11)
        ];

        public SectorSign Sign { get; set; }

        protected override void Draw(SKCanvas canvas, float alpha)
        {
            bool isMeant = Sign == SectorSign.Meant;
            SKColor colour = isMeant ? new SKColor(0xff, 0xe4, 0x7a) : SKColors.White;
            s_Fill.Color = colour.Fade(alpha * (isMeant ? 0.38f : 0.16f));
            s_Edge.Color = colour.Fade(alpha * (isMeant ? 0.95f : 0.5f));
            SKRect area = SKRect.Inflate(Area, -3, -3);
            canvas.DrawRoundRect(area, 16, 12, s_Fill);
            canvas.DrawRoundRect(area, 16, 12, s_Edge);
            if (Sign != SectorSign.WayTo) return;
            s_Fill.Color = SKColors.White.Fade(alpha * 0.6f);
            foreach (SKRect part in s_Steps) canvas.DrawOval(part, s_Fill);
        }
    }
}
