/*
 * Turns each preloaded spawn request into a unit entity: side and record first, then attributes,
 * abilities, figure and, for a summoned unit, the summoning state. The order matters, since later
 * steps read what earlier ones put on the unit, such as unitInfo for the abilities and the clips
 * for the summoning animation. Presets on the request, such as health, mana or cooldowns, take the
 * place of calculated or default values.
 */
namespace Tyrmoria.Battle;

/// <summary>Creates the units whose assets have been loaded.</summary>
public sealed class UnitSpawnSystem(Contexts contexts) : ReactiveSystem<SpawnEntity>(contexts.spawn.CreateCollector(SpawnMatcher.Preloaded))
{
    protected override bool Filter(SpawnEntity spawn) => spawn is { isPreloaded: true, hasUnitPreset: true, isDestroyed: false };

    protected override void Execute(List<SpawnEntity> spawns)
    {
        MetaContext meta = contexts.meta;
        foreach (SpawnEntity spawn in spawns)
        {
            // The request is marked before the lookups, so it is used up even if the unit has no
            // record or no complete animations.
            spawn.isDestroyed = true;
            if (meta.config.value.Units.GetById(spawn.unitPreset.DataId) is { } data
                && meta.config.value.Animations.Get(meta.services.value.Game, data) is { } animations)
                Spawn(spawn, data, animations);
        }
    }

    void Spawn(SpawnEntity spawn, UnitData data, UnitAnimations animations)
    {
        UnitEntity unit = contexts.unit.CreateEntity();
        unit.AddAnimationsData(animations.Clips);
        unit.AddStepSpeed(animations.StepSpeed);
        unit.isSidePlayer = spawn.isSidePlayer;
        unit.isSideEnemy = spawn.isSideEnemy;
        if (spawn.hasPlayerDataId) unit.AddPlayerDataId(spawn.playerDataId.Value);
        unit.AddUnitInfo(data, spawn.unitPreset.Level, spawn.unitPreset.Rank, spawn.unitPreset.AttackLevel);
        unit.isHero = spawn.isHero;

        AddAttributes(spawn, unit);
        AddAbilities(spawn, unit);
        AddFigure(spawn, unit, data);
        if (spawn.isAddDamageInvulnerability) UnitLogic.AddInvulnerability(contexts, unit, AbilityInvulnerabilityType.Damage);
        if (spawn.hasSummon) AddSummon(spawn, unit);
        else unit.isFlipped = unit.isSideEnemy;
    }

    void AddAttributes(SpawnEntity spawn, UnitEntity unit)
    {
        MetaContext meta = contexts.meta;
        (IReadOnlyCollection<IWornItem>? equipment, List<EquipmentSetData>? sets) = (spawn.unitPreset.Equipment, spawn.unitPreset.EquipmentSets);
        float maximum = spawn.hasMaxHpPreset ? spawn.maxHpPreset.Value : AttributesLogic.CalculateHp(unit, equipment, sets, meta);
        // Without a preset the unit starts at full health.
        float health = spawn.hasHpPreset ? spawn.hpPreset.Value : maximum;
        unit.AddHealth(health);
        // A preset health above the maximum raises the maximum: 120 health with a calculated 100
        // gives 120 of 120.
        unit.AddMaxHealth(Math.Max(maximum, health));
        unit.AddDef(AttributesLogic.CalculateDef(unit, equipment, sets, meta));
        unit.AddAttackDamage(AttributesLogic.CalculateAttackDamage(unit, equipment, sets, meta));
        unit.AddCrit(AttributesLogic.CalculateCrit(unit, equipment, sets, meta), AttributesLogic.CalculateCritMult(unit, equipment, sets, meta));
        unit.AddFort(AttributesLogic.CalculateFort(unit, equipment, sets, meta));
        unit.AddAccuracy(AttributesLogic.CalculateAccuracy(unit, equipment, sets, meta));
        unit.AddMoveSpeed(AttributesLogic.CalculateMoveSpeed(unit));
        unit.AddAttackSpeed(AttributesLogic.CalculateAttackSpeed(unit));
        unit.AddMana(spawn.hasMana ? spawn.mana.Value : 0);
    }

