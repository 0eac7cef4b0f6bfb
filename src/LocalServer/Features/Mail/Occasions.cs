using System.Reflection;
using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>The occasions for which letters are written, and the letters that were written already.</summary>
[StoredAs("occasions")]
public sealed class OccasionsState : PlayerPart
{
    /// <summary>The letters that come only once and were written already.</summary>
    public HashSet<string> Written { get; init; } = [];

    /// <summary>What has happened, in the words of <c>letters.json</c>: "arena victory".</summary>
    public HashSet<string> Happened { get; init; } = [];

    public int Defeats { get; set; }

    /// <summary>The number of days on which the player was here.</summary>
    public int Days { get; set; } = 1;
    public DateTime LastSeen { get; set; }

    /// <summary>The version of the game when the player was last here.</summary>
    public string Version { get; set; } = Occasions.Version;

    internal override void Begin(PlayerState player, DateTime now) => LastSeen = now;
    internal override void CatchUp(ActionContext context) => Occasions.Settle(context);
}

partial class PlayerState
{
    const int MemorableDefeats = 10;

    public OccasionsState Occasions => Part<OccasionsState>();

    /// <summary>Notes an occasion for which there may be a letter when it happens for the first time.</summary>
    public void Celebrate(string occasion) => Occasions.Happened.Add(occasion);

    public void CountDefeat()
    {
        if (++Occasions.Defeats == MemorableDefeats) Celebrate("ten defeats");
    }
}

/// <summary>Writes the letters of <c>letters.json</c> when their time has come.</summary>
static class Occasions
{
    const string NewVersion = "new version";

    /// <summary>The hours after midnight that still belong to the day before: a player who goes on playing at midnight is still in the first evening.</summary>
    static readonly TimeSpan s_LateHours = TimeSpan.FromHours(4);

    sealed record Occasion(string Name, JsonObject Line)
    {
        public string Reference { get; } = Line.Has("kind") ? Line.Text("kind") : ServerSource.LetterId(Name);
        public string[] Gift { get; } = Line.Has("reward") ? Line.Texts("reward") : [];
    }

    static readonly Lazy<Occasion[]> s_All = new(static () =>
        [.. ServerSource.Read("letters").Part("letters").Select(static line => new Occasion(line.Key, line.Value!.AsObject()))]);

    public static string Version { get; } = typeof(Occasions).Assembly.GetName().Version?.ToString(3) ?? "";

    public static void Settle(ActionContext context)
    {
        OccasionsState state = context.Player.Occasions;
        DateTime before = state.LastSeen;
        if (DayOf(before) < DayOf(context.Now)) state.Days++;
        foreach (Occasion occasion in s_All.Value)
            if (!state.Written.Contains(occasion.Name) && TimeOf(occasion, context, before) is { } time)
                context.Letters.Write(context.Player.Id, occasion.Reference, Gift.Of(occasion.Gift, context.Dice), time);
        state.LastSeen = context.Now;
        state.Version = Version;
        // The day in local time, because the server's day ends in the middle of some players' evenings.
        DateTime DayOf(DateTime time) => (context.OnTheWall(time) - s_LateHours).Date;
    }

    /// <summary>The date of the letter; null while there is no reason for it.</summary>
    static DateTime? TimeOf(Occasion occasion, ActionContext context, DateTime before)
    {
        OccasionsState state = context.Player.Occasions;
        JsonObject line = occasion.Line;
        // Letters that come again and again. After a long absence only the last one is written, because it greets the month in which it is read.
        if (line.Has("every")) return LastOf(line.Text("every"), before, context.Now);
        if (line.Has("away")) return context.Now - before >= TimeSpan.FromDays(line.Number("away")) ? context.Now : null;
        if (line.Has("first") && line.Text("first") == NewVersion) return state.Version != Version ? context.Now : null;

        if (line.Has("repaired") && !context.Player.Castle.Repaired.Contains(line.Text("repaired"))) return null;
        bool isTime = line.Has("after") ? context.Player.Campaign.IsCompleted(line.Text("after"), MissionDifficulty.Normal)
            : line.Has("first") ? state.Happened.Contains(line.Text("first"))
            : state.Days >= line.Number("day");
        return isTime && state.Written.Add(occasion.Name) ? context.Now : null;
    }

    static DateTime? LastOf(string times, DateTime before, DateTime now)
    {
        DateTime? last = null;
        for (DateTime time = Helper.GetNextOccurrence(times, before); time <= now; time = Helper.GetNextOccurrence(times, time)) last = time;
        return last;
    }
}
