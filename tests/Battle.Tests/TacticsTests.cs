namespace Tyrmoria.Battle.Tests;

/// <summary>The player arranges the army before the fight.</summary>
public sealed class TacticsTests : IDisposable
{
    readonly BattleController m_Controller = new();
    readonly Contexts m_Contexts = new();
    readonly Camp m_Camp = new();

    public TacticsTests()
    {
        ArenaRecords.Load();
        List<ISquad> army = HeroSquad.Army(["knight", "archer"], 1, 1);
        foreach (ISquad squad in army) m_Camp.Army.Add(squad.GetPlayerDataId()!, squad.GetFieldCellIndex());
        Services services = new(new EmptyViewService(), new SteppedTimeService(), new FirstChoice(), new SilentServerService(), m_Camp);
        m_Controller.Initialize(m_Contexts, services, Battles.Mission(BattleMode.Campaign), army, true, HealthBarsViewMode.Show, SoundMode.On);
        while (m_Contexts.gameState.state.Value != BattleState.TacticsSetup) m_Controller.Update();
    }

    public void Dispose() => m_Controller.Destroy();

    sealed class Camp : SilentGameService
    {
        public readonly Dictionary<string, int> Army = [];
        public readonly List<string> Notices = [];
        readonly ArenaGame m_Arena = new();

        public override System.Text.Json.Nodes.JsonObject? LoadUnitAnimationsData(UnitData unitData) => m_Arena.LoadUnitAnimationsData(unitData);
        public override void AddUnitToArmy(string id, int squadIndex, PlayerArmyType armyType) => Army.Add(id, squadIndex);
        public override void ChangeUnitSquad(string id, int newSquadIndex, PlayerArmyType armyType) => Army[id] = newSquadIndex;
        public override bool HasUnitInArmy(string id, PlayerArmyType armyType) => Army.ContainsKey(id);
        public override int CountUnitsInArmy(PlayerArmyType armyType) => Army.Count;
        public override bool RemoveUnitFromArmy(string id, PlayerArmyType armyType) => Army.Remove(id);
        public override void ShowLocalizedNotification(string term) => Notices.Add(term);
    }

    sealed class FirstChoice : IRandomService
    {
        public float Value() => 0;
        public int Range(int min, int max) => min;
        public bool Chance(float chance) => false;
    }

    /// <summary>Where everybody stands: the heroes' ids and cells, as the field, the sectors and the army each have them.</summary>
    string Field()
    {
        for (int i = 0; i < 3; i++) m_Controller.Update();
        Group<UnitEntity> units = m_Contexts.meta.groups.value.PlayerLiveUnits;
        string field = List(units.Select(unit => (unit.playerDataId.Value, unit.fieldCell.Index)));
        Assert.Equal(field, List(m_Contexts.spawnSector.GetEntities([]).Where(sector => sector.hasTacticsUnit)
            .Select(sector => (sector.tacticsUnit.Value.playerDataId.Value, sector.sectorIndex.Value))));
        Assert.Equal(field, List(m_Camp.Army.Select(hero => (hero.Key, hero.Value))));
        return field;
        static string List(IEnumerable<(string Id, int Cell)> heroes) =>
            string.Join(" ", heroes.OrderBy(hero => hero.Id).Select(hero => $"{hero.Id.Replace("hero of ", "")}:{hero.Cell}"));
    }

    void Select(ISquad squad, int cell) => m_Contexts.input.CreateInput(InputType.TacticsSelectUnit).AddTacticsSquad(squad, cell);

    void Drag(int from, int? to) => m_Contexts.input.CreateInput(InputType.TacticsEndDrag).AddTacticsDragResult(
        m_Contexts.spawnSector.GetEntityWithSectorIndex(from)!.tacticsUnit.Value,
        to is int cell ? m_Contexts.spawnSector.GetEntityWithSectorIndex(cell) : null);

    [Fact]
    public void Heroes_are_dragged_from_sector_to_sector()
    {
        Assert.Equal("0:0 1:1", Field());
        Drag(0, 5);
        Assert.Equal("0:5 1:1", Field());
        Drag(5, 1);
        Assert.Equal("0:1 1:5", Field());
        Drag(1, 1);
        Assert.Equal("0:1 1:5", Field());
        Drag(5, null);
        Assert.Equal("0:1", Field());
        Drag(1, null);
        Assert.Equal("0:1", Field());
        Assert.Equal(["last_army_squad_warning"], m_Camp.Notices);
    }

