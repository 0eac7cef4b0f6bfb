using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer.Tests;

public sealed class AcademyTests : IAsyncLifetime
{
    TestServer m_Server = null!;
    TestClient m_Client = null!;

    public async ValueTask InitializeAsync()
    {
        m_Server = await TestServer.Start();
        m_Client = await TestClient.LogIn(m_Server);
    }

    public async ValueTask DisposeAsync()
    {
        m_Client.Dispose();
        await m_Server.DisposeAsync();
    }

    T Look<T>(Func<PlayerState, T> at) => m_Server.Server.World.Transact(() => at(m_Server.Server.World.Player(m_Client.PlayerId)));
    HeroState Add(UnitData unit, int rank, int level = 1) => Look(player => player.Heroes.Add(unit.Id, level, rank));
    static UnitData Human(int at) =>
        UnitsDataStorage.Instance.Records.Where(static unit => unit.IsHeroByDefault() && unit.Race == UnitRace.Human).ElementAt(at);
    static JsonArray Ids(params HeroState[] heroes) => [.. heroes.Select(static hero => (JsonNode)hero.Id)];

    async Task<int> Code(string action, JsonObject payload) => (int?)(await m_Client.Act(action, payload))["code"] ?? 0;

    [Fact]
    public async Task A_rank_takes_the_heroes_that_its_rule_names_and_leaves_their_things()
    {
        int cap = GameData.Instance.Global.GetUnitMaxLevel(5);
        HeroState hero = Add(Human(0), 5, cap), low = Add(Human(0), 5, cap - 1), a = Add(Human(1), 3), b = Add(Human(2), 3), c = Add(Human(2), 1),
            weak = Add(Human(1), 1);
        UnitData other = UnitsDataStorage.Instance.Records.First(static unit => unit.IsHeroByDefault() && unit.Race == UnitRace.Elf);
        HeroState elf = Add(other, 3), secondElf = Add(other, 3);
        string item = Look(player =>
        {
            ItemState worn = NewItem.Make(EquipmentDataStorage.Instance.Records.First(), new Random(1));
            player.Items.Add(worn);
            player.Items.Wear(worn, a);
            player.Armies.Armies[1] = [new SquadState(weak.Id, 0)];
            return worn.Id;
        });
        Task<int> Rise(HeroState target, params HeroState[] given) => Code("UNIT.FUSE", new() { ["target_id"] = target.Id, ["feed_ids"] = Ids(given) });

        foreach (HeroState[] wrong in (HeroState[][])[[], [a, b], [a, a, c], [a, weak, c], [elf, secondElf, c], [a, hero, c], [a, b, c, weak]])
            Assert.Equal(ServerErrorCode.SeqDesync, await Rise(hero, wrong));
        Assert.Equal(ServerErrorCode.SeqDesync, await Rise(low, a, b, c));
        Assert.Equal(0, await Rise(hero, a, b, c));
        Assert.Equal((6, false, false, true, null),
            Look(player => (player.Heroes.Owned[hero.Id].Rank, player.Heroes.Owned.ContainsKey(a.Id), player.Heroes.Owned.ContainsKey(b.Id),
                player.Heroes.Owned.ContainsKey(weak.Id), player.Items.Equipment[item].HeroId)));

        HeroState young = Add(Human(0), 3, GameData.Instance.Global.GetUnitMaxLevel(3));
        Assert.Equal(0, await Rise(young, Add(Human(2), 1), Add(other, 2)));
        QuestData ranks = RepetitiveQuestsDataStorage.Instance.Records.Single(static quest => quest.Goal == QuestGoalRepetitive.UpgradeHeroRank);
        Assert.Equal(1, Look(player => player.Quests.Steps.GetValueOrDefault(ranks.Variants[0].Id!)));

        Assert.Equal(ServerErrorCode.SeqDesync, await Code("UNIT.DECOMPOSE", new() { ["target_ids"] = Ids(weak) }));
        JsonObject reply = await m_Client.Act("UNIT.DECOMPOSE", new() { ["target_ids"] = Ids(elf, low) });
        Assert.NotEmpty(reply["reward"]!["materials"]!.AsArray());
        Assert.Equal((false, false), Look(player => (player.Heroes.Owned.ContainsKey(elf.Id), player.Heroes.Owned.ContainsKey(low.Id))));
    }

    /// <summary>A plain scroll teaches up to the third level, whatever the rank would allow; then it is refused, and costs nothing.</summary>
    [Fact]
    public async Task Abilities_grow_as_far_as_scroll_and_rank_allow()
    {
        HeroState hero = Add(Human(0), 5), twin = Add(Human(0), 1), other = Add(Human(1), 1), fresh = Add(Human(0), 1);
        AbilityUpgradeConditions rule = GameData.Instance.Global.AbilityUpgradeConditions[0];
        MaterialData scroll = MaterialsDataStorage.Instance.GetById(rule.m_MaterialId)!;
        Look(player =>
        {
            player.Receive(scroll, 100);
            player.Purse.AddGold(1_000_000);
            return 0;
        });
        int abilities = Human(0).Abilities.Count() + 1, steps = abilities * (rule.m_MaximumLevel - 1);
        (int Gold, int Scrolls) before = Look(player => (player.Purse.Gold, player.Purse.Amount(scroll)));
        JsonObject learn = new() { ["unit_id"] = hero.Id, ["material_id"] = scroll.Id };
        for (int i = 0; i < steps; i++)
            Assert.InRange((int)(await m_Client.Act("ABILITY.LEVELUP", learn.DeepClone().AsObject()))["level"]!, 2, rule.m_MaximumLevel);
        Assert.Equal(ErrorCode.ScrollTeachesNothing, await Code("ABILITY.LEVELUP", learn));
        Assert.Equal((before.Gold - steps * rule.m_Price, before.Scrolls - steps * rule.m_MaterialRequiredAmount),
            Look(player => (player.Purse.Gold, player.Purse.Amount(scroll))));

        Task<int> Teach(HeroState pupil, HeroState teacher) =>
            Code("UNIT.ABILITY.FUSE", new() { ["target_unit_id"] = pupil.Id, ["feed_unit_id"] = teacher.Id });
        Assert.Equal(ServerErrorCode.SeqDesync, await Teach(hero, other));
        Assert.Equal(ServerErrorCode.SeqDesync, await Teach(hero, hero));
        Assert.Equal(ErrorCode.HeroTeachesNothing, await Teach(fresh, twin));
        Assert.Equal(0, await Teach(hero, twin));
        Assert.Equal((steps + abilities + 1, false), Look(player =>
            (player.Heroes.Owned[hero.Id].AbilityLevels.Values.Sum() + player.Heroes.Owned[hero.Id].AttackLevel, player.Heroes.Owned.ContainsKey(twin.Id))));
    }
}
