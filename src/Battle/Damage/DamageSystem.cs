/*
 * Turns each damage request into lost health and consumes it. The amount is first adjusted for the
 * races of both units, then split with a protecting unit if there is one. Each part then passes
 * dodge, invulnerability, block, defence and shield, in that order, and only the remainder reaches
 * health. Mana and vampiric healing leave as new requests through GameRequests, while HealthSystem
 * reacts to the changed health and decides on death.
 */
namespace Tyrmoria.Battle;

/// <summary>Applies the damage that attacks and abilities have requested.</summary>
public sealed class DamageSystem(Contexts contexts) : ReactiveSystem<GameEntity>(contexts.game.CreateCollector(GameMatcher.Damage))
{
    /// <summary>
    /// Applied before defence: a blocked hit of 80 enters the defence formula as 40.
    /// </summary>
    const float BlockFactor = 0.5f;

    /// <summary>The highest defence that counts. Defence reduces damage by 10 %, and by 1 % more for each 100 points.</summary>
    const float MostDefence = 8000;

    BattleStatistics? Statistics => contexts.gameState.statistics.Value;

    protected override bool Filter(GameEntity message) => message is { hasDamage: true, hasSourceUnit: true, hasTargetUnit: true, isDestroyed: false };

    protected override void Execute(List<GameEntity> messages)
    {
        foreach (GameEntity message in messages)
        {
            // Marked before the checks below, so a request that they skip is consumed too.
            message.isDestroyed = true;
            if (message.damage.Value == 0) continue;
            if (contexts.unit.GetEntityWithId(message.targetUnit.Id) is not { } target || !target.IsAlive()) continue;
            // The source needs only to exist, not to be alive, so the hit of a fallen unit still
            // counts.
            if (contexts.unit.GetEntityWithId(message.sourceUnit.Id) is not { } source) continue;

            float damage = RaceDamageLogic.ApplyBonus(source.unitInfo.Data.Race, target.unitInfo.Data.Race, message.damage.Value);
            // With a Percent of 0.3, a hit of 100 costs the protector 30 and leaves 70 for the
            // target, each before its own defences.
            damage -= RedirectDamage(source, target, damage, message.damage);
            ApplyDamage(source, target, damage, message.damage);
        }
    }

    /// <summary>
    /// Redirects a share of the damage to the unit that protects the target, and returns this share. Damage among allies isn't redirected: otherwise a healer
    /// who dismisses a helper that he has summoned would strike down the protector of the squad.
    /// </summary>
    float RedirectDamage(UnitEntity source, UnitEntity target, float damage, DamageComponent kind)
    {
        if (!AreOpponents(source, target) || target.GetImpactsOfType(AbilityImpactType.RedirectDamage) is not { Count: > 0 } impacts) return 0;
        // Only the first impact in the list counts; if it is gone, the target bears the whole
        // damage.
        if (contexts.abilityImpact.GetEntityWithId(impacts[0]) is not { isDestroyed: false, hasRedirectDamage: true } impact) return 0;
        if (contexts.unit.GetEntityWithId(impact.redirectDamage.TargetUnitId) is not { } other || !other.IsAlive()) return 0;
        float share = impact.redirectDamage.Percent * damage;
        if (share == 0) return 0;
        // Goes straight to ApplyDamage, so the protector's share is never redirected a second
        // time.
        ApplyDamage(source, other, share, kind);
        FxLogic.PlaySimpleFx(contexts, other, FxConstants.HitId, false);
        return share;
    }

    void ApplyDamage(UnitEntity source, UnitEntity target, float damage, DamageComponent kind)
    {
        if (kind.Source == DamageSource.Attack && target.HasImpactsOfType(AbilityImpactType.Dodge)) return;
        if (AreOpponents(source, target)) Statistics?.LogDamageReceive(target, damage);
        // The amount is logged in full, before block and defence, but health, shield, sleep and
        // mana stay untouched.
        if (target.HasInvulnerabilityFrom(AbilityImpactType.Damage))
        {
            LogDealt(source, target, damage);
            return;
        }
        if (target.HasImpactsOfType(AbilityImpactType.Block)) damage *= BlockFactor;
        // A defence of 2000 takes off 30 %, so 200 becomes 140. At the cap 90 % is taken off, so a
        // tenth of the damage still gets through.
        damage *= 1 - (Math.Min(target.def.Value, MostDefence) + 1000) / 100 / 100;
        if (!(damage > 0)) return;

        UnitLogic.DestroyImpacts(contexts, target, AbilityImpactType.Sleep);
        GameRequests.Mana(contexts, source, BattleConstants.ManaForDamageApply);
        if (!target.hasShield) ChangeUnitHealth(source, target, damage, kind.Critical);
        else ApplyDamageToShield(source, target, damage, kind.Critical);
        // Reports the damage after block and defence, including what a shield absorbed.
        AbilityTriggerLogic.TriggerReceiveDamage(contexts, target, source, damage, kind.Source);
    }

    void ApplyDamageToShield(UnitEntity source, UnitEntity target, float damage, bool isCritical)
    {
        // A shield of 50 hit for 30 gives -20, so it stays with 20. Hit for 70 it gives 20, which
        // goes to health, and the shield is removed.
        float rest = damage - target.shield.Hp;
        if (rest < 0)
        {
            target.ReplaceShield(-rest, target.shield.ImpactId);
            LogDealt(source, target, damage);
            AddManaForDamageReceive(target, isCritical);
            return;
        }
        ChangeUnitHealth(source, target, rest, isCritical);
        UnitResetLogic.RemoveShield(contexts, target);
    }

    void ChangeUnitHealth(UnitEntity source, UnitEntity target, float damage, bool isCritical)
    {
        // Damage beyond the remaining health counts nowhere. A target already brought to zero by
        // an earlier request gives 0 here, so the first striker keeps the kill.
        damage = Math.Min(damage, target.health.Value);
        if (damage == 0) return;
        LogDealt(source, target, damage);
        target.ReplaceHealth(target.health.Value - damage);
        // HealthSystem reads this to find the killer, so it has to be set before that system runs.
        target.ReplaceLastDamage(source.id.Value);
        ApplyVampirism(source, damage);
        AddManaForDamageReceive(target, isCritical);
        contexts.fx.CreateText(isCritical ? TextType.CriticalDamage : TextType.Damage, damage, target.id.Value).AddSourceUnit(source.id.Value);
    }

    void LogDealt(UnitEntity source, UnitEntity target, float damage)
    {
        if (AreOpponents(source, target)) Statistics?.LogDamageApply(source, damage);
    }

    /// <summary>
    /// Damage among allies counts neither as dealt nor as received, for example when a unit explodes or dismisses a helper that it has summoned.
    /// </summary>
    static bool AreOpponents(UnitEntity source, UnitEntity target) => !UnitLogic.AreAlly(source, target);

    void AddManaForDamageReceive(UnitEntity target, bool isCritical) =>
        GameRequests.Mana(contexts, target, BattleConstants.ManaForDamageReceive + (isCritical ? BattleConstants.ManaForCritReceive : 0));

    void ApplyVampirism(UnitEntity source, float damage)
    {
        // The source may have died before its hit landed, and then it draws no health from it.
        if (!source.IsAlive() || source.GetImpactsOfType(AbilityImpactType.Vampirism) is not { } impacts) return;
        float heal = 0;
        foreach (int id in impacts)
            if (contexts.abilityImpact.GetEntityWithId(id) is { hasVampirism: true } impact) heal += impact.vampirism.Value * damage;
        if (heal > 0) GameRequests.Heal(contexts, source.id.Value, source.id.Value, heal);
    }
}
