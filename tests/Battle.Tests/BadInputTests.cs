using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

/// <summary>What cannot be used is left out, and the battle still ends.</summary>
public sealed class BadInputTests
{
    public BadInputTests() => ArenaRecords.Load();

    sealed class Game(Func<UnitData, string?> clips) : SilentGameService
    {
        readonly ArenaGame m_Arena = new();
        public override JsonObject? LoadUnitAnimationsData(UnitData unitData) =>
            clips(unitData) is { } text ? JsonNode.Parse(text) as JsonObject : m_Arena.LoadUnitAnimationsData(unitData);
        public override ISquad? CreateSquadForDungeon(JsonObject squadInfo) =>
            (string?)squadInfo["heroDbId"] == "sold" ? null : new HeroSquad("knight", (int?)squadInfo["fieldCell"] ?? 0, 10, 1);
    }

    static void AssertEnds(HeadlessBattle battle)
    {
        using (battle)
        {
            for (int frames = 0; !battle.IsOver; frames++)
            {
                Assert.True(frames < 20000, $"It stands still in {battle.State}");
                battle.Step();
            }
        }
    }

    [Fact]
    public void Unknown_units_and_empty_armies_do_not_hold_a_battle_up()
    {
        IMissionConfig mission = Battles.Mission(BattleMode.Campaign);
        AssertEnds(new(mission, [], 1, game: new ArenaGame()));
        AssertEnds(new(mission, HeroSquad.Army(["nobody", "knight", ""], 1, 1), 1, game: new ArenaGame()));
        AssertEnds(new(mission, [new HeroSquad("knight", -3, 1, 1), new HeroSquad("archer", 900, -5, 99)], 1, game: new ArenaGame()));
    }

    [Theory]
    [InlineData("{}"), InlineData("""{"animations":[]}"""), InlineData("""{"animations":["""
        + """{"name":"idle"}],"step_speed":1}"""), InlineData("""{"animations":7,"step_speed":1}""")]
    public void Units_without_complete_clips_stay_out(string clips)
    {
        using HeadlessBattle battle = Battles.Start(Battles.Mission(BattleMode.Campaign), game: new Game(unit => unit.Id == "archer" ? clips : null));
        while (battle.State != BattleState.StageInProgress) battle.Step();
        Assert.Equal(["knight", "knight"], battle.Contexts.meta.groups.value.PlayerUnits.Select(unit => unit.unitInfo.Data.Id));
        battle.Run();
    }

