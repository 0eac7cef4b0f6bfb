/*
 * Reacts when a projectile gets its target and creates an action with the flight time as its
 * moment of hit and the destroy delay added to its length. Position and move are added afterwards
 * for the visible flight only; the hit hangs on the action, not on the arrival.
 */
namespace Tyrmoria.Battle;

/// <summary>Launches projectiles. The visible projectile arrives at the moment of the hit.</summary>
public sealed class ProjectileSystem(Contexts contexts) : ReactiveSystem<ProjectileEntity>(contexts.projectile.CreateCollector(ProjectileMatcher.TargetUnit))
{
    const float DefaultSpeed = 10;
    const string FromBone = "fire_place", ToBone = "hit_effect";

    protected override bool Filter(ProjectileEntity projectile) => projectile is { hasTargetUnit: true, hasProjectileData: true, isDestroyed: false };

    protected override void Execute(List<ProjectileEntity> projectiles)
    {
        foreach (ProjectileEntity projectile in projectiles)
        {
            UnitEntity? source = projectile.hasSourceUnit ? contexts.unit.GetEntityWithId(projectile.sourceUnit.Id) : null;
            UnitEntity? target = contexts.unit.GetEntityWithId(projectile.targetUnit.Id);
            // Without both units there is no distance to measure, so the projectile is dropped
            // before an action is created for it.
            if (source is null || target is null) projectile.isDestroyed = true;
            else Launch(projectile, source, target);
        }
    }

    void Launch(ProjectileEntity projectile, UnitEntity source, UnitEntity target)
    {
        ProjectileData data = projectile.projectileData.Value;
        // A distance of 6 at speed 12 takes 0.5 seconds; with speed 0 the default of 10 makes it
        // 0.6 and avoids a division by zero.
        float seconds = data.IsInstant ? data.HitTime
            : Vector3D.Distance(source.position.Value, target.position.Value) / (data.Speed > 0 ? data.Speed : DefaultSpeed);
        ActionEntity action = contexts.action.CreateAction(seconds + data.DestroyDelay, seconds);
        action.AddActionType(ActionType.Projectile);
        action.AddProjectile(projectile.id.Value);

        // Without a flight time or without the figures of both units there is no flight to show.
        if (data.IsInstant || seconds <= 0 || !source.hasUnitViewController || !target.hasUnitViewController) return;
        Vector3D from = source.unitViewController.Value.GetBoneWorldPosition(FromBone), to = target.unitViewController.Value.GetBoneWorldPosition(ToBone);
        projectile.AddPosition(from);
        // The bones can be farther apart than the unit positions, so the speed is worked out anew:
        // 7 in 0.5 seconds gives 14.
        projectile.AddMove(to, Vector3D.Distance(from, to) / seconds);
    }
}