    [Fact]
    public void Who_is_sent_to_a_taken_place_finds_another_one()
    {
        Select(new HeroSquad("knight", 2, 1, 1), 0);
        Assert.StartsWith("0:0 1:1 2:", Field());
        Assert.Equal(3, m_Camp.Army.Values.Distinct().Count());
    }

    /// <summary>The player has let somebody else take the last hero's place.</summary>
    [Fact]
    public void The_last_hero_leaves_only_for_another_one()
    {
        HeroSquad last = new("knight", 0, 1, 1);
        Drag(1, null);
        Select(last, -1);
        Assert.Equal("0:0", Field());
        Assert.Equal(["last_army_squad_warning"], m_Camp.Notices);
        Select(last, -1);
        Select(new HeroSquad("knight", 2, 1, 1), 0);
        Assert.Equal("2:0", Field());
        Assert.Single(m_Camp.Notices);
    }

    [Fact]
    public void Chosen_heroes_join_and_leave_until_the_army_is_full()
    {
        for (int i = 2; i < 5; i++) Select(new HeroSquad("knight", i, 1, 1), i);
        Assert.Equal("0:0 1:1 2:2 3:3 4:4", Field());
        Assert.Equal(4, m_Contexts.spawnSector.GetEntities([]).Count(sector => sector.isHighlighted));

        Select(new HeroSquad("archer", 7, 1, 1), -1);
        Field();
        Assert.Equal(["army_is_full"], m_Camp.Notices);

        Select(new HeroSquad("knight", 3, 1, 1), 8);
        Assert.Equal("0:0 1:1 2:2 4:4", Field());
        Assert.DoesNotContain(m_Contexts.spawnSector.GetEntities([]), sector => sector.isHighlighted);

        Select(new HeroSquad("archer", 7, 1, 1), -1);
        Field();
        Assert.Equal(6, m_Camp.Army["hero of 7"]);
    }

    /// <summary>Cells 0 to 2 are the front, 6 to 8 the rear, each from the far edge to the near one.</summary>
    [Fact]
    public void A_chosen_hero_stands_where_he_fights_and_touches_nobody_without_need()
    {
        Assert.Equal("0:0 1:1", Field());
        Select(new HeroSquad("archer", 2, 1, 1), -1);
        Select(new HeroSquad("archer", 3, 1, 1), -1);
        Select(new HeroSquad("knight", 4, 1, 1), -1);
        Assert.Equal("0:0 1:1 2:6 3:8 4:2", Field());
    }

    [Fact]
    public void Who_comes_back_stands_where_he_stood_and_a_substitute_who_fights_alike_takes_that_place()
    {
        HeroSquad knight = new("knight", 0, 1, 1), archer = new("archer", 1, 1, 1);
        Drag(0, 7);
        Drag(1, 3);
        Assert.Equal("0:7 1:3", Field());
        Select(knight, -1);
        Assert.Equal("1:3", Field());
        Select(knight, -1);
        Assert.Equal("0:7 1:3", Field());

        // Another archer comes for the one who was carried off the field, but not for a knight; whose place is taken finds another one.
        Drag(3, null);
        Select(new HeroSquad("archer", 2, 1, 1), -1);
        Assert.Equal("0:7 2:3", Field());
        Select(archer, -1);
        Assert.Equal("0:7 1:5 2:3", Field());
    }

    /// <summary>Their figures may still be loading: nobody has appeared when the next one is chosen.</summary>
    [Fact]
    public void Heroes_chosen_in_haste_find_places_of_their_own_and_can_leave_at_once()
    {
        for (int i = 2; i < 5; i++) Select(new HeroSquad("knight", i, 1, 1), -1);
        Field();
        Assert.Equal(5, m_Camp.Army.Values.Distinct().Count());

        Select(new HeroSquad("knight", 2, 1, 1), -1);
        Field();
        for (int i = 0; i < 2; i++) Select(new HeroSquad("archer", 7, 1, 1), -1);
        Field();
        Assert.Equal(4, m_Camp.Army.Count);
    }
}
