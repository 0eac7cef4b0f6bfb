using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>The armies of <c>balance/armies.json</c>, by name.</summary>
public static class TestArmies
{
    static readonly JsonDocumentOptions s_Source = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The file in which testers can write an army of their own.</summary>
    public static string FilePath => DataFolder.File(Path.Combine("_test_configs", "player_squads.json"));

    public static string[] Names => [.. Read().Select(army => army.Key)];

    /// <summary>Null if there is no army of this name.</summary>
    public static List<ISquad>? Find(string name) => Source(name) is { } entries ? Read(entries) : null;

    /// <summary>The same army in the format in which testers write one.</summary>
    public static JsonArray? Source(string name)
    {
        if (Read()[name] is not JsonArray army) return null;
        foreach (JsonObject hero in army.OfType<JsonObject>()) hero["abilities"] = AbilitiesOf(hero);
        return army;
    }

    static JsonArray AbilitiesOf(JsonObject hero) => [.. (UnitsDataStorage.Instance.GetById(hero["reference_id"].AsText())?.Abilities ?? [])
        .Select(id => new JsonObject { ["reference_id"] = id, ["level"] = hero["attack_level"].AsInt(1) })];

    /// <summary>Reads heroes that are written in this format, in their order.</summary>
    public static List<ISquad> Read(JsonArray heroes) => [.. heroes.OfType<JsonObject>().Select(static entry => new Squad(entry))];

    static JsonObject Read()
    {
        JsonObject armies = JsonNode.Parse(ContentFolder.ReadText("balance/armies.json") ?? "{}", documentOptions: s_Source)!.AsObject();
        FixedIds.Apply(armies);
        return armies;
    }

    sealed class Squad(JsonObject entry) : ISquad
    {
        readonly string m_Id = entry["reference_id"].AsText() ?? throw new FormatException("A hero of an army has no 'reference_id'");
        int m_Cell = entry["fieldCellIndex"].AsInt(0);

        public string? GetPlayerDataId() => m_Id;
        public string? GetUnitId() => m_Id;
        public int GetUnitLevel() => entry["level"].AsInt(1);
        public int CalculateUnitRank(GlobalData globalData) => entry["rank"].AsInt(1);
        public int CalculateAttackLevel(int rank, GlobalData globalData) => entry["attack_level"].AsInt(1);
        public int GetFieldCellIndex() => m_Cell;
        public void SetFieldIndex(int index) => m_Cell = index;
        public IReadOnlyCollection<IWornItem>? GetEquipment() => null;
        public List<EquipmentSetData>? GetEquippedSets() => null;

        public List<IAbilityInfo>? GetAbilities(int rank, GlobalData globalData) => entry["abilities"] is not JsonArray abilities ? null
            : [.. abilities.OfType<JsonObject>().Select(ability => new UnitAbilityInfo(ability["reference_id"].AsText() ?? "", ability["level"].AsInt(1)))];
    }
}
