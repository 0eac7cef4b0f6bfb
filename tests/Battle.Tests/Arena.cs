using System.Text.Json;

namespace Tyrmoria.Battle.Tests;

/// <summary>
/// A fight without a mission: units stand where the test puts them, with the plain numbers of <see cref="ArenaRecords"/>,
/// and chance is what the test says. Abilities are written as designers write them.
/// <code>
/// using Arena arena = new();
/// UnitEntity witch = arena.Player("every 5s → foe: Stun 2s"), ogre = arena.Enemy();
/// arena.Run(1);
/// Assert.True(ogre.HasStun());
/// </code>
/// </summary>
sealed class Arena : IDisposable, IRandomService, ITimeService
{
    public const float FrameSeconds = 1f / 32;

    readonly BattleController m_Controller = new();
    int m_Players, m_Enemies;

    public Arena(bool isAutoBattle = true, IViewService? view = null)
    {
        ArenaRecords.Load();
        Contexts.gameState.isBattleStarted = true;
        Services services = new(view ?? new EmptyViewService(), this, this, new SilentServerService(), new ArenaGame());
        m_Controller.Initialize(Contexts, services, new EmptyMission(), [], isAutoBattle, HealthBarsViewMode.Hide, SoundMode.Off);
        Contexts.gameState.ReplaceState(BattleState.StageInProgress);
    }

    public Contexts Contexts { get; } = new();

    /// <summary>What every draw gives: a chance of at least this much succeeds.</summary>
    public float Luck { get; set; } = 0.5f;

    /// <summary>A hero of the player. The first stands in the middle and faces the first enemy, four steps away.</summary>
    public UnitEntity Player(params ReadOnlySpan<string> abilities) => Spawn(true, ArenaRecords.Dummy, new(-2, 0, -2 * m_Players++), abilities);

    public UnitEntity Enemy(params ReadOnlySpan<string> abilities) => Spawn(false, ArenaRecords.Dummy, new(2, 0, -2 * m_Enemies++), abilities);

    public UnitEntity Player(float x, float z, string record = ArenaRecords.Dummy) => Spawn(true, record, new(x, 0, z), []);
    public UnitEntity Enemy(float x, float z, string record = ArenaRecords.Dummy) => Spawn(false, record, new(x, 0, z), []);

    UnitEntity Spawn(bool isPlayer, string record, Vector3D position, ReadOnlySpan<string> abilities)
    {
        SpawnEntity spawn = Contexts.spawn.CreateEntity();
        spawn.isSidePlayer = isPlayer;
        spawn.isSideEnemy = !isPlayer;
        spawn.isHero = true;
        spawn.AddUnitPreset(record, 0, 0, 0, null, null, null);
        spawn.AddPosition(position);
        int before = Contexts.unit.Count;
        Frame();
        Assert.Equal(before + 1, Contexts.unit.Count);
        UnitEntity unit = Contexts.unit.GetEntities([])[^1];
        foreach (string sentence in abilities) Give(unit, sentence);
        return unit;
    }

    /// <summary>Another ability for a unit. Ready at once, whatever its sentence says.</summary>
    public AbilityEntity Give(UnitEntity unit, string sentence, Action<System.Text.Json.Nodes.JsonObject>? change = null)
    {
        AbilityData data = ArenaRecords.Ability(sentence, change);
        AbilityEntity ability = Contexts.ability.CreateEntity();
        ability.AddAbilityInfo(data, 1);
        ability.AddOwner(unit.id.Value);
        AbilityLogic.PrepareAbility(ability);
        if (ability.hasCooldown) ability.ReplaceCooldown(0);
        List<int> abilities = unit.hasAbilities ? unit.abilities.List : Contexts.meta.listPool.value.Integers.Claim();
        abilities.Add(ability.id.Value);
        unit.ReplaceAbilities(abilities);
        return ability;
    }

    /// <summary>The ability does what it does, without a cast and whatever its owner can do.</summary>
    public void Apply(AbilityEntity ability)
    {
        ability.ReplaceAbilityState(AbilityState.Apply);
        Frame();
    }

    /// <summary>What is claimed from the pools and not given back: the same before and after, when nobody forgets anything.</summary>
    public string PoolsInUse()
    {
        ListPoolComponent lists = Contexts.meta.listPool.value;
        return $"units {lists.Units.InUse}, ids {lists.Integers.InUse}, lists of ids {lists.IntegerLists.InUse}, abilities {lists.Abilities.InUse}, "
            + $"impacts {Contexts.meta.dictionaryPool.IntListInt.InUse}, protections {Contexts.meta.pools.value.Invulnerability.InUse}";
    }

    /// <summary>Everybody looks for somebody to attack.</summary>
    public void Fight()
    {
        foreach (UnitEntity unit in Contexts.unit.GetEntities([])) unit.isAttackFindTarget = true;
    }

    public void Frame() => m_Controller.Update();

    public void Run(float seconds)
    {
        for (int frames = (int)MathF.Round(seconds / FrameSeconds); frames > 0; frames--) Frame();
    }

    public void Dispose() => m_Controller.Destroy();

    float IRandomService.Value() => Luck;
    int IRandomService.Range(int min, int max) => min;
    bool IRandomService.Chance(float chance) => chance >= Luck;
    float ITimeService.GetFrameDeltaTime() => FrameSeconds;
    void ITimeService.ClearTimeScale() { }
    void ITimeService.SetTimeScale() { }

    sealed class EmptyMission : MissionConfig
    {
        public override BattleMode Mode() => BattleMode.Test;
        public override BattleBackgroundType FieldBackground() => BattleBackgroundType.Default;
        public override int MaxStages() => 1;
        public override float StageTimeLimit(int stageNumber) => 600;
    }
}
