namespace Tyrmoria.Game;

/// <summary>Spins a thrown object, such as an axe or a bottle.</summary>
sealed class ProjectileRotator(Node model) : Behaviour
{
    /// <summary>Degrees a second.</summary>
    public float Speed { get; set; }

    protected override void Update() => model.Rotation += Speed * GameTime.DeltaTime;
}
