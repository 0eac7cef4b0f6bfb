namespace Tyrmoria.Battle;

public static class ProjectileLogic
{
    /// <summary>Null if there is no such projectile. The caller adds what it carries: damage or an ability.</summary>
    public static ProjectileEntity? CreateProjectile(Contexts contexts, string? dataId, UnitEntity source, UnitEntity target)
    {
        if (contexts.meta.config.value.Projectiles.GetById(dataId) is not { } data) return null;
        ProjectileEntity projectile = contexts.projectile.CreateEntity();
        projectile.AddProjectileData(data);
        projectile.AddAsset(data.GetTemplatePath());
        projectile.AddSourceUnit(source.id.Value);
        projectile.AddTargetUnit(target.id.Value);
        projectile.AddScale(source.scale.Value);
        return projectile;
    }
}
