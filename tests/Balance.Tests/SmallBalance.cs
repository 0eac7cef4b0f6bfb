/*
 * Supplies the tests with a small balance, a record of the log and a player. Load parses the
 * document, lets the caller change it and hands it to BalanceLoader, after which the tests read
 * the static storages. Record finds the entry to change, and Logged is put around a load to catch
 * what it reports.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance.Tests;

/// <summary>The balance of <c>small_balance.json</c>, read as it is or with one thing changed.</summary>
static class SmallBalance
{
    /// <summary>
    /// The file contains notes, and the parser would throw on comments without this option.
    /// </summary>
    static readonly JsonDocumentOptions s_Notes = new() { CommentHandling = JsonCommentHandling.Skip };

    /// <summary>
    /// Reads the file anew at each call, so a change made for one test never reaches the next.
    /// </summary>
    public static JsonObject Document() =>
        JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "small_balance.json")), null, s_Notes)!.AsObject();

    public static void Load(Action<JsonObject>? change = null)
    {
        JsonObject document = Document();
        change?.Invoke(document);
        BalanceLoader.Load(JsonSerializer.SerializeToElement(document));
    }

    /// <summary>A record of a table by its id.</summary>
    public static JsonObject Record(this JsonObject document, string table, string id) =>
        document[table]!.AsArray().Select(static record => record!.AsObject()).First(record => (string?)record["id"] == id);

    /// <summary>What is written to the log while something runs.</summary>
    public static List<string> Logged(Action run)
    {
        List<string> lines = [];
        void Hear(LogLevel level, string text) => lines.Add(text);
        Log.Written += Hear;
        // The handler is removed even if the action throws; otherwise it would go on collecting
        // lines from later loads.
        try { run(); }
        finally { Log.Written -= Hear; }
        return lines;
    }
}

/// <summary>Someone who has completed some missions on Normal.</summary>
sealed class Player(params string[] completed) : ICampaignProgress
{
    public string[] Rewarded { get; init; } = [];
    public bool HasCrown { get; init; }

    public bool HasCrownBonus(DateTime processTime) => HasCrown;

    /// <summary>
    /// An empty id counts as completed on any difficulty, so a condition that names no mission is
    /// met. Otherwise only Normal can be completed.
    /// </summary>
    public bool IsMissionCompleted(string? missionId, MissionDifficulty difficulty) =>
        string.IsNullOrEmpty(missionId) || difficulty == MissionDifficulty.Normal && completed.Contains(missionId);

    /// <summary>
    /// The difficulty is ignored here, unlike for completion.
    /// </summary>
    public bool IsMissionRewarded(string? missionId, MissionDifficulty difficulty) => Rewarded.Contains(missionId);

    /// <summary>
    /// The last one is the last that the test listed, not the farthest in the campaign, so the
    /// order of the arguments matters.
    /// </summary>
    public MissionData? GetLastCompletedMission(MissionDifficulty difficulty) =>
        completed.Length == 0 ? null : MissionsDataStorage.Instance.GetById(completed[^1]);
}
