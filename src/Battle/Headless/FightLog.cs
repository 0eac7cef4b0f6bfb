using System.Globalization;

namespace Tyrmoria.Battle;

/// <summary>Writes a log of a battle that people can read. The same battle always gives exactly the same text.</summary>
/// <param name="name">returns the displayed name of a unit or ability, given the key of its text</param>
public sealed partial class FightLog(TextWriter output, Func<string, string> name) : EmptyViewService
{
    readonly Dictionary<int, string> m_Names = [];
    readonly Dictionary<string, int> m_Namesakes = [];
    HeadlessBattle m_Battle = null!;
    AbilityUses m_Abilities = null!;

    /// <summary>Runs the battle to its end and logs it.</summary>
    public void Run(HeadlessBattle battle)
    {
        m_Battle = battle;
        m_Abilities = new AbilityUses(battle.Contexts, this);
        BattleState last = BattleState.None;
        while (!battle.IsOver)
        {
            battle.Step();
            m_Abilities.Execute();
            if (battle.State == last) continue;
            last = battle.State;
            if (last == BattleState.StageStart) WriteStage(battle.Contexts);
        }
        Write(battle.IsVictory ? "Victory" : "Defeat");
    }

    void Write(string text) => output.Write(string.Create(CultureInfo.InvariantCulture, $"{m_Battle.Seconds,6:F1}  {text}\n"));

    void WriteStage(Contexts contexts)
    {
        GroupsComponent groups = contexts.meta.groups.value;
        Write($"Stage {contexts.gameState.stage.Current} of {contexts.gameState.stage.Max}: {Units(groups.PlayerUnits)} against {Units(groups.EnemyUnits)}");
        string Units(Group<UnitEntity> units) => string.Join(", ", units.Select(unit => $"{NameOf(unit.id.Value)} ({Number(unit.health.Value)})"));
    }

    string NameOf(int unitId) => m_Names.GetValueOrDefault(unitId, "somebody");
    static string Number(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    public override IView? LoadUnit(UnitEntity unit)
    {
        string ofKind = name(unit.unitInfo.Data.Name ?? unit.unitInfo.Data.Id);
        int count = m_Namesakes[ofKind] = m_Namesakes.GetValueOrDefault(ofKind) + 1;
        m_Names[unit.id.Value] = count == 1 ? ofKind : $"{ofKind} {count}";
        if (unit.hasSummon) Write($"{NameOf(unit.summon.OwnerId)} summons {NameOf(unit.id.Value)} ({Number(unit.health.Value)})");
        return new UnitView(this, unit);
    }

    /// <summary>Called for every number that would rise over a unit.</summary>
    public override IView? LoadText(FxEntity fx)
    {
        UnitEntity unit = m_Battle.Contexts.unit.GetEntityWithId(fx.targetUnit.Id)!;
        string who = NameOf(unit.id.Value), by = NameOf(Attacker(fx, unit)), value = Number(fx.text.Value);
        Write(fx.text.Type switch
        {
            TextType.Damage => $"{by} hits {who} for {value}, {Number(unit.health.Value)} left",
            TextType.CriticalDamage => $"{by} hits {who} hard for {value}, {Number(unit.health.Value)} left",
            TextType.Heal => $"{who} is healed by {value} to {Number(unit.health.Value)}",
            _ => $"{who} resists"
        });
        return null;
    }

    /// <summary>
    /// Finds the attacker who caused a number. If several attackers hit in one frame, their requests are still there, in the order of the numbers. If some
    /// requests had no effect, this order is unknown, and the last attacker is named for all numbers.
    /// </summary>
    int Attacker(FxEntity fx, UnitEntity unit)
    {
        int target = unit.id.Value;
        List<GameEntity> requests = m_Battle.Contexts.game.GetEntities([]).FindAll(request =>
            request is { hasDamage: true, hasTargetUnit: true, hasSourceUnit: true } && request.targetUnit.Id == target);
        List<FxEntity> numbers = m_Battle.Contexts.fx.GetEntities([]).FindAll(text =>
            text is { hasText: true, hasTargetUnit: true } && text.targetUnit.Id == target && text.text.Type is (TextType.Damage or TextType.CriticalDamage));
        if (requests.Count == numbers.Count && numbers.Contains(fx)) return requests[numbers.IndexOf(fx)].sourceUnit.Id;
        return unit.hasLastDamage ? unit.lastDamage.UnitId : requests is [.., { } last] ? last.sourceUnit.Id : -1;
    }

    /// <summary>Logs each use of an ability once: when its cast begins or, without a cast, when it is applied.</summary>
    sealed class AbilityUses(Contexts contexts, FightLog log) : ReactiveSystem<AbilityEntity>(contexts.ability.CreateCollector(AbilityMatcher.AbilityState))
    {
        readonly HashSet<int> m_Casting = [];

        protected override bool Filter(AbilityEntity ability) => ability.hasAbilityInfo && ability.ActivationType() != AbilityActivationType.Passive;

        protected override void Execute(List<AbilityEntity> abilities)
        {
            foreach (AbilityEntity ability in abilities)
            {
                AbilityState? state = ability.hasAbilityState ? ability.abilityState.Value : null;
                if (state == AbilityState.Triggered) continue;
                bool isKnown = state == AbilityState.Cast ? !m_Casting.Add(ability.id.Value) : m_Casting.Remove(ability.id.Value);
                if (!isKnown) log.Write($"{log.NameOf(ability.owner.UnitId)} uses {log.NameOfAbility(ability)}");
            }
        }
    }

    string NameOfAbility(AbilityEntity ability) => name(ability.abilityInfo.Data.Name ?? ability.abilityInfo.Data.Id);
}
