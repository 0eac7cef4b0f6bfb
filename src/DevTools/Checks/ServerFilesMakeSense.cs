using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tyrmoria.Sources;

namespace Tyrmoria.DevTools;

/// <summary>
/// Everything that the files of the game server give, sell and name exists, each guild's members are neighbours, and all schedules can be read.
/// </summary>
sealed partial class ServerFilesMakeSense : ICheck
{
    static readonly string[] s_Rewards = ["reward", "loot", "lot", "price", "daily", "season", "victory", "each_stage", "others", "top", "chest"];
    static readonly string[] s_Missions = ["after", "from"];

    readonly LootWords m_Loots = new();
    readonly List<string> m_Problems = [];

    public IEnumerable<string> Run(JsonElement balance)
    {
        m_Problems.Clear();
        foreach (string file in ContentFolder.Files("server", "*.json")) Walk(file, "", ServerSource.Read(file["server/".Length..^".json".Length]));

        Dictionary<string, string> texts = TextFiles.English;
        foreach ((string offer, _) in ServerSource.Read("offers")) Text($"offer_{offer}", $"offer_{offer}_text");
        foreach ((string letter, JsonNode? line) in ServerSource.Read("letters").Part("letters")) Text(line!["kind"]?.ToString() ?? $"letter_{letter}");

        foreach (JsonNode? slot in SourceFile.ParseWithIds("ad_offers.json").List("slots"))
            foreach (JsonNode? errand in slot.Record().List("offers"))
                if (!LootboxesDataStorage.Instance.HasData(errand.Record().Text("lootbox_id")))
                    m_Problems.Add($"ad_offers.json: no chest '{errand.Record().Text("lootbox_id")}'");

        foreach ((string kind, JsonNode? victory) in ServerSource.Read("victories").Part("castle_chests"))
            foreach ((string chest, _) in victory.Record().Has("which") ? victory.Record().Part("which") : [])
                if (!LootboxesDataStorage.Instance.HasData(chest)) m_Problems.Add($"server/victories.json of '{kind}': no chest '{chest}'");

        JsonObject players = ServerSource.Read("neighbours").Part("players");
        foreach ((string name, JsonNode? line) in players)
            foreach ((_, JsonNode? hero) in line.Record().Part("team"))
                if (!UnitsDataStorage.Instance.HasData((string)hero!)) m_Problems.Add($"server/neighbours.json of '{name}': no hero '{hero}'");
        foreach ((string name, JsonNode? line) in ServerSource.Read("guilds").Part("guilds"))
            foreach (string member in line.Record().Texts("members"))
                if (!players.ContainsKey(member)) m_Problems.Add($"server/guilds.json of '{name}': no neighbour '{member}'");
        foreach (string file in ContentFolder.Files("server/chat", "*.json"))
            foreach ((_, JsonNode? talks) in ServerSource.Read(file["server/".Length..^".json".Length]).Part("common"))
                foreach (string line in talks!.AsArray().SelectMany(static talk => talk!.AsArray()).Select(static line => (string)line!))
                    if (!players.ContainsKey(line.Split(':')[0])) m_Problems.Add($"{file}: no neighbour says '{line}'");
        return m_Problems;

        void Text(params ReadOnlySpan<string> terms)
        {
            foreach (string term in terms)
                if (!texts.ContainsKey(term)) m_Problems.Add($"server: no text '{term}'");
        }
    }

    void Walk(string file, string key, JsonNode? node)
    {
        if (node is JsonArray list)
            foreach (JsonNode? entry in list) Walk(file, key, entry);
        else if (node is JsonObject record)
            foreach ((string inner, JsonNode? value) in record)
            {
                // In a reward with chances, the keys are the things and the values are their chances.
                if (Amount().IsMatch(inner)) Reward(file, inner);
                // Values that change along the way have numbers as keys: for these the outer key counts.
                Walk(file, int.TryParse(inner, out _) ? key : inner, value);
            }
        else if (node is JsonValue text && text.TryGetValue(out string? words))
        {
            if (Schedule().IsMatch(words))
            {
                if (!Ticks(words)) m_Problems.Add($"{file}: no schedule '{words}'");
            }
            else if (s_Rewards.Contains(key)) Reward(file, words);
            else if (s_Missions.Contains(key) && !MissionsDataStorage.Instance.HasData(words)) m_Problems.Add($"{file}: no mission '{words}'");
        }
    }

    void Reward(string file, string words)
    {
        if (LootboxesDataStorage.Instance.HasData(words) || GuildChestsDataStorage.Instance.HasData(words)
            || PlayerAvatarsDataStorage.Instance.HasData(words) || TitlesDataStorage.Instance.HasData(words)) return;
        try { _ = m_Loots[words]; }
        catch (BalanceSourceException) { m_Problems.Add($"{file}: there is no '{words}'"); }
    }

    static bool Ticks(string schedule)
    {
        try { return Helper.GetNextOccurrence(schedule, DateTime.UnixEpoch) > DateTime.UnixEpoch; }
        catch (FormatException) { return false; }
    }

    [GeneratedRegex(@" x\d+$|^item ")]
    private static partial Regex Amount();

    [GeneratedRegex(@"^[\d*][\d*/,-]* \S+ \S+ \S+ \S+$")]
    private static partial Regex Schedule();
}
