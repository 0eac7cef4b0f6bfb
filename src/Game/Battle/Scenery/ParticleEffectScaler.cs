using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Stretches the area in which particles appear between two nodes.</summary>
sealed class ParticleEffectScaler(ParticleSystem particles) : Behaviour
{
    public Node? From { get; set; }
    public Node? To { get; set; }

    /// <summary>Width and height of the area as shares of the distance; 0 leaves that side as it is.</summary>
    public Vector2 Axis { get; set; }

    protected override void Update()
    {
        if (From is null or { IsDestroyed: true } || To is null or { IsDestroyed: true }) return;
        Vector2 from = From.WorldPosition, way = To.WorldPosition - from;
        float distance = way.Length();
        particles.WorldPosition = from + way / 2;
        if (distance > 0.00001f) particles.Rotation = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        particles.ShapeSize = new Vector2(Axis.X > 0 ? distance * Axis.X : particles.ShapeSize.X, Axis.Y > 0 ? distance * Axis.Y : particles.ShapeSize.Y);
    }
}
