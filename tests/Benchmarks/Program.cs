using Tyrmoria.Benchmarks;

// dotnet run -c Release --project tests/Benchmarks [-- WORD]     only the rows that hold the word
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
    Start.FirstPicture,
    SceneMoves.ToCastle,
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
    CastleAtRest.Panned,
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

Console.WriteLine($"| {"what",-60} | {"wanted",-20} | {"measured",-30} |");
Console.WriteLine($"|{new string('-', 62)}|{new string('-', 22)}|{new string('-', 32)}|");
foreach (Measurement row in rows)
    if (args.Length == 0 || row.What.Contains(args[0], StringComparison.OrdinalIgnoreCase))
        Console.WriteLine($"| {row.What,-60} | {row.Wanted,-20} | {row.Measure(),-30} |");
