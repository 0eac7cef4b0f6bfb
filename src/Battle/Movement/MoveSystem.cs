/*
 * Each Execute steps the moving units and then the moving projectiles by speed times frame time,
 * through one generic method for both. The move component keeps an entity in these groups, so
 * removing it on arrival ends the movement.
 */
namespace Tyrmoria.Battle;

/// <summary>Moves units and projectiles towards their destinations.</summary>
public sealed class MoveSystem(Contexts contexts) : IExecuteSystem
{
    readonly Group<UnitEntity> _units = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.Move, UnitMatcher.Active)
        .NoneOf(UnitMatcher.Killed, UnitMatcher.Corpse, UnitMatcher.Destroyed));
    readonly Group<ProjectileEntity> m_Projectiles = contexts.projectile.GetGroup(ProjectileMatcher.Move.NoneOf(ProjectileMatcher.Destroyed));
    /// <summary>
    /// GetEntities copies the group into these buffers, so the loops are not disturbed when
    /// RemoveMove takes an entity out of the group.
    /// </summary>
    readonly List<UnitEntity> m_UnitBuffer = new(32);
    readonly List<ProjectileEntity> m_ProjectileBuffer = new(24);

    public void Execute()
    {
        float delta = contexts.gameState.deltaTime.Value;
        if (_units.Count > 0)
            foreach (UnitEntity unit in _units.GetEntities(m_UnitBuffer)) Move(unit, delta);
        if (m_Projectiles.Count > 0)
            foreach (ProjectileEntity projectile in m_Projectiles.GetEntities(m_ProjectileBuffer)) Move(projectile, delta);
    }

    static void Move<TEntity>(TEntity entity, float delta) where TEntity : IMovableEntity
    {
        if (!entity.hasPosition)
        {
            entity.RemoveMove();
            return;
        }
        Vector3D target = entity.move.Target;
        // MoveTowards doesn't overshoot: with speed 4 and a delta of 0.1, a target 0.3 away is
        // reached exactly, so the equality test below can succeed.
        Vector3D position = Vector3D.MoveTowards(entity.position.Value, target, entity.move.Speed * delta);
        entity.ReplacePosition(position);
        if (position == target) entity.RemoveMove();
    }
}
