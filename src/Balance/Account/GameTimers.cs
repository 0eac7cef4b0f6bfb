/*
 * Turns the id of a timer into the next time its schedule falls due, counted from the server's
 * time or from a given start.
 */
namespace Tyrmoria.Balance;

public static class GameTimers
{
    extension(Helper)
    {
        /// <summary>The next occurrence of one of the balance's schedules.</summary>
        public static DateTime ParseGameTimer(string timerId) => Helper.ParseGameTimer(timerId, ServerTime.UtcNow);

        public static DateTime ParseGameTimer(string timerId, DateTime startTime)
        {
            // A missing timer and a timer without a format both end in the ArgumentException
            // below.
            string? format = TimersDataStorage.Instance.GetById(timerId)?.Format;
            return Helper.GetNextOccurrence(format ?? throw new ArgumentException($"There is no timer '{timerId}'"), startTime);
        }
    }
}
