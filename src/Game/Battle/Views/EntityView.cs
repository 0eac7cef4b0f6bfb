using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>Shows an entity of the battle. It follows the place and size that the battle gives the entity.</summary>
abstract class EntityView : Behaviour, IView
{
    protected Contexts Contexts { get; private set; } = null!;
    protected Node Node => (Node)Object;

    /// <summary>The entity's last known place in the battle.</summary>
    public Vector3D Place { get; private set; }

    public Vector3D Position
    {
        set
        {
            Place = value;
            Node.Position = Field.ToPicture(value);
            Node.SortingOrder = Field.OrderOf(value);
            OnMoved();
        }
    }

    public virtual float Scale { set => Node.Scale = new Vector2(value); }

    protected virtual void OnMoved() { }

    public virtual void Initialize(Contexts contexts, Entity entity) => Contexts = contexts;

    public virtual void OnEntityDestroy()
    {
        if (Object is { IsDestroyed: false }) Object.Destroy();
    }
}
