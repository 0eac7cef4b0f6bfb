namespace Tyrmoria.Game;

/// <summary>Keeps the ends of a beam on two moving nodes.</summary>
sealed class LaserTargetScript(Line line, Node source, Node target) : Behaviour
{
    protected override void Update()
    {
        if (line.Points.Length != 2 || source.IsDestroyed || target.IsDestroyed) return;
        System.Numerics.Vector2 own = line.WorldPosition;
        line.Points[0] = source.WorldPosition - own;
        line.Points[1] = target.WorldPosition - own;
    }
}