    /// <summary>A dummy is seen in its place, and that one can do all that a fight needs.</summary>
    [Theory]
    [InlineData(null, null), InlineData("{ bad", null), InlineData("[]",
        null), InlineData("""{"rig":"gone"}""", null), InlineData("""{"rig":7,"rig":8}""", null)]
    [InlineData("{}", """{"attack_melee":5,"walking":{"len":"x"},"idle":{"len":1}}"""), InlineData("{}",
        """{"walking":{"len":1,"keys":{"foot_f.x":3}}}"""), InlineData("{}", "")]
    public void A_figure_whose_files_make_no_sense_can_fight(string? recipe, string? clips)
    {
        string name = string.Concat($"figure {recipe} {clips}".Where(char.IsLetter)),
            usual = ContentFolder.Root, folder = Directory.CreateTempSubdirectory("art").FullName;
        foreach (string kind in (string[])["recipes", "rigs", "clips"]) Directory.CreateDirectory(Path.Combine(folder, "art", kind));
        File.Copy(Path.Combine(usual, "art/rigs/humanoid.json"), Path.Combine(folder, "art/rigs/humanoid.json"));
        File.WriteAllText(Path.Combine(folder, "art/clips/humanoid.json"), clips ?? File.ReadAllText(Path.Combine(usual, "art/clips/humanoid.json")));
        if (recipe is not null) File.WriteAllText(Path.Combine(folder, $"art/recipes/{name}.json"), recipe);
        UnitData unit = new();
        unit.Init(JsonSerializer.SerializeToElement(ArenaRecords.Unit(name)));
        ContentFolder.Root = folder;
        try
        {
            UnitAnimations animations = UnitAnimations.Read(ClipTimes.Load(unit))!;
            foreach (string clip in (string[])["walking", "attack_melee", "attack_range"]) Assert.True(animations.Clips[clip].Duration > 0, clip);
            Assert.InRange(animations.Clips["attack_melee"].Hit, 0.1f, 0.5f);
        }
        finally
        {
            ContentFolder.Root = usual;
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public void Units_that_can_do_nothing_fight_until_time_is_up() =>
        AssertEnds(Battles.Start(Battles.Mission(BattleMode.Campaign), game: new Game(_ => """{"animations":[],"step_speed":0}""")));

    [Theory]
    [InlineData("""{"stage":1,"squads":[{"heroDbId":"a","hp":50,"fieldCell":4,"mana":70000,"abilities":[{"refId":"bash","level":2,"cd":3.5},{}]}]}""", true)]
    [InlineData("""{"stage":1,"squads":[]}""", false), InlineData("""{"stage":1}""", false), InlineData("""{"stage":44,"squads":[{"heroDbId":"a"}]}""", false)]
    [InlineData("""{"stage":1,"squads":[{"heroDbId":"a","hp":0},{"heroDbId":"sold"}]}""", false), InlineData("""{"stage":"first","squads":7}""", false)]
    public void A_dungeon_goes_on_from_a_save_only_when_somebody_can_fight(string save, bool isUsed)
    {
        DungeonMissionConfig mission = new(DungeonMissionsDataStorage.Instance.GetById("rung_1")!, JsonNode.Parse(save)!.AsObject());
        using HeadlessBattle battle = Battles.Start(mission, game: new Game(_ => null));
        Assert.Equal(isUsed, mission.State is not null);
        while (battle.State != BattleState.StageInProgress) battle.Step();
        Group<UnitEntity> units = battle.Contexts.meta.groups.value.PlayerUnits;
        Assert.Equal(isUsed ? 1 : 3, units.Count);
        if (!isUsed) return;
        UnitEntity hero = units.GetSingleEntity()!;
        Assert.Equal((50, 1000, 4), (hero.health.Value, hero.mana.Value, hero.fieldCell.Index));
        Assert.InRange(battle.Contexts.ability.GetEntityWithId(Assert.Single(hero.abilities.List))!.cooldown.Value, 3, 3.5f);
    }

    [Fact]
    public void A_summon_that_never_appears_does_not_keep_a_decided_fight_going()
    {
        using Arena arena = new(view: new HeroesOnly());
        UnitEntity witch = arena.Enemy();
        arena.Player();
        witch.ReplaceHealth(0);
        arena.Apply(arena.Give(witch, $"taken 99 → self: Summon {ArenaRecords.Dummy} x1 4s"));
        Assert.Equal((true, BattleState.StageInProgress), (witch.isKilled, arena.Contexts.gameState.state.Value));
        arena.Run(1);
        Assert.True(arena.Contexts.gameState.gameOver.Victory);
    }

    sealed class HeroesOnly : EmptyViewService
    {
        public override IView? LoadUnit(UnitEntity unit) => unit.hasSummon ? null : base.LoadUnit(unit);
    }

    [Fact]
    public void Abilities_that_give_each_other_are_looked_through_once()
    {
        using Arena arena = new();
        AbilityData thorns = AbilitiesDataStorage.Instance.GetById("lent_thorns")!;
        thorns.Effects[0].m_Impacts.Add(arena.Give(arena.Player(), "every 5s → self: Gift lent_thorns 5s").abilityInfo.Data.Effects[0].m_Impacts[0]);
        HashSet<string> assets = [];
        PreloadAssetsLogic.ParseSummons(arena.Contexts, assets);
        Assert.Empty(assets);
    }
}
