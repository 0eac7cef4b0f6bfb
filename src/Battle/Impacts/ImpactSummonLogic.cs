/*
 * Places summoned units on the field and hands each over as a spawn entity. Apply measures a point
 * from the unit that carries the impact, in the direction the caster faces, and moves it inside
 * the field. It then works out one level and lifetime for the whole group and calls CreateSpawn
 * for each position. An unknown unit, a missing caster or a field that is too small ends it with
 * nothing created.
 */
namespace Tyrmoria.Battle;

/// <summary>Creates new units around a point in front of the caster.</summary>
public static class ImpactSummonLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        impact.isDestroyed = true;
        AbilityImpactSummonData data = (AbilityImpactSummonData)impact.impactInfo.Data;
        int level = ability.abilityInfo.Level;
        int amount = data.m_Amount.Value(level);
        if (amount <= 0 || contexts.meta.config.value.Units.GetById(data.m_UnitId) is not { } summoned) return;
        if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is not { } caster) return;

        float radius = UnitLogic.CalculateColliderRadius(summoned.DefaultRadius);
        Vector3D place = unit.position.Value;
        // Both radii together put the two units edge to edge; the offset for the level is added to
        // that.
        float ahead = radius + unit.colliderRadius.Value + data.m_SpawnOffsetX.Value(level);
        float x = caster.isFlipped ? place.X - ahead : place.X + ahead;
        float z = place.Z + data.m_SpawnOffsetZ.Value(level);
        // A single unit needs its own radius around the point. A group stands on a circle of that
        // radius, so it reaches one radius further.
        float space = amount == 1 ? radius : 2 * radius;
        if (!TryFit(ref x, space, BattleConstants.FieldHalfWidth) || !TryFit(ref z, space, BattleConstants.FieldHalfHeight)) return;

        int summonLevel = CalculateSummonLevel(contexts, ability, data);
        float lifetime = data.m_Lifetime.Value(level);
        for (int i = 0; i < amount; i++)
        {
            // Spreads the group evenly, starting at the largest Z: two units stand at 90 and 270
            // degrees, three at 90, 210 and 330.
            float angle = (90 + i * 360f / amount) * MathUtils.Deg2Rad;
            Vector3D position = amount == 1
                ? new(x, place.Y, z)
                : new(x + radius * (float)Math.Cos(angle), place.Y, z + radius * (float)Math.Sin(angle));
            CreateSpawn(contexts, caster, summoned, summonLevel, lifetime, position);
        }
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
    }

    /// <summary>Moves a coordinate inside the field. False if the field is too small.</summary>
    static bool TryFit(ref float value, float space, float half)
    {
        if (space > half) return false;
        // With a half size of 10 and a space of 2 the range is -8 to 8, so 11 becomes 8.
        value = MathUtils.Clamp(value, space - half, half - space);
        return true;
    }

    public static int CalculateSummonLevel(Contexts contexts, AbilityEntity ability, AbilityImpactSummonData data) => data.m_LevelSource switch
    {
        AbilitySummonLevel.Ability => ConvertAbilityToSummonLevel(ability.abilityInfo.Level),
        AbilitySummonLevel.Caster => contexts.unit.GetEntityWithId(ability.owner.UnitId)?.unitInfo.Level ?? 1,
        _ => 1
    };

    /// <summary>
    /// Level 3 gives 70 and level 10 gives 210; a level outside 1 to 10 comes back unchanged.
    /// </summary>
    public static int ConvertAbilityToSummonLevel(int abilityLevel) => abilityLevel switch
    {
        1 => 25,
        2 => 50,
        >= 3 and <= 10 => 10 + 20 * abilityLevel,
        _ => abilityLevel
    };

    public static void CreateSpawn(Contexts contexts, UnitEntity caster, UnitData summonData, int level, float lifetime, Vector3D position)
    {
        GlobalData global = contexts.meta.config.value.Global;
        // The level sets the rank, and the rank sets the level of the attack.
        int rank = global.GetUnitMaxRank(level);
        int attackLevel = global.GetUnitAbilityMaxLevelByRank(rank);

        SpawnEntity spawn = contexts.spawn.CreateEntity();
        spawn.AddSummon(caster.id.Value);
        spawn.isSidePlayer = caster.isSidePlayer;
        spawn.isSideEnemy = caster.isSideEnemy;
        spawn.isFlipped = caster.isFlipped;
        spawn.AddPosition(position);
        spawn.AddLifetime(lifetime);
        spawn.AddUnitPreset(summonData.Id, level, rank, attackLevel, null, null, null);
    }
}