    /// <summary>Summoned units have the abilities of their record, at the level of their attack; all other units bring a list.</summary>
    void AddAbilities(SpawnEntity spawn, UnitEntity unit)
    {
        ListPool<int> pool = contexts.meta.listPool.value.Integers;
        List<int> abilities = pool.Claim();
        // Passed by reference through the loops below: the first ultimate that is created turns it
        // off, and CreateAbility gets false for the rest.
        bool allowUltimate = true;
        if (spawn.hasSummon)
        {
            // The abilities of a summoned unit start deactivated, and no cooldown presets apply to
            // them.
            foreach (string id in unit.unitInfo.Data.Abilities)
                if (AddAbility(unit, abilities, id, unit.unitInfo.AttackLevel, ref allowUltimate) is { } ability) ability.isDeactivated = true;
        }
        else
        {
            // A list preset on the request replaces the one in the unit preset entirely, and if
            // both are null the loop does nothing. A cooldown preset of 0 still replaces the
            // ability's cooldown, while a negative one leaves it as created.
            foreach (IAbilityInfo preset in (spawn.hasAbilitiesPreset ? spawn.abilitiesPreset.List : spawn.unitPreset.Abilities) ?? [])
                if (AddAbility(unit, abilities, preset.DataId(), preset.Level(), ref allowUltimate) is { } ability && preset.CooldownPreset() >= 0)
                    ability.ReplaceCooldown(preset.CooldownPreset());
        }
        // From here the pooled list belongs to the unit's component. An empty list is never
        // attached, so it has to go back to the pool at once.
        if (abilities.Count > 0) unit.AddAbilities(abilities);
        else pool.Release(abilities);
    }

    /// <summary>A unit has at most one ultimate.</summary>
    AbilityEntity? AddAbility(UnitEntity unit, List<int> abilities, string id, int level, ref bool allowUltimate)
    {
        // An ability that isn't created leaves allowUltimate as it was, so a later ultimate still
        // gets its chance.
        if (AbilityLogic.CreateAbility(contexts, unit, id, level, allowUltimate) is not { } ability) return null;
        if (ability.abilityInfo.Data.IsUltimate()) allowUltimate = false;
        // The unit keeps ids, not entities, so whoever reads the list has to look each ability up.
        abilities.Add(ability.id.Value);
        return ability;
    }

    void AddFigure(SpawnEntity spawn, UnitEntity unit, UnitData data)
    {
        unit.AddAnimation(UnitAnimationName.Idle);
        unit.AddColliderRadius(UnitLogic.CalculateColliderRadius(data.DefaultRadius));
        unit.AddScale(data.HeightFactor);
        unit.AddAsset(data.GetTemplateAssetPath());
        unit.isRanged = data.IsRanged();
        // Reads the isRanged flag set just above, so these two lines must keep their order.
        unit.shouldAttackTargetInLine = !unit.isRanged && !spawn.hasSummon;
        if (contexts.meta.config.value.AttackModifiers.GetById(data.AttackModifierId) is { } modifier) unit.AddAttackModifier(modifier);
        // A cell wins over a position. UnitPlaceInFieldSystem, which comes next in SpawnSystems,
        // reacts to the cell and sets the position from it.
        if (spawn.hasFieldCell) unit.AddFieldCell(spawn.fieldCell.Index);
        else if (spawn.hasPosition) unit.AddPosition(spawn.position.Value);
    }

    void AddSummon(SpawnEntity spawn, UnitEntity unit)
    {
        unit.AddSummon(spawn.summon.OwnerId);
        // A summoned unit takes its flip from the request, where other units are flipped by their
        // side.
        unit.isFlipped = spawn.isFlipped;
        if (spawn.hasLifetime) unit.AddLifetime(spawn.lifetime.Value);
        // A unit without a summoning clip skips the summoning state and stays in the idle
        // animation.
        if (!unit.animationsData.Clips.TryGetValue(UnitAnimationName.Summon, out AnimationClipData clip)) return;
        unit.isSummoning = true;
        // The action lasts as long as the clip, which ties the summoning to what is seen.
        UnitLogic.StartAction(contexts, unit, ActionType.UnitSummon, clip.Duration);
        // AddFigure has already added the idle animation, so this must replace the component;
        // adding it a second time would throw.
        unit.ReplaceAnimation(UnitAnimationName.Summon);
    }
}
