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
        ScriptedLine.Use(("UNIT.FUSE", static _ => []), ("ARMY.UPDATE", static _ => []),
            ("UNIT.DECOMPOSE", static _ => new() { ["reward"] = new JsonObject { ["gold"] = 5 } }));
    }

    void Choose(params string[] heroes)
    {
        foreach (string id in heroes)
        {
            Academy.Choose(Player.GetHero(id)!);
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
        // What he has gained can be read for as long as the player likes.
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Format("academy_new_rank", 5) && label.Parent is Widget { Alpha: > 0 });
        Assert.Equal([], Complaints);
    }

    /// <summary>It was called missing while it stood in the list below.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void An_echo_is_missing_only_for_those_who_have_none(bool isThere)
    {
        Enter(told =>
        {
            JsonArray heroes = told["units"]!.AsArray();
            Told("hero-maren")["rank"] = 8;
            if (!isThere) heroes.Remove(Told("twin"));

            JsonNode Told(string id) => heroes.Single(hero => (string?)hero!["id"] == id)!;
        });
        UnitInfo hero = Player.GetHero("hero-maren")!;
        hero.SetLevel(GameData.Instance.Global.GetUnitMaxLevel(hero.Rank));
        Academy.Open(hero);
        string words = Localization.Format(isThere ? "academy_choose_given" : "academy_missing", Localization.Format("academy_wanted_same", hero.GetName()));
        Assert.Contains(Shown<Label>(), label => label.Text == words);
    }

    /// <summary>He would have been given for the one who was chosen before.</summary>
    [Fact]
    public void Whoever_is_sent_here_to_rise_is_the_one_who_rises()
    {
        UnitInfo[] heroes = [Player.GetHero("hero-maren")!, Player.GetHero("hero-osric")!];
        foreach (UnitInfo hero in heroes)
        {
            hero.SetLevel(GameData.Instance.Global.GetUnitMaxLevel(hero.Rank));
            Navigator.Current.Open("HeroInfo", hero);
            Navigator.Current.Open(AcademyFuseDialog.Screen, hero);
            Host.Run(0.1);
            Assert.Equal(hero.GetName(), Shown<Label>().Single(static label => label.Name == "HeroName").Text);
        }
    }

    [Fact]
    public void A_scroll_that_was_bought_on_the_way_lies_there_when_the_player_returns()
    {
        Enter(static told => told["inventory"]!["materials"] = new JsonArray());
        Academy.Show(AcademyViewType.AbilitiesFuse);
        Choose("hero-tolk");
        string nobody = Localization.Format("academy_no_resources", MaterialsDataStorage.Instance.GetById("plain_scroll")!.GetFullName());
        Assert.Contains(Shown<Label>(), label => label.Text == nobody);
        BaseDialog other = UIManager.Instance!.GetDialog<BattleMenuDialog>()!;
        other.Show();
        Player.Inventory.AddMaterial("plain_scroll", 1);
        other.Hide();
        Host.Run(0.1);
        Assert.DoesNotContain(Shown<Label>(), label => label.Text == nobody);
        Academy.Choose(Player.Inventory.GetMaterial("plain_scroll")!);
        Host.Run(0.1);
        Assert.Contains(Shown<Button>(), static button => button.Text == Localization.Get("btn_train"));
    }

    /// <summary>The base attack at one level, all abilities at another.</summary>
    static void Train(JsonObject told, int attack, int abilities)
    {
        JsonObject hero = told["units"]!.AsArray().Single(static hero => (string?)hero!["id"] == "hero-maren")!.AsObject();
        (hero["rank"], hero["base_attack_level"]) = (4, attack);
        hero["abilities"] = new JsonArray([.. Enumerable.Range(0, 3).Select(type => new JsonObject { ["type"] = type, ["level"] = abilities })]);
        told["inventory"]!["materials"] = new JsonArray(new JsonObject { ["id"] = "plain_scroll", ["amount"] = 1 });
    }

    [Fact]
    public void What_the_next_lesson_may_raise_is_marked()
    {
        Enter(static told => Train(told, attack: 1, abilities: 3));
        Academy.Show(AcademyViewType.AbilitiesFuse);
        Choose("hero-maren", "twin");
        Assert.Equal(4, Marked());
        // The plainest scroll teaches only beginners.
        Academy.Choose(Player.Inventory.GetMaterial("plain_scroll")!);
        Host.Run(0.1);
        Assert.Equal(1, Marked());

        static int Marked() => Shown<Icon>().Count(static icon => icon.Name == "GrowIcon");
    }

    /// <summary>People press where the plain scrolls always lie. Who means the dearer one says it once for the whole stack.</summary>
    [Theory, InlineData(1, true), InlineData(3, false)]
    public void A_scroll_is_asked_for_where_a_plainer_one_would_do(int known, bool asks)
    {
        Enter(told => Train(told, known, known));
        Player.Inventory.AddMaterial("sealed_scroll", 3);
        MaterialPlayerItem scroll = Player.Inventory.GetMaterial("sealed_scroll")!;
        ScriptedLine.Use(("ABILITY.LEVELUP", static _ => new() { ["type"] = Constants.BaseAttackType, ["level"] = 2 }));
        ConfirmActionDialog question = UIManager.Instance!.GetDialog<ConfirmActionDialog>()!;
        Academy.Show(AcademyViewType.AbilitiesFuse);
        Choose("hero-maren");
        Academy.Choose(scroll);
        Learn();
        Assert.Equal((asks, asks ? 3 : 2), (question.IsShown(), scroll.Amount));
        if (!asks) return;
        Click("ButtonConfirm");
        Host.Run(3);
        Assert.Equal((false, 2), (question.IsShown(), scroll.Amount));
        Learn();
        Assert.Equal((false, 1), (question.IsShown(), scroll.Amount));

        void Learn()
        {
            Click("LevelUpButtonGroup");
            Host.Run(0.5);
        }
    }

    [Fact]
    public void Who_knows_all_that_his_rank_allows_says_so_for_as_long_as_he_is_chosen()
    {
        Enter(static told => Train(told, attack: 4, abilities: 4));
        Academy.Show(AcademyViewType.AbilitiesFuse);
        Choose("hero-maren");
        Assert.Contains(Shown<Label>(), IsReason);
        Choose("twin");
        Assert.Contains(Shown<Label>(), IsReason);
        Assert.Equal(ButtonStyle.Asleep, Shown<Button>().Single(static button => button.Text == Localization.Get("btn_train")).Style);
        Choose("hero-maren", "hero-osric");
        Assert.DoesNotContain(Shown<Label>(), IsReason);

        static bool IsReason(Label label) => label.Text == Localization.Get("abilities_nothing_upgrade");
    }

    [Fact]
    public void Whom_the_player_has_raised_is_named_before_he_is_given()
    {
        Enter(static told => told["units"]!.AsArray()
            .Add((JsonNode)new JsonObject { ["id"] = "fresh", ["reference_id"] = "benna", ["level"] = 1, ["rank"] = 2 }));
        UnitInfo hero = Player.GetHero("hero-maren")!;
        hero.SetLevel(GameData.Instance.Global.GetUnitMaxLevel(hero.Rank));
        Academy.Open(hero);
        Choose("fresh");
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("academy_given_heroes"));
        Choose("osric-2");
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Format("academy_given_grown", Player.GetHero("osric-2")!.GetName()));
    }

    /// <summary>Maren could rise, and the page said that nobody could: it showed another race.</summary>
    [Theory]
    [InlineData("rise", "academy_nobody_of_race_rises")]
    [InlineData("learn", "academy_nobody_of_race")]
    [InlineData("go", "academy_nobody_of_race")]
    public void A_list_of_one_race_speaks_of_no_other(string deed, string said)
    {
        Preview.Play(Preview.Find($"AcademyFuseDialog/nobody of this race can {deed}")!, Host);
        Assert.Contains(Shown<Label>(), label => label.Text == Localization.Get(said));
        Assert.DoesNotContain(Shown<Label>(), static label => label.Text == Localization.Get("no_hero_to_rank_up"));
        Click(Localization.Get("academy_show_all"));
        Assert.Contains(Shown<Widget>(), static widget => widget.Get<UnitFuseItem>() is not null);
        Assert.DoesNotContain(Shown<Label>(), label => label.Text == Localization.Get(said));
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

    /// <summary>Doubles without a star or a level that somebody has paid for, and one of each kind stays. Everybody else has to be chosen.</summary>
    [Fact]
    public void Only_those_go_by_themselves_whom_nobody_would_miss()
    {
        Enter(static told =>
        {
            foreach ((string id, int level) in ((string, int)[])[("bako-2", 1), ("bako-3", 1), ("bako-4", 2)])
                told["units"]!.AsArray().Add((JsonNode)new JsonObject { ["id"] = id, ["reference_id"] = "bako", ["level"] = level, ["rank"] = 1 });
        });
        Academy.Show(AcademyViewType.UnitsDecompose);
        int count = Player.PlayerHeroes.Count, gold = Player.Gold;
        string[] everybody = [.. Player.PlayerHeroes.Keys], spare = ["bako-2", "bako-3", "hero-bako", "hero-wil-2"];
        Click(Localization.Get("btn_auto"));
        Click("DecomposeButton");
        // Nobody has chosen them one by one, so they are seen once more.
        Host.Run(1);
        Assert.Equal((count, spare.Length), (Player.PlayerHeroes.Count, Asked.Heroes));
        Click("CloseButton");
        Click(Localization.Get("btn_auto"));
        Assert.Equal(Localization.Get("academy_nobody_spare"), Notice);
        Click("DecomposeButton");
        Click("ButtonConfirm");
        Host.Run(2);
        Assert.Equal((count - spare.Length, gold + 5, false), (Player.PlayerHeroes.Count, Player.Gold, UIManager.Instance!.IsGlobalLockActive));
        Assert.Equal(spare, everybody.Where(static id => Player.GetHero(id) is null).Order(StringComparer.Ordinal));
        Assert.True(UIManager.Instance.GetDialog<RewardDialog>()!.IsShown());
    }

    static (int Heroes, string Text) Asked => UIManager.Instance!.GetDialog<ConfirmActionDialog>() is { } dialog && dialog.IsShown()
        ? (Shown<Portrait>(dialog.Object.Children).Count(), string.Join(' ', Shown<Label>(dialog.Object.Children).Select(static label => label.Text)))
        : default;

    /// <summary>One of two goes at once. Both of them, or the only one, are named first.</summary>
    [Fact]
    public void The_last_of_a_kind_leaves_only_after_a_question()
    {
        Enter(static told => told["units"]!.AsArray()
            .Add((JsonNode)new JsonObject { ["id"] = "bako-2", ["reference_id"] = "bako", ["level"] = 1, ["rank"] = 1 }));
        Academy.Show(AcademyViewType.UnitsDecompose);
        string name = Player.GetHero("hero-bako")!.GetName();
        Choose("hero-bako", "bako-2");
        Click("DecomposeButton");
        Assert.Equal((2, true), (Asked.Heroes, Asked.Text.Contains(name)));
        Click("CloseButton");
        Choose("bako-2");
        Click("DecomposeButton");
        Host.Run(2);
        Assert.Equal((0, null), (Asked.Heroes, Player.GetHero("hero-bako")));
        UIManager.Instance!.GetDialog<RewardDialog>()!.Hide();
        Choose("bako-2");
        Click("DecomposeButton");
        Assert.Equal((1, true), (Asked.Heroes, Asked.Text.Contains(name)));
    }

    /// <summary>What he has learned is growth, also at level 1.</summary>
    [Fact]
    public void The_double_who_has_learned_something_stays_and_is_named_before_he_goes()
    {
        Enter(static told =>
        {
            foreach (string id in (string[])["bako-1", "bako-2"])
                told["units"]!.AsArray().Add((JsonNode)new JsonObject { ["id"] = id, ["reference_id"] = "bako", ["level"] = 1, ["rank"] = 1 });
            told["units"]!.AsArray().Single(static hero => (string?)hero!["id"] == "bako-1")!["base_attack_level"] = 3;
        });
        Academy.Show(AcademyViewType.UnitsDecompose);
        Click(Localization.Get("btn_auto"));
        Click("DecomposeButton");
        Click("ButtonConfirm");
        Host.Run(2);
        Assert.Equal((true, true), (Player.GetHero("bako-1") is not null, Player.GetHero("bako-2") is null));
        UIManager.Instance!.GetDialog<RewardDialog>()!.Hide();

        Choose("twin");
        Click("DecomposeButton");
        Assert.Contains(Localization.Format("academy_given_grown", Player.GetHero("twin")!.GetName()), Asked.Text);
    }

    /// <summary>After a change of mind the squad is as it was.</summary>
    [Fact]
    public void A_hero_leaves_the_squad_when_he_is_given_away_and_not_when_he_is_chosen()
    {
        ScriptedLine line = ScriptedLine.Use(("ARMY.UPDATE", static _ => []), ("UNIT.DECOMPOSE", static _ => new() { ["reward"] = new JsonObject() }));
        PlayerArmyInfo army = Player.GetArmy(PlayerArmyType.Default)!;
        string[] squad = [.. army.m_Squads.Select(static one => one.m_Hero.m_DbId!)];
        Academy.Show(AcademyViewType.UnitsDecompose);
        foreach (string id in squad[..^1]) Give(id);
        // Together with those who are chosen already he would be the last one.
        Give(squad[^1]);
        Assert.Equal(Localization.Get("add_decompose_unit_error_empty_army"), Notice);
        Assert.Equal((squad.Length, 0), (army.CountUnits(), line.Sent.Count(static sent => sent == "ARMY.UPDATE")));

        Click("DecomposeButton");
        Host.Run(1);
        Click("ButtonConfirm");
        Host.Run(2);
        Assert.Equal([squad[^1]], army.m_Squads.Select(static one => one.m_Hero.m_DbId!));
        string[] sent = [.. line.Sent.Where(static action => action is "ARMY.UPDATE" or "UNIT.DECOMPOSE").Distinct()];
        Assert.Equal(["ARMY.UPDATE", "UNIT.DECOMPOSE"], sent);

        void Give(string id)
        {
            Choose(id);
            Click("ButtonConfirm");
            Host.Run(1);
        }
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
