using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>One run of an event: the current one, or the last one while none is on.</summary>
/// <param name="Next">when the next run begins</param>
sealed record EventRun(string Id, GameEventType Type, DateTime Start, DateTime End, DateTime Next)
{
    public bool IsOn(DateTime now) => Start <= now && now < End;

    public JsonObject Tell() => new()
    {
        ["type"] = Type.ToString(), ["refId"] = Id, ["currentStart"] = Wire.Time(Start), ["currentEnd"] = Wire.Time(End), ["nextStart"] = Wire.Time(Next),
    };
}

/// <summary>When the events of the Portal run: each for some hours, again and again since its first day.</summary>
static class EventRuns
{
    static readonly Lazy<JsonObject> s_Source = new(static () => ServerSource.Read("events"));

    /// <summary>What the two events begin with, and what lies in the garden.</summary>
    public static JsonObject Rules => s_Source.Value;

    public static IEnumerable<EventRun> All(DateTime now) => s_Source.Value.Part("runs").Select(run => At(FixedIds.Of(run.Key), run.Value.Record(), now));

    /// <summary>Null when the Portal has no such event.</summary>
    public static EventRun? Find(string id, DateTime now) => All(now).FirstOrDefault(run => run.Id == id);

    /// <summary>The event of this type that is on now; null when there is none.</summary>
    public static EventRun? Running(GameEventType type, DateTime now) => All(now).FirstOrDefault(run => run.Type == type && run.IsOn(now));

    static EventRun At(string id, JsonObject rules, DateTime now)
    {
        DateTime first = Helper.ParseDateTime(rules.Text("first"));
        TimeSpan every = TimeSpan.FromDays(rules.Number("every_days")), lasts = TimeSpan.FromHours(rules.Number("hours"));
        GameEventType type = AlchemyEventsDataStorage.Instance.HasData(id) ? GameEventType.Alchemy : GameEventType.FieldOfDreams;
        // Before the first run there is no last one: the times of the first run are returned, which is then also the next one.
        if (now < first) return new(id, type, first, first + lasts, first);
        DateTime start = first + every * Math.Floor((now - first) / every);
        return new(id, type, start, start + lasts, start + every);
    }
}
