using System.Numerics;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The controls in a real fight, used as a player does: with the mouse.</summary>
public sealed class BattleHudTests : BattleTest
{
    public override void Dispose()
    {
        base.Dispose();
        LocalPlayerPrefs.DeleteGlobalPref(GlobalPlayerPrefKey.told_of_orders);
        Assert.Equal([], Complaints);
    }

    void Begin(TestBattle battle)
    {
        BattleStart.Open(battle);
        Reach(BattleState.StageInProgress);
    }

    static List<T> All<T>() where T : class
    {
        List<T> found = [];
        foreach (SceneObject root in SceneObjects.Roots) root.GetAllInChildren(found);
        return found;
    }

    void Press(Widget widget, double seconds = 0)
    {
        Vector2 at = new Vector2(widget.WorldBox.MidX, widget.WorldBox.MidY) * Interface.Scale;
        InputState.Press(InputState.Mouse, at);
        Host.Run(seconds);
        InputState.Release(InputState.Mouse, at);
        Host.Run(0.05);
    }

    void Press<T>() where T : Behaviour => Press((Widget)All<T>().Single().Object);
    void Press(string term) => Press(Shown(term)!);

    /// <summary>The text of this term, if it can be seen.</summary>
    static Label? Shown(string term) => Labels(SceneObjects.Roots).FirstOrDefault(label => label.Text == Localization.Get(term));

    static IEnumerable<Label> Labels(IEnumerable<SceneObject> among) =>
        among.Where(static item => item.ActiveSelf).SelectMany(static item => item is Label label ? [label] : Labels(item.Children));

    static bool IsShown<T>() where T : Behaviour => All<T>().Any(static item => item.Object.ActiveInTree);

    [Fact]
    public void A_press_casts_a_full_ultimate_and_only_that()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        List<UltimateButton> buttons = [.. All<UltimateButton>().Where(static button => button.Object.ActiveInTree)];
        Assert.Equal(5, buttons.Count);
        UnitEntity full = buttons[0].Unit!, charging = buttons[1].Unit!;
        full.ReplaceMana(BattleConstants.MaxMana);
        charging.ReplaceMana(400);
        Host.Run(0.1);
        Press((Widget)buttons[1].Object);
        Press((Widget)buttons[0].Object);
        Host.Run(0.2);
        Assert.True(full.mana.Value < BattleConstants.MaxMana);
        Assert.True(charging.mana.Value >= 400);

