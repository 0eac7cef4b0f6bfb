namespace Tyrmoria.Game;

/// <summary>Spins what is thrown: an axe, a bottle.</summary>
sealed class ProjectileRotator(Node model) : Behaviour
{
    /// <summary>Degrees a second.</summary>
    public float Speed { get; set; }

    protected override void Update() => model.Rotation += Speed * GameTime.DeltaTime;
}
