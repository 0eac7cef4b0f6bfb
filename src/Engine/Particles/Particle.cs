using System.Numerics;

namespace Tyrmoria.Engine;

public struct Particle
{
    public Vector2 Position, Velocity;
    public float Size, Turn, Spin;

    /// <summary>Share of its life that has passed; it is gone at 1.</summary>
    public float Age;
    public float Lifetime;
}
