using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>The deals of a category take turns: whenever its timer elapses, the next ones are offered.</summary>
public static class DealRounds
{
    extension(DealsCategory category)
    {
        public string TimerId => category switch
        {
            DealsCategory.Daily => GameData.Instance.Global.DealsDailyTimerId,
            DealsCategory.Weekly => GameData.Instance.Global.DealsWeeklyTimerId,
            _ => GameData.Instance.Global.DealsMonthlyTimerId,
        };

        public int MaxCycle => category switch
        {
            DealsCategory.Daily => DealsDataStorage.Instance.MaxCycleDaily,
            DealsCategory.Weekly => DealsDataStorage.Instance.MaxCycleWeekly,
            _ => DealsDataStorage.Instance.MaxCycleMonthly,
        };

        /// <summary>The cycle that is offered after a number of rounds.</summary>
        public int GetCycle(int rounds) => rounds % (category.MaxCycle + 1);

        /// <summary>How many days, weeks or months have begun between the two times.</summary>
        public int CountRounds(DateTime since, DateTime until)
        {
            int rounds = 0;
            for (DateTime next = Helper.ParseGameTimer(category.TimerId, since); next <= until; next = Helper.ParseGameTimer(category.TimerId, next)) rounds++;
            return rounds;
        }
    }
}
