using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The sample player in the academy, with a mouse.</summary>
public sealed class AcademyTests : GameTest
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static AcademyFuseDialog Academy => UIManager.Instance!.GetDialog<AcademyFuseDialog>()!;
    static string Notice => string.Join(' ', Shown<Toast>().SelectMany(static toast => Shown<Label>(toast.Children)).Select(static label => label.Text));

    public AcademyTests()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
        Enter();
    }

    static void Enter(Action<JsonObject>? change = null)
    {
        SampleHeroes.Enter(told =>
        {
            foreach ((string id, string unit, int rank) in ((string, string, int)[])[("twin", "maren", 2), ("osric-2", "osric", 2), ("adela-2", "adela", 2)])
                told["units"]!.AsArray().Add((JsonNode)new JsonObject { ["id"] = id, ["reference_id"] = unit, ["level"] = 3, ["rank"] = rank });
            change?.Invoke(told);
        });
        ScriptedLine.Use(("UNIT.FUSE", static _ => []), ("ARMY.UPDATE", static _ => []), ("UNIT.DECOMPOSE", static _ => new() { ["reward"] = new JsonObject { ["gold"] = 5 } }));
    }

    void Choose(params string[] heroes)
    {
        foreach (string id in heroes)
        {
            UnitFuseItem.Choose(Player.GetHero(id)!);
            Host.Run(0.05);
        }
    }

    [Fact]
    public void A_hero_rises_when_all_places_are_taken_and_is_cheered()
    {
        UnitInfo hero = Player.GetHero("hero-maren")!;
        hero.SetLevel(GameData.Instance.Global.GetUnitMaxLevel(hero.Rank));
        Academy.Open(hero);
        Choose("twin", "osric-2");
        Click("FuseButton");
        Assert.Equal((4, Localization.Get("need_more_heroes")), (hero.Rank, Notice));
        // Whoever is chosen once more is left out.
        Choose("osric-2", "osric-2", "adela-2");
        Click("FuseButton");
        Assert.Equal((5, true), (hero.Rank, UIManager.Instance!.IsGlobalLockActive));
        Host.Run(4);
        Assert.Equal((false, null), (UIManager.Instance.IsGlobalLockActive, Player.GetHero("twin")));
        Assert.Equal([], Complaints);
    }

    [Fact]
    public void The_last_hero_of_an_army_stays()
    {
        Academy.Show(AcademyViewType.UnitsDecompose);
        PlayerArmyInfo army = Player.GetArmy(PlayerArmyType.Default)!;
        UnitInfo first = army.m_Squads[0].m_Hero;
        foreach (UnitInfo other in Player.GetArmyUnitsList(PlayerArmyType.Default).Skip(1)) army.RemoveFromArmy(other.m_DbId!);
        Choose(first.m_DbId!);
        Click("ButtonConfirm");
        Assert.Equal((true, Localization.Get("add_decompose_unit_error_empty_army")), (Player.IsHeroInAnyArmy(first), Notice));
    }

    /// <summary>Nobody who fights, the weakest first; and whoever goes leaves his reward.</summary>
    [Fact]
    public void Places_fill_by_themselves_and_empty_when_heroes_go()
    {
        Academy.Show(AcademyViewType.UnitsDecompose);
        UnitInfo[] weakest = [.. Player.PlayerHeroes.Values.Where(static hero => !Player.IsHeroInAnyArmy(hero)).OrderBy(static hero => hero.Rank).ThenBy(static hero => hero.Level).ThenBy(static hero => hero.m_DbId, StringComparer.Ordinal).Take(8)];
        int count = Player.PlayerHeroes.Count, gold = Player.Gold;
        Click(Localization.Get("btn_auto"));
        Click("DecomposeButton");
        // Nobody has chosen them one by one, so they are seen once more.
        Host.Run(1);
        Assert.Equal((count, 8), (Player.PlayerHeroes.Count, Shown<Portrait>(UIManager.Instance!.GetDialog<ConfirmActionDialog>()!.Object.Children).Count()));
        Click("ButtonConfirm");
        Host.Run(2);
        Assert.Equal((count - 8, gold + 5, false), (Player.PlayerHeroes.Count, Player.Gold, UIManager.Instance!.IsGlobalLockActive));
        Assert.All(weakest, static hero => Assert.Null(Player.GetHero(hero.m_DbId)));
        Assert.True(UIManager.Instance.GetDialog<RewardDialog>()!.IsShown());
    }

    [Fact]
    public void In_ruins_it_stays_closed()
    {
        Enter(static told => told["base"]!["academy"] = false);
        Academy.Show(AcademyViewType.UnitsFuse);
        Host.Run(0.1);
        Assert.Equal((false, Localization.Get("need_to_repair_academy")), (Academy.IsShown(), Notice));
    }

    /// <param name="name">or what stands on it</param>
    void Click(string name)
    {
        Host.Run(0.3);
        Widget found = Shown<Widget>().First(widget => widget.Name == name || widget is Button button && button.Text == name);
        System.Numerics.Vector2 at = new System.Numerics.Vector2(found.WorldBox.MidX, found.WorldBox.MidY) * Interface.Scale;
        InputState.Press(InputState.Mouse, at);
        Host.Run(0.05);
        InputState.Release(InputState.Mouse, at);
        Host.Run(0.1);
    }
}