        // The keys 1 to 5 stand for the portraits, as long as nothing lies above them.
        UnitEntity third = buttons[2].Unit!;
        foreach (bool isCovered in new[] { true, false })
        {
            third.ReplaceMana(BattleConstants.MaxMana);
            Canvas above = new("above") { SortingOrder = 50, Hit = true };
            above.SetActive(isCovered);
            Host.Run(0.1);
            InputState.PressKey(Key.Number3);
            Host.Run(0.2);
            InputState.ReleaseKey(Key.Number3);
            Assert.Equal(isCovered, third.mana.Value == BattleConstants.MaxMana);
            above.DestroyNow();
        }
    }

    /// <summary>The clock stands and the portraits glow: whoever presses then has decided.</summary>
    [Fact]
    public void A_press_before_the_first_blow_of_a_stage_counts_with_it()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        foreach (UnitEntity enemy in Battle.meta.groups.value.EnemyLiveUnits.GetEntities([])) enemy.ReplaceHealth(0);
        Reach(BattleState.StageOver);
        UltimateButton[] buttons = [.. All<UltimateButton>().Where(static button => button.Unit.IsAlive())];
        foreach (UltimateButton button in buttons) button.Unit!.ReplaceMana(BattleConstants.MaxMana);
        Host.Run(0.1);
        Assert.All(buttons, static button => Assert.False(button.IsReady, "nothing is left to strike"));

        Reach(BattleState.StageClearState);
        Assert.True(StageSplash.IsDark);
        UIManager.Instance!.ShowDialog(typeof(CombatSettingsDialog));
        Host.Run(0.25);
        Assert.False(StageSplash.IsDark, "whoever pauses sees the field");
        UIManager.Instance.HideDialog(typeof(CombatSettingsDialog));

        Reach(BattleState.StagePrepareToStart);
        Host.Run(0.1);
        Assert.All(buttons, static button => Assert.True(button.IsReady));
        Press((Widget)buttons[0].Object);
        InputState.PressKey(Key.Number2);
        Host.Run(0.1);
        InputState.ReleaseKey(Key.Number2);
        Button settings = Shown<Button>().Single(static button => button.Name == "SettingsButton");
        Press(settings);
        // The sheet answers at once, and the fight stands still from its first moment.
        Assert.True(UIManager.Instance!.IsDialogShown<CombatSettingsDialog>());
        Assert.Equal((BattleState.StagePrepareToStart, false), (Battle.gameState.state.Value, Battle.gameState.isPause));
        Reach(BattleState.StageInProgress);
        Host.Run(0.1);
        Assert.True(Battle.gameState.isPause);
        UIManager.Instance.HideDialog(typeof(CombatSettingsDialog));
        Host.Run(0.3);
        Assert.Equal([true, true, false], buttons[..3].Select(static button => button.Unit!.mana.Value < BattleConstants.MaxMana));
    }

    /// <summary>
    /// A guest had begun a castle at home, and found the way back to the one at the friend's only after four missions. The other way round it was the same.
    /// </summary>
    [Theory, InlineData(true, false, "btn_friends_castle"), InlineData(false, false, null), InlineData(true, true, "btn_own_castle")]
    public void The_pause_of_a_lesson_leads_to_the_other_castle(bool hasCastleThere, bool isThere, string? way)
    {
        Begin(TestBattle.OfCampaign("1", "strong", 7));
        Battle.gameState.isTutorial = true;
        JoinedServer friend = new("https://192.0.2.7:7351", "ab", "pass", "guest", "code");
        if (hasCastleThere) JoinedServers.Keep(friend);
        if (isThere) Whereabouts.Stand(friend);
        UIManager.Instance!.ShowDialog(typeof(CombatSettingsDialog));
        Host.Run(0.3);
        Assert.Equal(way is null ? null : Localization.Get(way), Shown<Button>().SingleOrDefault(static button => button.Name == "FriendsButton")?.Text);
    }

    /// <summary>By eye nobody can tell whether a bar is quite full. Whoever presses far too early has pressed the wrong portrait.</summary>
    [Theory, InlineData(900, true), InlineData(400, false)]
    public void A_press_a_moment_too_early_counts_as_soon_as_the_hero_is_ready(int mana, bool counts)
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        UltimateButton button = All<UltimateButton>().First(static button => button.Unit.IsAlive());
        button.Unit!.ReplaceMana(mana);
        Host.Run(0.05);
        Press((Widget)button.Object);
        Host.Run(0.1);
        Assert.InRange(button.Unit.mana.Value, mana, BattleConstants.MaxMana - 1);
        button.Unit.ReplaceMana(BattleConstants.MaxMana);
        Host.Run(0.2);
        Assert.Equal(counts, button.Unit.mana.Value < BattleConstants.MaxMana);
    }

    /// <summary>Also when the arrows have led to a portrait: Enter presses that one.</summary>
    [Fact]
    public void Space_stops_the_fight_and_lets_it_go_on()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        UltimateButton button = All<UltimateButton>().First(static button => button.Unit.IsAlive());
        button.Unit!.ReplaceMana(BattleConstants.MaxMana);
        foreach ((Key key, bool isPause) in new[] { (Key.Space, true), (Key.Space, false), (Key.Tab, false), (Key.Space, true), (Key.Space, false) })
        {
            InputState.PressKey(key);
            Host.Run(0.05);
            InputState.ReleaseKey(key);
            Host.Run(0.3);
            Assert.Equal(isPause, Battle.gameState.isPause);
        }
        Assert.InRange(button.Unit.mana.Value, BattleConstants.MaxMana, int.MaxValue);
    }

    /// <summary>Whoever stops a fight to think gives the orders in the pause, and may think again.</summary>
    [Fact]
    public void Orders_given_in_the_pause_count_when_the_fight_goes_on()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        UltimateButton[] buttons = [.. All<UltimateButton>().Where(static button => button.Unit.IsAlive())];
        foreach (UltimateButton button in buttons) button.Unit!.ReplaceMana(BattleConstants.MaxMana);
        Host.Run(0.1);
        bool wasAuto = Battle.gameState.isAutoBattle;
        Button settings = Shown<Button>().Single(static button => button.Name == "SettingsButton");
        Press(settings);
        Host.Run(1);
        Press((Widget)buttons[0].Object);
        foreach (int _ in new[] { 1, 2 })
        {
            Host.Run(1);
            Press((Widget)buttons[1].Object);
        }
        Toggle auto = Shown<Toggle>().Single(static toggle => toggle.Name == "Switch");
        bool before = auto.On;
        Press<AutoBattleButton>();
        Assert.NotEqual(before, auto.On);
        Host.Run(1);
        Press(auto);
        Assert.Equal(before, auto.On);
        Assert.True(Battle.gameState.isPause);
        Assert.All(buttons, static button => Assert.Equal(BattleConstants.MaxMana, button.Unit!.mana.Value));

        Host.Run(1);
        Press(settings);
        Host.Run(0.3);
        Assert.False(Battle.gameState.isPause);
        Assert.Equal(wasAuto, Battle.gameState.isAutoBattle);
        Assert.Equal([true, false], buttons[..2].Select(static button => button.Unit!.mana.Value < BattleConstants.MaxMana));

        // Who has just used his can't follow another order soon, and says why.
        Press(settings);
        Host.Run(1);
        Assert.Null(Shown("battle_ultimate_needs"));
        Press((Widget)buttons[0].Object);
        Assert.NotNull(Shown("battle_ultimate_needs"));
        // The notice doesn't take the key that is meant for the fight.
        InputState.PressKey(Key.Space);
        Host.Run(0.1);
        InputState.ReleaseKey(Key.Space);
        Assert.False(Battle.gameState.isPause);
    }

    /// <summary>The next stage gives the buttons out anew.</summary>
    [Fact]
    public void Whoever_was_ready_in_the_stage_before_is_not_shown_as_ready_while_he_charges()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        UltimateButton button = All<UltimateButton>()[0];
        List<UnitProgressBar> bars = [];
        button.Object.GetAllInChildren(bars);
        string Tone() => bars.Select(static bar => (Bar)bar.Object).Single(static bar => bar.Name == "ManaBar").Tone;
        button.Unit!.ReplaceMana(BattleConstants.MaxMana);
        Host.Run(0.1);
        string ready = Tone();
        button.Unit.ReplaceMana(400);
        All<UltimateButtons>().Single().OnState(null!, BattleState.TacticsExit);
        Host.Run(0.1);
        Assert.NotEqual(ready, Tone());
    }

    /// <summary>Whoever looks at the portraits alone sees when to wait, too, and nobody is blamed afterwards for waiting.</summary>
    [Fact]
    public void Full_portraits_show_the_bait_for_as_long_as_an_enemy_waits_for_ultimates()
    {
        Begin(TestBattle.OfCampaign("13-1", "strong", 7));
        foreach (UnitEntity enemy in Battle.meta.groups.value.EnemyLiveUnits.GetEntities([]))
        {
            enemy.ReplaceMaxHealth(1e9f);
            enemy.ReplaceHealth(1e9f);
        }
        UltimateButton[] buttons = [.. All<UltimateButton>().Take(2)];
        foreach (bool isAwaited in new[] { true, false })
        {
            Assert.True(Host.RunUntil(() => GoodMoment.IsAwaited(Battle) == isAwaited, 15));
            buttons[0].Unit!.ReplaceMana(BattleConstants.MaxMana);
            buttons[1].Unit!.ReplaceMana(0);
            Host.Run(0.05);
            Assert.Equal([isAwaited, false], buttons.Select(IsBaited));
            Host.Run(3.1);
            Battle.gameState.statistics.Value!.LogUnusedUltimate(Battle, buttons[0].Unit!);
            Assert.Equal(isAwaited ? 0 : 1, Battle.gameState.statistics.Value.UnusedUltimates);
        }

        static bool IsBaited(UltimateButton button) => Parts(button.Object).Single(static part => part.Name == "Cheese").ActiveInTree;
        static IEnumerable<SceneObject> Parts(SceneObject whole) => whole.Children.SelectMany(Parts).Prepend(whole);
    }

    /// <summary>Otherwise a healer falls at the back and nobody sees why.</summary>
    [Fact]
    public void Before_a_catapult_strikes_it_wears_a_sign_and_its_aims_are_marked()
    {
        Begin(TestBattle.OfCampaign("22-1", "strong", 7));
        foreach (UnitEntity unit in Battle.unit.GetEntities([]))
        {
            unit.ReplaceMaxHealth(1e9f);
            unit.ReplaceHealth(1e9f);
        }
        Assert.Equal((0, 0), Marks());
        Assert.True(Host.RunUntil(static () => Marks() is (1, > 0), 8));
        InputState.PressKey(Key.Space);
        Host.Run(3);
        InputState.ReleaseKey(Key.Space);
        Assert.True(Marks() is (1, > 0), "in the pause there is time to look");
        InputState.PressKey(Key.Space);
        Host.Run(0.1);
        InputState.ReleaseKey(Key.Space);
        Assert.True(Host.RunUntil(static () => Marks() == (0, 0), 4));

        static (int Aiming, int Aimed) Marks()
        {
            List<PictureClock> clocks = All<PictureClock>();
            return (clocks.Count(static clock => clock.Object.Name == "takes_aim"), clocks.Count(static clock => clock.Object.Name == "aimed_at"));
        }
    }

    /// <summary>Who has pressed one may wait for the right moment; anybody else would read it only after the defeat.</summary>
    [Fact]
    public void Forgotten_ultimates_are_told_of_until_one_is_pressed_or_Auto_is_on()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        List<UnitEntity> heroes = Battle.meta.groups.value.PlayerLiveUnits.GetEntities([]);
        foreach (UnitEntity unit in Battle.meta.groups.value.EnemyLiveUnits.GetEntities([]))
        {
            unit.ReplaceMaxHealth(1e9f);
            unit.ReplaceHealth(1e9f);
        }
        Fill();
        Host.Run(3);
        Assert.False(IsToldOf());
        Assert.True(Host.RunUntil(IsToldOf, 5));
        Press<AutoBattleButton>();
        Assert.False(IsToldOf());

        Host.Run(1);
        Press<AutoBattleButton>();
        Assert.False(Battle.gameState.isAutoBattle);
        Press((Widget)All<UltimateButton>()[0].Object);
        Fill();
        Assert.False(Host.RunUntil(IsToldOf, 10));
        Assert.Equal(BattleState.StageInProgress, Battle.gameState.state.Value);

        // The next fight begins without it: nobody glows there. Whoever has played by hand hears nothing of Auto any more.
        All<UltimateButtons>().Single().OnState(null!, BattleState.TacticsExit);
        Assert.True(Host.RunUntil(() => { Fill(); return IsToldOf(); }, 10));
        Assert.Null(Shown("battle_ultimates_wait"));
        Battle.gameState.isSurrender = true;
        Reach(BattleState.StageGameOver);
        Assert.False(IsToldOf());

        void Fill() => heroes.ForEach(static hero => hero.ReplaceMana(BattleConstants.MaxMana));
        static bool IsToldOf() => (Shown("battle_ultimates_wait") ?? Shown("battle_ultimates_glow")) is not null;
    }

    /// <summary>Hands had learned only from their first defeat that a fight takes orders while it stands still.</summary>
    [Fact]
    public void Who_presses_portraits_is_told_once_of_orders_in_the_pause()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        foreach (UnitEntity unit in Battle.unit.GetEntities([]))
        {
            unit.ReplaceMaxHealth(1e9f);
            unit.ReplaceHealth(1e9f);
        }
        Assert.False(Host.RunUntil(IsTold, 3), "nothing has shown yet that the player plays by hand");
        foreach (bool isFirst in new[] { true, false })
        {
            foreach (UnitEntity hero in Battle.meta.groups.value.PlayerLiveUnits.GetEntities([])) hero.ReplaceMana(0);
            Press((Widget)All<UltimateButton>()[0].Object);
            Assert.Equal(isFirst, Host.RunUntil(IsTold, 2));
            Assert.True(Host.RunUntil(static () => !IsTold(), 10));
        }

        static bool IsTold() => Shown("battle_hand_pause") is not null;
    }

    /// <summary>The line-up and the sheet of the fight say it. In the Tower and in sieges space was pressed in vain, and nobody had been told.</summary>
    [Fact]
    public void Each_kind_of_fight_without_a_pause_says_so() => Assert.All(Enum.GetValues<BattleMode>(),
        static mode => Assert.Equal(BattleLogic.HasPause(mode), CombatSettingsDialog.WhyNoPause(mode).Length == 0));

    /// <summary>Some abilities use up who has fallen, and the next to come takes that place in memory.</summary>
    [Fact]
    public void The_button_of_somebody_gone_belongs_to_nobody_else()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        UltimateButton button = All<UltimateButton>()[0];
        UnitEntity hero = button.Unit!;
        hero.ReplaceHealth(0);
        Assert.True(Host.RunUntil(() => hero.isCorpse));
        (hero.isActive, hero.isDestroyed) = (false, true);
        Host.Run(0.1);
        UnitEntity enemy = Battle.meta.groups.value.EnemyLiveUnits.GetEntities([])[0];
        ImpactSummonLogic.CreateSpawn(Battle, enemy, enemy.unitInfo.Data, 1, 60, default);
        Assert.True(Host.RunUntil(() => hero.Exists));
        Assert.Null(button.Unit);
        Press((Widget)button.Object, 0.4);
        Assert.False(IsShown<UltAbilityInfoPopUp>());
    }

    [Fact]
    public void Against_a_player_a_tap_says_why_not_and_holding_explains_the_ultimate()
    {
        Begin(new TestBattle(new PvPMissionConfig(new Opponent("strong"), 90, PvpBattleType.Default), TestArmies.Find("strong")!, Seed: 7));
        Widget button = (Widget)All<UltimateButton>().First(static button => button.Unit is not null).Object;
        Press(button, 0.4);
        Assert.False(IsShown<NotifyPopup>());
        Press(button);
        Assert.True(IsShown<NotifyPopup>());
        Press<AutoBattleButton>();
        Assert.True(Battle.gameState.isAutoBattle);
    }

    [Fact]
    public void Switches_change_the_battle_and_a_pause_stops_it()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        Press<AutoBattleButton>();
        Press<BattleSpeedButton>();
        Assert.Equal((true, true), (Battle.gameState.isAutoBattle, Battle.gameState.isSpeedUpSimulation));
        Assert.True(IsShown<UnitCanvas>());
        Press<ButtonHealthBars>();
        Assert.False(IsShown<UnitCanvas>());
        Press<ButtonHealthBars>();
        Assert.True(IsShown<UnitCanvas>());

        InputState.PressKey(Key.Escape);
        Host.Run(0.3);
        float left = Battle.gameState.stageTime.Value;
        Host.Run(1);
        Assert.Equal((true, left), (IsShown<CombatSettingsDialog>(), Battle.gameState.stageTime.Value));
        Press("battle_continue");
        Host.Run(1);
        Assert.True(Battle.gameState.stageTime.Value < left - 1);

        InputState.ReleaseKey(Key.Escape);
        InputState.PressKey(Key.Escape);
        Host.Run(1);
        Assert.True(IsShown<CombatSettingsDialog>());
        InputState.PressKey(Key.Enter);
        Host.Run(0.5);
        Assert.False(IsShown<CombatSettingsDialog>());
    }

    [Fact]
    public void Without_sounds_those_who_come_later_are_silent_too()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        Battle.gameState.ReplaceSoundMode(SoundMode.Off);
        List<UnitViewController> first = All<UnitViewController>();
        Assert.True(Host.RunUntil(() => All<UnitViewController>().Except(first).Any(), 90));
        Assert.All(All<UnitViewController>(), static unit => Assert.True(unit.AudioSource.Muted));
    }

    [Fact]
    public void Who_retreats_has_lost_and_may_fight_again()
    {
        Begin(TestBattle.OfCampaign("6-1", "strong", 7));
        Press<BattleSpeedButton>();
        All<BattleHud>().Single().ShowPause();
        Host.Run(0.3);
        Press("battle_retreat");
        Reach(BattleState.StageGameOver);
        Host.Run(1);
        Assert.NotNull(Shown("battle_defeat"));

        // After the end nothing reacts but the result.
        Press("battle_again");
        Reach(BattleState.StageInProgress);
        Assert.False(IsShown<BattleResultDialog>());
        Assert.Equal(5, All<UltimateButton>().Count(static button => button.Object.ActiveInTree && button.Unit.IsAlive()));
        Assert.True(Battle.gameState.isSpeedUpSimulation, "The player's choice holds for the next battle");
        Press<BattleSpeedButton>();
        Assert.False(Battle.gameState.isSpeedUpSimulation);
    }
}
