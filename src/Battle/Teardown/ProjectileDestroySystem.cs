namespace Tyrmoria.Battle;

public sealed class ProjectileDestroySystem(Contexts contexts) : DestroyedSystem<ProjectileEntity>(contexts, contexts.projectile, ProjectileMatcher.Destroyed)
{
    protected override void Release(ProjectileEntity projectile)
    {
        if (projectile.hasView) projectile.view.Value.OnEntityDestroy();
    }
}
