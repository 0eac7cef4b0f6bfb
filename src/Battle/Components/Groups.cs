/*
 * Holds ready-made groups of units, abilities, impacts and effects, so that rules needn't search
 * the contexts themselves. The field initializers request the groups from the contexts when the
 * component is created, so the contexts must exist by then. Live, Active and MayFire build the
 * matchers that several groups share, which keeps the rule for both sides the same.
 */
namespace Tyrmoria.Battle;

/// <summary>The sets of units and abilities that many rules go through, always up to date.</summary>
[Meta, Unique]
public sealed class GroupsComponent(Contexts contexts)
{
    /// <summary>
    /// Filters by side alone, so units that aren't active, are dead or are marked as destroyed
    /// count too.
    /// </summary>
    public readonly Group<UnitEntity> PlayerUnits = contexts.unit.GetGroup(UnitMatcher.SidePlayer);
    public readonly Group<UnitEntity> EnemyUnits = contexts.unit.GetGroup(UnitMatcher.SideEnemy);

    /// <summary>The units that are alive and on the field.</summary>
    public readonly Group<UnitEntity> PlayerLiveUnits = contexts.unit.GetGroup(Live(UnitMatcher.SidePlayer));
    public readonly Group<UnitEntity> EnemyLiveUnits = contexts.unit.GetGroup(Live(UnitMatcher.SideEnemy));

    /// <summary>The units on the field, including the dead ones.</summary>
    public readonly Group<UnitEntity> PlayerActiveUnits = contexts.unit.GetGroup(Active(UnitMatcher.SidePlayer));
    public readonly Group<UnitEntity> EnemyActiveUnits = contexts.unit.GetGroup(Active(UnitMatcher.SideEnemy));

    /// <summary>
    /// Neither Active nor the absence of Destroyed is checked here, unlike in the live and active
    /// groups.
    /// </summary>
    public readonly Group<UnitEntity> PlayerResurrectingUnits = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.SidePlayer, UnitMatcher.Resurrecting));
    public readonly Group<UnitEntity> EnemyResurrectingUnits = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.SideEnemy, UnitMatcher.Resurrecting));
    public readonly Group<UnitEntity> PlayerSummoningUnits = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.SidePlayer, UnitMatcher.Summoning));
    public readonly Group<UnitEntity> EnemySummoningUnits = contexts.unit.GetGroup(UnitMatcher.AllOf(UnitMatcher.SideEnemy, UnitMatcher.Summoning));

    /// <summary>Abilities that may fire when a unit anywhere dies, becomes a corpse or casts.</summary>
    public readonly Group<AbilityEntity> TriggerActivationUnitDeath = contexts.ability.GetGroup(MayFire(AbilityMatcher.ActivationUnitDeath));
    public readonly Group<AbilityEntity> TriggerActivationUnitCorpse = contexts.ability.GetGroup(MayFire(AbilityMatcher.ActivationUnitCorpse));
    public readonly Group<AbilityEntity> TriggerActivationUnitCast = contexts.ability.GetGroup(MayFire(AbilityMatcher.ActivationUnitCast));

    /// <summary>
    /// Leaves out a taunt as soon as it is marked as destroyed, even while its entity still exists.
    /// </summary>
    public readonly Group<AbilityImpactEntity> ImpactTaunt =
        contexts.abilityImpact.GetGroup(AbilityImpactMatcher.Taunt.NoneOf(AbilityImpactMatcher.Destroyed));

    /// <summary>Effects that several impacts on one unit share.</summary>
    public readonly Group<FxEntity> SharedFx = contexts.fx.GetGroup(FxMatcher.References);

    /// <summary>
    /// Picks by the side asked for; to get a unit's opponents, pass the opposite of its own side.
    /// </summary>
    public Group<UnitEntity> LiveUnits(bool isPlayer) => isPlayer ? PlayerLiveUnits : EnemyLiveUnits;
    public Group<UnitEntity> ActiveUnits(bool isPlayer) => isPlayer ? PlayerActiveUnits : EnemyActiveUnits;

    /// <summary>
    /// Killed and Corpse are both excluded, so a unit leaves the group with the first of them. One
    /// with Active and Corpse is missing here but still matches the Active rule below.
    /// </summary>
    static Matcher<UnitEntity> Live(Matcher<UnitEntity> side) =>
        UnitMatcher.AllOf(side, UnitMatcher.Active).NoneOf(UnitMatcher.Killed, UnitMatcher.Corpse, UnitMatcher.Destroyed);

    static Matcher<UnitEntity> Active(Matcher<UnitEntity> side) =>
        UnitMatcher.AllOf(side, UnitMatcher.Active).NoneOf(UnitMatcher.Destroyed);

    /// <summary>
    /// Cooldown isn't part of the rule: an ability that is still cooling down stays in these
    /// groups, and whoever fires it has to check that separately.
    /// </summary>
    static Matcher<AbilityEntity> MayFire(Matcher<AbilityEntity> activation) =>
        activation.NoneOf(AbilityMatcher.Deactivated, AbilityMatcher.Destroyed, AbilityMatcher.Completed);
}
