using System.Text.Json;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.DevTools;

/// <summary>Reads our balance as the game does, tries every rule on it, and walks the campaign.</summary>
static class CheckCommand
{
    public static int Run(string[] words)
    {
        Log.Least = LogLevel.Error + 1;
        JsonElement balance = BalanceSource.Expand();
        List<string> problems = Problems(balance);
        foreach (string problem in problems) Console.WriteLine(problem);

        int records = BalanceTables.InOrder.Sum(table => balance.TryGetProperty(table.GetDeployName(), out JsonElement rows) ? rows.GetArrayLength() : 0);
        Console.WriteLine($"{BalanceTables.InOrder.Count} tables, {records:N0} records, {(problems.Count == 0 ? "no broken reference" : $"{problems.Count:N0} problems")}");
        if (problems.Count > 0) return 1;
        CampaignWalk.Print(Console.Out);
        return 0;
    }

    /// <summary>Everything that is wrong, found in one run. A balance that cannot be read has its references checked all the same.</summary>
    public static List<string> Problems(JsonElement balance)
    {
        List<string> problems = [];
        void Hear(LogLevel level, string text)
        {
            if (level > LogLevel.Info) problems.Add(text);
        }

        Log.Written += Hear;
        try
        {
            BalanceLoader.Load(balance);
        }
        catch (BalanceException exception)
        {
            problems.Add(exception.Message);
            return [.. problems, .. new References().Run(balance)];
        }
        finally
        {
            Log.Written -= Hear;
        }
        foreach (ICheck check in Checks.All) problems.AddRange(check.Run(balance));
        return problems;
    }
}
