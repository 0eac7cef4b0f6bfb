using Tyrmoria.Benchmarks;

// dotnet run -c Release --project tests/Benchmarks [-- WORD …]     only the rows that hold one of the words, in their order
Measurement[] rows =
[
    BalanceLoading.First,
    BalanceLoading.Again,
    BalanceLoading.LookUps,
    Collections.Powers,
    Collections.Sorting,
    Dialogs.Opening,
    Dialogs.OpeningOfAcademy,
    Dialogs.AtRest,
    Scrolling.TenThousandRows,
    ServerStart.Address,
    SignedActions.Small,
    SignedActions.Hero,
    SignedActions.Item,
    Crowd.AtOnce,
    Crowd.InLists,
    Start.FirstPicture,
    SceneMoves.ToCastle,
    FirstBlow.Waited,
    Frames.Recording,
    Frames.Memory,
    Frames.OnScreen,
    Frames.WithoutOpenGl,
    WatchedBattle.Recording,
    WatchedBattle.Memory,
    WatchedBattle.OnScreen,
    WatchedBattle.WithoutOpenGl,
    WatchedBattle.Large,
    BattleMemory.AtReferenceSize,
    BattleMemory.Large,
    BattleMemory.Growth,
    CastleAtRest.Frame,
    CastleAtRest.Whole,
    CastleAtRest.Panned,
    CastleAtRest.WhereTo,
    CastleAtRest.Campaign,
    MapViews.Rest,
    MapViews.FarRest,
    MapViews.Panned,
    MapViews.Zoomed,
    Pictures.Baking,
    Pictures.Figures,
    Pictures.Effects,
    Pictures.Place,
    FullBattle.Speed,
    FullBattle.Memory,
];

static bool Holds(Measurement row, string word) => row.What.Contains(word, StringComparison.OrdinalIgnoreCase);

if (args.FirstOrDefault(word => !rows.Any(row => Holds(row, word))) is { } unknown)
{
    Console.Error.WriteLine($"No row holds '{unknown}'");
    return 1;
}
Measurement[] asked = args.Length == 0 ? rows : [.. args.SelectMany(word => rows.Where(row => Holds(row, word))).Distinct()];

Console.WriteLine($"| {"what",-60} | {"wanted",-20} | {"measured",-30} |");
Console.WriteLine($"|{new string('-', 62)}|{new string('-', 22)}|{new string('-', 32)}|");
int failures = 0;
foreach (Measurement row in asked)
{
    string measured;
    // Some take minutes: whoever waits sees for which one.
    Console.Write($"| {row.What,-60} | {row.Wanted,-20} | ");
    try { measured = row.Run(); }
    catch (Exception exception)
    {
        failures++;
        measured = "failed";
        Console.Error.WriteLine($"{row.What}: {exception}");
    }
    Console.WriteLine($"{measured,-30} |");
}
return failures;
