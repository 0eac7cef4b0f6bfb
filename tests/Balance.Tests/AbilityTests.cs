using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance.Tests;

public class AbilityTests
{
    static AbilityData Bash(Action<JsonObject>? change = null)
    {
        SmallBalance.Load(document => change?.Invoke(document.Record("abilities", "bash")));
        return AbilitiesDataStorage.Instance.GetById("bash")!;
    }

    static AbilityImpactData? Impact(string json) => AbilityImpactData.Create(JsonDocument.Parse(json).RootElement);

    [Fact]
    public void An_ability_holds_whom_it_reaches_and_what_it_does()
    {
        AbilityData bash = Bash();
        AbilityEffectData effect = bash.Effects.Single();
        Assert.Equal(("cast_0", "hit", "arrow"), (bash.Animation, bash.FxId, bash.ProjectileId));
        Assert.Equal([AbilityImpactType.Damage, AbilityImpactType.Stun], effect.m_Impacts.Select(impact => impact.ImpactType));
        Assert.Equal(effect.m_Impacts[0].m_InternalId + 1, effect.m_Impacts[1].m_InternalId);
        Assert.Equal([1, 1, 2, 3, 3], new[] { 0, 1, 2, 3, 9 }.Select(effect.m_MaxObjects.Value));
        Assert.Equal(0, effect.m_Shape.m_Angle.Value(4));

        AbilityPriorityModifierData bosses = effect.m_Object.m_PriorityModifier!;
        Assert.Equal((-1, -1, 1, 0), (bosses.Compare(UnitKind.BossEnemy, UnitKind.Hero), bosses.Compare(UnitKind.Hero, UnitKind.Soldier),
            bosses.Compare(UnitKind.Soldier, UnitKind.Hero), bosses.Compare(UnitKind.Soldier, UnitKind.Soldier)));
    }

    [Fact]
    public void Numbers_in_lists_convert_as_those_of_keys()
    {
        AbilityData bash = Bash(bash =>
        {
            bash["effects"]![0]!["max_objects"] = JsonNode.Parse("""[1.0, "2", 3.5]""");
            bash["cooldown"] = JsonNode.Parse("""["8.5", true]""");
        });
        Assert.Equal([1, 2, 4], bash.Effects[0].m_MaxObjects.m_Data);
        Assert.Equal([8.5f, 1], bash.Cooldown.m_Data);
    }

    [Fact]
    public void Only_a_passive_ability_shows_no_cast()
    {
        AbilityData passive = Bash(bash => bash["activation"]!["type"] = 0);
        Assert.Equal((null, null, null), (passive.Animation, passive.FxId, passive.ProjectileId));
        AbilityData gone = Bash(bash => bash["activation"]!["type"] = 8);
        Assert.Null(gone.Activation);
        Assert.Equal("cast_0", gone.Animation);
    }

    [Fact]
    public void Impacts_read_what_their_kind_needs()
    {
        Assert.Null(Impact("""{"type": 999}"""));
        Assert.IsType<AbilityImpactHealData>(Impact("""{"value": []}"""));

        AbilityImpactData debuff = Impact(
            """{"type": 5, "attribute": 2, "stacks": [3], "duration": [4], "value": [0.5], "unit_vfx": 2}""")!;
        Assert.Equal((AbilityImpactType.Debuff, true, "unit2"), (debuff.ImpactType, debuff.HasStatus(), debuff.m_UnitFx));
        Assert.Equal((4, 3), (((IImpactOverTimeData)debuff).Duration(1), ((IImpactOverTimeData)debuff).MaxStacks(1)));

        IImpactOverTimeData silence = (IImpactOverTimeData)Impact("""{"type": 8, "value": [3], "duration": [9]}""")!;
        Assert.Equal((3, 1), (silence.Duration(1), silence.MaxStacks(1)));

        var redirect = (AbilityImpactRedirectDamageData)Impact("""{"type": 17, "value": [1.5, -0.2], "duration": [1]}""")!;
        Assert.Equal([1, 0, 0], new[] { 1, 2, 3 }.Select(redirect.m_DamagePercent.Value));
        Assert.Equal(0, ((AbilityImpactResurrectData)Impact("""{"type": 11, "value": []}""")!).m_Value.Value(1));
    }

    [Fact]
    public void Effects_that_never_end_and_wishes_for_nothing_are_left_out()
    {
        SmallBalance.Load(document =>
        {
            document["visual_effects"]!.AsArray().Add(new JsonObject { ["id"] = "endless" });
            document["attack_modifiers"]!.AsArray().Add(new JsonObject { ["id"] = "none", ["class"] = 7, ["attributes"] = "any" });
            document["attack_modifiers"]!.AsArray().Add(new JsonObject { ["id"] = "tanks", ["class"] = "tank", ["attributes"] = "any" });
        });
        Assert.False(VFxDataStorage.Instance.HasData("endless"));
        Assert.False(AttackModifiersStorage.Instance.HasData("none"));
        Assert.Equal(BattleRole.Tank, AttackModifiersStorage.Instance.GetById("tanks")!.GetClassRole());
        Assert.Equal(BattleRole.Unknown, AttackModifiersStorage.Instance.GetById("nearest")!.GetClassRole());
    }
}
