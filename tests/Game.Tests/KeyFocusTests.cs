using System.Text.Json.Nodes;
using SkiaSharp;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>Somebody has no mouse, or doesn't want it.</summary>
public sealed class KeyFocusTests : GameTest
{
    static KeyFocus Focus => SceneObjects.Roots.SelectMany(All).SelectMany(static item => item.Behaviours).OfType<KeyFocus>().Single();
    static IEnumerable<SceneObject> All(SceneObject item) => item.Children.SelectMany(All).Prepend(item);
    static FocusRing? Ring => Shown<FocusRing>().SingleOrDefault();

    void Press(Key key, double wait = 0.15)
    {
        InputState.PressKey(key);
        InputState.ReleaseKey(key);
        Host.Run(wait);
    }

    void Open(string screen)
    {
        Preview.Play(Preview.Find(screen)!, Host);
        Host.Run(0.5);
    }

    [Fact]
    public void The_focus_comes_with_a_key_goes_with_the_mouse_and_Enter_presses_what_it_shows()
    {
        Open("QuestsDialog");
        Assert.Null(Ring);
        Press(Key.Tab);
        Assert.NotNull(Ring);
        for (int i = 0; i < 40 && Focus.Focused is not Tab { Selected: false }; i++) Press(Key.Tab);
        Tab tab = Assert.IsType<Tab>(Focus.Focused, exactMatch: false);
        Press(Key.Space);
        Assert.True(tab.Selected);
        Assert.Equal(tab.WorldBox.MidX, Ring!.WorldBox.MidX, 1f);
        InputState.Move(InputState.Mouse, new(300, 300));
        Host.Run();
        Assert.Null(Ring);
    }

    [Fact]
    public void Enter_works_also_in_the_moment_in_which_the_hand_comes_to_what_has_the_focus()
    {
        Open("QuestsDialog");
        for (int i = 0; i < 40 && Focus.Focused is not Tab { Selected: false }; i++) Press(Key.Tab);
        Tab tab = Assert.IsType<Tab>(Focus.Focused, exactMatch: false);
        TutorialPage.Instance.ShowHand(() => tab.WorldBox);
        Host.Run(0.2);
        Press(Key.Enter);
        Assert.True(tab.Selected);
    }

    /// <summary>It goes to the last of them, however many there are, and each is seen whole.</summary>
    [Fact]
    public void A_list_follows_the_focus()
    {
        Open("HeroesCollectionDialog");
        ScrollView list = Shown<ScrollView>().First(static view => view.Farthest > 200 && !view.Horizontal);
        Press(Key.Tab);
        for (int i = 0; i < 9 && !IsIn(Focus.Focused, list); i++) Press(i % 3 == 0 ? Key.Down : Key.Right);
        for (int i = 0; i < 60 && list.Share < 0.99f; i++)
        {
            Press(Key.Down, 0.05);
            if (Focus.Focused is Widget { WorldBox: var box } thing && IsIn(thing, list))
                Assert.True(box.Top >= list.WorldBox.Top - 1 && box.Bottom <= list.WorldBox.Bottom + 1, $"{thing} is cut off");
        }
        Assert.True(list.Share > 0.99f, $"the focus is stuck at {Focus.Focused}");
    }

    static bool IsIn(SceneObject? item, SceneObject around) => item is not null && (item == around || IsIn(item.Parent, around));

    /// <summary>Also those that lie beyond the window.</summary>
    [Fact]
    public void Every_building_can_be_reached_and_opened()
    {
        Open("Castle");
        Navigator.Current = GameNavigator.Instance;
        Press(Key.Left);
        HashSet<string> seen = [];
        for (int i = 0; i < 60; i++)
        {
            Press(Key.Tab, 0.8);
            if (Focus.Focused?.Get<BaseBuilding>() is not { } building) continue;
            seen.Add(building.GetBuildingName());
            Assert.True(Ring is { WorldBox: { MidX: > 0 } box } && box.MidX < Interface.Size.X, $"{building.GetBuildingType()} isn't seen");
        }
        Assert.True(seen.Count >= 12, $"only {string.Join(", ", seen)}");
        for (int i = 0; i < 60 && Focus.Focused?.Get<BaseBuilding>()?.GetBuildingType() != BaseBuildingType.academy; i++) Press(Key.Tab, 0.8);
        SceneObject academy = Focus.Focused!;
        Press(Key.Right, 0.8);
        Assert.NotEqual(academy, Focus.Focused);
        Press(Key.Left, 0.8);
        Assert.Equal(academy, Focus.Focused);
        Press(Key.Enter, 1);
        Assert.True(UIManager.Instance!.IsAnyDialogShown(), $"Enter opens nothing; {Focus.Focused} {string.Join('|', Complaints)}");
    }

    /// <summary>Whoever has switched off the sound in one pause goes on with Enter in the next one.</summary>
    [Fact]
    public void A_question_begins_with_its_green_answer_each_time()
    {
        Open("CombatSettingsDialog/the campaign");
        Press(Key.Tab);
        Button goOn = Assert.IsType<Button>(Focus.Focused);
        Assert.Equal(ButtonStyle.Go, goOn.Style);
        for (int i = 0; i < 9 && Focus.Focused is not Button { Name: "SoundsButton" }; i++) Press(Key.Left);
        Press(Key.Enter);
        Press(Key.Escape, 0.5);
        Assert.False(UIManager.Instance!.IsAnyDialogShown());
        UIManager.Instance.ShowDialog(typeof(CombatSettingsDialog));
        Host.Run(1);
        Press(Key.Enter, 0.5);
        Assert.False(UIManager.Instance.IsAnyDialogShown(), $"Enter has pressed {Focus.Focused}");
    }

    [Fact]
    public void Two_quick_presses_of_Enter_spend_no_crystals()
    {
        Open("ShopDialog/chests");
        int crystals = PlayerProfile.Instance.Gems;
        Press(Key.Tab);
        foreach (Price price in Shown<Price>().Where(static price => price.Icon == "i_crystals").ToArray())
        {
            for (int i = 0; i < 60 && !IsIn(price, Focus.Focused!); i++) Press(Key.Tab);
            Press(Key.Enter, 0.1);
            Press(Key.Enter, 0.3);
            Assert.Equal(crystals, PlayerProfile.Instance.Gems);
            if (UIManager.Instance!.IsDialogShown<SpendCrystalsDialog>()) Press(Key.Escape, 0.5);
        }
    }
}
