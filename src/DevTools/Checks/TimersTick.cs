using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every schedule can be read: five fields, or six with the seconds in front.</summary>
sealed class TimersTick : ICheck
{
    public IEnumerable<string> Run(JsonElement balance) => TimersDataStorage.Instance.Records
        .Where(static timer => !Ticks(timer.Format ?? "")).Select(static timer => $"timers of '{timer.Id}': no schedule '{timer.Format}'");

    static bool Ticks(string schedule)
    {
        try { return Helper.GetNextOccurrence(schedule, DateTime.UnixEpoch) > DateTime.UnixEpoch; }
        catch (FormatException) { return false; }
    }
}
