namespace Tyrmoria.Battle.Tests;

public sealed class AttackTests
{
    readonly Arena m_Arena = new();

    [Fact]
    public void A_fighter_walks_up_and_strikes_once_each_attack_time()
    {
        UnitEntity knight = m_Arena.Player(-4, 0, ArenaRecords.Fighter), ogre = m_Arena.Enemy();
        knight.ReplaceAttackSpeed(2);
        knight.isAttackFindTarget = true;
        m_Arena.Frame();
        Assert.Equal(UnitAnimationName.Walking, knight.animation.Name);

        // Their bodies touch after 3.74 of the 6 steps, at two a second; the blow lands in the middle of its two seconds.
        m_Arena.Run(2.7f);
        Assert.Equal(1000, ogre.health.Value);
        m_Arena.Run(0.4f);
        Assert.Equal(910, ogre.health.Value, 0.01f);
        m_Arena.Run(1.6f);
        Assert.Equal(910, ogre.health.Value, 0.01f);
        m_Arena.Run(0.4f);
        Assert.Equal(820, ogre.health.Value, 0.01f);
        Assert.InRange(Vector3D.Distance(knight.position.Value, ogre.position.Value), 2.2f, 2.26f);
    }

    [Fact]
    public void An_archer_shoots_from_afar_and_strikes_weakly_up_close()
    {
        UnitEntity archer = m_Arena.Player(-5, 0, ArenaRecords.Archer), ogre = m_Arena.Enemy(5, 0);
        archer.isAttackFindTarget = true;
        m_Arena.Run(1);
        Assert.Equal(1000, ogre.health.Value);
        m_Arena.Run(0.7f);
        Assert.Equal(1000 - 100 * 0.8f * 0.9f, ogre.health.Value, 0.01f);
        Assert.Equal(-5, archer.position.Value.X);

        UnitEntity other = m_Arena.Player(4, 0, ArenaRecords.Archer);
        float before = ogre.health.Value;
        archer.isDestroyed = true;
        other.isAttackFindTarget = true;
        m_Arena.Run(0.8f);
        Assert.Equal(before - 100 * 0.25f * 0.9f, ogre.health.Value, 0.01f);
    }

    [Fact]
    public void Arrows_of_the_dead_do_no_harm()
    {
        UnitEntity archer = m_Arena.Player(-5, 0, ArenaRecords.Archer), ogre = m_Arena.Enemy(5, 0);
        archer.isAttackFindTarget = true;
        m_Arena.Run(0.7f);
        Assert.Equal(1, m_Arena.Contexts.projectile.Count);
        archer.isKilled = true;
        m_Arena.Run(1.5f);
        Assert.Equal(1000, ogre.health.Value);
        Assert.Equal(0, m_Arena.Contexts.projectile.Count);
    }

    [Fact]
    public void A_shot_at_somebody_on_the_same_spot_hits_at_once()
    {
        UnitEntity archer = m_Arena.Player(2, 0, ArenaRecords.Archer), ogre = m_Arena.Enemy();
        Assert.NotNull(ProjectileLogic.CreateProjectile(m_Arena.Contexts, "arrow", archer, ogre));
        ProjectileEntity projectile = m_Arena.Contexts.projectile.GetEntities([])[0];
        projectile.AddDamage(100, false, DamageSource.Attack);
        m_Arena.Run(0.1f);
        Assert.Equal(910, ogre.health.Value, 0.01f);
    }

    [Fact]
    public void Walkers_find_places_around_a_crowded_target()
    {
        UnitEntity ogre = m_Arena.Enemy();
        UnitEntity[] knights = [.. Enumerable.Range(0, 4).Select(i => m_Arena.Player(-6, 0.1f * i, ArenaRecords.Fighter))];
        m_Arena.Fight();
        m_Arena.Run(8);
        Assert.All(knights, knight => Assert.True(knight.IsInAttackRadius(ogre)));
        foreach (UnitEntity knight in knights)
            Assert.DoesNotContain(knights, other => other != knight && Vector3D.Distance(other.position.Value, knight.position.Value) < 0.5f);
    }

    [Fact]
    public void A_unit_turns_on_whoever_strikes_it_unless_it_is_striking_itself()
    {
        UnitEntity archer = m_Arena.Player(-5, 0, ArenaRecords.Archer), target = m_Arena.Enemy(5, 0);
        UnitEntity wolf = m_Arena.Enemy(-4, 0, ArenaRecords.Fighter);
        archer.ReplaceAttackTarget(target.id.Value);
        wolf.ReplaceAttackTarget(archer.id.Value);
        m_Arena.Run(0.7f);
        Assert.Equal(wolf.id.Value, archer.attackTarget.UnitId);
        Assert.True(archer.isRangedMelee);

        archer.ReplaceReceivedMeleeAttack(target.id.Value);
        m_Arena.Frame();
        Assert.Equal(wolf.id.Value, archer.attackTarget.UnitId);
    }

    /// <summary>Buffs and debuffs are sums: they may leave the range in which a number means something.</summary>
    [Fact]
    public void Nobody_walks_backwards_or_strikes_without_end()
    {
        UnitEntity knight = m_Arena.Player(-4, 0, ArenaRecords.Fighter), ogre = m_Arena.Enemy();
        knight.ReplaceMoveSpeed(-3);
        knight.ReplaceAttackTarget(ogre.id.Value);
        m_Arena.Run(1);
        Assert.Equal(new Vector3D(-4, 0, 0), knight.position.Value);

        knight.ReplacePosition(new(0.5f, 0, 0));
        knight.ReplaceAttackSpeed(-1);
        m_Arena.Run(1.2f);
        Assert.InRange(ogre.health.Value, 1000 - 5 * 90, 1000 - 4 * 90);
    }

    [Theory]
    [InlineData(AttackModifierClass.Any, AttackModifierAttributes.MinHp, 2)]
    [InlineData(AttackModifierClass.Any, AttackModifierAttributes.Farthest, 3)]
    [InlineData(AttackModifierClass.Any, AttackModifierAttributes.Closest, 1)]
    [InlineData(AttackModifierClass.Any, AttackModifierAttributes.Any, 0)]
    public void Units_have_their_preferences(AttackModifierClass role, AttackModifierAttributes attribute, int chosen)
    {
        UnitEntity unit = m_Arena.Player();
        UnitEntity[] enemies = [m_Arena.Enemy(3, 0), m_Arena.Enemy(1, 0),
            m_Arena.Enemy(4, 0), m_Arena.Enemy(7, 0)];
        enemies[2].ReplaceHealth(10);
        AttackModifierData modifier = new();
        modifier.Init(System.Text.Json.JsonSerializer.SerializeToElement(new { id = "m", @class = role.ToString(), attributes = attribute.ToString() }));
        unit.AddAttackModifier(modifier);
        Assert.Same(enemies[chosen], AttackModifierLogic.GetTarget(m_Arena.Contexts.meta, unit, [.. enemies]));
    }
}
