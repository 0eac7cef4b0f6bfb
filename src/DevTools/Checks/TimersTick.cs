using System.Text.Json;
using Cronos;
using Tyrmoria.Balance;

namespace Tyrmoria.DevTools;

/// <summary>Every schedule can be read: five fields, or six with the seconds in front.</summary>
sealed class TimersTick : ICheck
{
    public IEnumerable<string> Run(JsonElement balance) => TimersDataStorage.Instance.Records
        .Where(static timer => !CronExpression.TryParse(timer.Format ?? "", CronFormat.Standard, out _) && !CronExpression.TryParse(timer.Format ?? "", CronFormat.IncludeSeconds, out _))
        .Select(static timer => $"timers of '{timer.Id}': no schedule '{timer.Format}'");
}
