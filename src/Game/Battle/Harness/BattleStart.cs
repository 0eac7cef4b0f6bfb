using System.Globalization;
using System.Text.Json;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Starts the game in a fight: "--battle 1 --army start --seed 7". "--battle full" is the fullest fight there is, "--battle files" fights what a tester has
/// written to files. "--battle units" shows all enemies beside a hero, "--battle bosses" all bosses beside one of them, "--battle great" the great ones.
/// </summary>
static class BattleStart
{
    const string FirstMission = "1", FirstArmy = "start", Files = "files", Full = "full", Units = "units", Bosses = "bosses", GreatBosses = "great";

    /// <param name="reach">shows the areas of abilities, see <see cref="ReachView"/></param>
    public static void Open(string mission, string? army, string? seed, string? reach)
    {
        BattleControllerBehaviour.Host = new TestBattleHost();
        if (mission is Units or Bosses or GreatBosses)
        {
            LoadBalance();
            OpenLineUp(mission switch { Units => UnitRadius.Big, Bosses => UnitRadius.Boss, _ => UnitRadius.BigBoss });
            return;
        }
        BattleControllerBehaviourTest battle = Open(mission == Files ? TestBattleFiles.Read() : Find(mission, army, seed));
        if (reach is not null) ReachView.Open(battle.ViewController, reach);
    }

    public static TestBattle Find(string mission, string? army, string? seed)
    {
        ulong? number = string.IsNullOrEmpty(seed) ? null
            : ulong.TryParse(seed, CultureInfo.InvariantCulture, out ulong read) ? read
            : throw new ArgumentException($"A seed is a whole number, not '{seed}'");
        LoadBalance();
        return mission == Full ? TestBattle.NineAgainstNine(number) : TestBattle.OfCampaign(Or(mission, FirstMission), Or(army, FirstArmy), number);
    }

    static string Or(string? word, string otherwise) => string.IsNullOrEmpty(word) ? otherwise : word;

    public static void LoadBalance()
    {
        if (UnitsDataStorage.Instance.Records.Count > 0) return;
        JsonElement balance = BalanceSource.Expand(), meta = balance.GetProperty("meta");
        BalanceLoader.Load(balance);
        (LocalGameState.m_BalanceVersion, LocalGameState.m_BalanceRevision) =
            (meta.GetProperty("version").GetString(), meta.GetProperty("revision").GetInt32());
    }

    /// <summary>Shows units side by side without a fight: the field stays as it is during the line-up.</summary>
    public static void OpenLineUp(UnitRadius size)
    {
        BattleControllerBehaviourTest battle = Open(new TestBattle(new DebugUnitsPreviewConfig(), [], IsAutoBattle: false));
        battle.ViewController.BattleHud.Object.SetActive(false);
        Canvas sheet = new("line-up", battle.Object.Parent);
        Label page = new("page", sheet) { Style = "caption", At = Edges.Top, Shift = new(0, 12) };
        sheet.Add(new UnitsDebugPreview(page) { ReferenceRadius = size, TargetRadius = size }).Initialize(battle.Contexts!);
    }

    public static BattleControllerBehaviourTest Open(TestBattle battle)
    {
        BattleScene.Register();
        return BattleScene.Open(view => new BattleControllerBehaviourTest(view, battle));
    }
}
