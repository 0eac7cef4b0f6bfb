/*
 * Does no work: the constructor takes the contexts and keeps nothing.
 */
namespace Tyrmoria.Battle;

public sealed class ProjectileSystem : ISystem
{
    public ProjectileSystem(Contexts contexts) { }
}
