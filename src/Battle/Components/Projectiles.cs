/*
 * Lets a projectile entity carry the ProjectileData object that describes it.
 */
namespace Tyrmoria.Battle;

[Projectile]
public sealed class ProjectileDataComponent : IComponent { public ProjectileData Value = null!; }
