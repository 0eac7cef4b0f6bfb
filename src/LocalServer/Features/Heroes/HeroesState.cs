using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>The player's heroes, and the room for them.</summary>
[StoredAs("heroes")]
public sealed class HeroesState : PlayerPart
{
    [StoredOneByOne]
    public Dictionary<string, HeroState> Owned { get; init; } = [];
    public HashSet<string> EverOwned { get; init; } = [];
    public int Slots { get; set; }
    public int SlotsStep { get; set; }

    internal override void Begin(PlayerState player, DateTime now)
    {
        Slots = NewPlayer.Start.HeroSlots;
        foreach (NewPlayerHero hero in NewPlayer.Start.Heroes) Add(hero.Unit, hero.Level, hero.Rank);
    }

    public HeroState Add(string unitId, int level, int rank)
    {
        HeroState hero = new() { Id = Chance.NewId(), UnitId = unitId, Level = level, Rank = rank };
        Owned.Add(hero.Id, hero);
        EverOwned.Add(unitId);
        return hero;
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["units"] = Wire.List(Owned.Values, static hero => hero.Tell());
        profile["hero_slots"] = new JsonObject { ["amount"] = Slots, ["expand_step"] = SlotsStep };
        profile["all_units_ever_been"] = Wire.Texts(EverOwned);
    }
}

public sealed class HeroState
{
    public required string Id { get; init; }
    public required string UnitId { get; init; }
    public int Level { get; set; } = 1;
    public int Rank { get; set; }
    public int AttackLevel { get; set; } = 1;
    public Dictionary<int, int> AbilityLevels { get; init; } = [];

    /// <summary>The qualities of items for which a full set was already counted for quests at this rank.</summary>
    public HashSet<int> CountedSets { get; init; } = [];

    public UnitData Data => UnitsDataStorage.Instance.GetById(UnitId) ?? throw RefusedException.OutOfStep("the balance doesn't know the hero");

    public JsonObject Tell() => new()
    {
        ["id"] = Id,
        ["reference_id"] = UnitId,
        ["level"] = Level,
        ["rank"] = Rank,
        ["base_attack_level"] = AttackLevel,
        ["abilities"] = Wire.List(AbilityLevels, static ability => new JsonObject { ["type"] = ability.Key, ["level"] = ability.Value }),
        ["sets_hst"] = new JsonArray([.. CountedSets.Select(static quality => (JsonNode?)quality)]),
    };
}

partial class PlayerState { public HeroesState Heroes => Part<HeroesState>(); }

partial class ActionContext
{
    public HeroState Hero(string id) => Player.Heroes.Owned.GetValueOrDefault(id) ?? throw RefusedException.OutOfStep("the player has no such hero");
}
