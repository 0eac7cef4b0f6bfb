namespace Tyrmoria.Battle;

public sealed class ProjectileDestroySystem : ISystem
{
    public ProjectileDestroySystem(Contexts contexts) { }
}
