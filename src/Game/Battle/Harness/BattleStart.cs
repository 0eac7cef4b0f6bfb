using System.Globalization;
using Tyrmoria.Balance;

namespace Tyrmoria.Game;

/// <summary>"--battle 1-1 --army start --seed 7": straight into a fight.</summary>
static class BattleStart
{
    const string FirstMission = "1-1", FirstArmy = "start";

    public static void Open(string mission, string? army, string? seed)
    {
        ulong? number = string.IsNullOrEmpty(seed) ? null
            : ulong.TryParse(seed, CultureInfo.InvariantCulture, out ulong read) ? read : throw new ArgumentException($"A seed is a whole number, not '{seed}'");
        LoadBalance();
        Open(TestBattle.OfCampaign(Or(mission, FirstMission), Or(army, FirstArmy), number));
    }

    static string Or(string? word, string otherwise) => string.IsNullOrEmpty(word) ? otherwise : word;

    public static void LoadBalance()
    {
        if (UnitsDataStorage.Instance.Records.Count == 0) BalanceLoader.Load(BalanceSource.Expand());
    }

    public static BattleControllerBehaviourTest Open(TestBattle battle)
    {
        BattleScene.Register();
        return BattleScene.Open(view => new BattleControllerBehaviourTest(view, battle));
    }
}
