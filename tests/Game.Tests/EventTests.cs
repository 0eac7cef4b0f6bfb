using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>The Portal's events as they are played, and as they end in the middle of something.</summary>
public sealed class EventTests : GameTest
{
    ScriptedLine m_Line = null!;

    static EventsDialog Dialog => UIManager.Instance!.GetDialog<EventsDialog>()!;
    static PlayerProfile Player => PlayerProfile.Instance;

    public EventTests()
    {
        Node scene = new("scene");
        scene.Add(new UIManager(scene));
    }

    public override void Dispose()
    {
        ScriptedLine.End();
        base.Dispose();
    }

    void Open(GameEventType type, int open = 4, int hammers = 3, int points = 130, bool isEmptyHanded = false)
    {
        m_Line = SampleEvents.Begin(type, open, hammers, points, isEmptyHanded: isEmptyHanded);
        Dialog.Show();
        Host.Run(0.3);
    }

    void Click(string id)
    {
        Shown<Widget>().Last(widget => widget.Name == id).Click.Raise();
        Host.Run(0.2);
    }

    FieldOfDreamsEventItem Slab(int index) => SceneObjects.Find<FieldOfDreamsEventView>()!.Slots[index];
    static FieldOfDreamsEventInfo Field => (FieldOfDreamsEventInfo)EventsManager.Instance.GetActiveEvent()!;

    [Fact]
    public void The_last_hammer_opens_the_last_slab_and_a_new_field_may_be_laid()
    {
        Open(GameEventType.FieldOfDreams, open: 14, hammers: 1);
        int closed = Enumerable.Range(0, 15).Single(static index => Field.GetSlotInfo(index) is null);
        Slab(closed).OnClickItem();
        Assert.Equal(0, Field.HammersAmount);
        Host.Run(3);
        Assert.True(UIManager.Instance!.IsDialogShown<RewardDialog>());
        Assert.False(Dialog.IsLocked());
        UIManager.Instance.HideDialog(typeof(RewardDialog));
        Click("RefreshButton");
        Assert.Equal(0, Field.GetOpenedSlotsAmount());
        Slab(closed).OnClickItem();
        Assert.Equal((1, 0), (m_Line.Sent.Count(static action => action == "EVENTS.ACT") - 1, Field.GetOpenedSlotsAmount()));
    }

    /// <summary>The player might buy hammers for a prize already won.</summary>
    [Fact]
    public void Nobody_is_told_to_look_for_the_best_prize_who_has_it()
    {
        Open(GameEventType.FieldOfDreams);
        string looking = Localization.Get("event_the_buried_garden_text"), found = Localization.Get("field_best_found");
        Slab(1).OnClickItem();
        Host.Run(3);
        Assert.Contains(Shown<Label>(), label => label.Text == looking);
        UIManager.Instance!.HideDialog(typeof(RewardDialog));
        Slab(8).OnClickItem();
        Host.Run(3);
        Assert.Equal([found], Shown<Label>().Select(static label => label.Text).Where(text => text == looking || text == found));
    }

    /// <summary>The prize is the player's as soon as the answer is there, and nothing stays locked.</summary>
    [Fact]
    public void An_event_that_ends_while_a_slab_waits_takes_nothing_away()
    {
        Open(GameEventType.FieldOfDreams);
        int crystals = Player.Gems;
        m_Line.IsSilent = true;
        Slab(1).OnClickItem();
        Host.Run(0.5);
        Assert.True(Dialog.IsLocked());
        ServerTime.Update(Field.EndTime.AddSeconds(1), 0);
        Host.Run(1.5);
        Assert.False(Dialog.IsLocked());
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("event_unavailable"));
        m_Line.IsSilent = false;
        Host.Run(1);
        Assert.Equal(crystals + 45, Player.Gems);
        Assert.True(UIManager.Instance!.IsDialogShown<RewardDialog>());
    }

    /// <summary>Whoever waits for it needn't press anything.</summary>
    [Fact]
    public void An_event_that_begins_before_the_players_eyes_opens()
    {
        Open(GameEventType.Unknown);
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("event_unavailable"));
        SampleEvents.Begin(GameEventType.FieldOfDreams);
        ServerTime.Update(ServerTime.UtcNow.AddHours(62), 0);
        Host.Run(1.5);
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Get("event_the_buried_garden_text"));
    }

    [Fact]
    public void A_dish_costs_its_ingredients_and_its_points_come_from_the_recipe()
    {
        Open(GameEventType.Alchemy, points: 190);
        AlchemyEventInfo pot = (AlchemyEventInfo)EventsManager.Instance.GetActiveEvent()!;
        (int dust, int scrolls) = (Player.Inventory.GetMaterialsAmount("chalk_dust"), Player.Inventory.GetMaterialsAmount("plain_scroll"));
        Shown<Button>().Single(static button => button.Text == Localization.Get("btn_cook")).Click.Raise();
        Host.Run(1);
        Assert.True(UIManager.Instance!.GetDialog<AlchemyFXDialog>()!.IsLocked());
        Assert.Equal((dust - 10, 2, scrolls + 2, 290), (Player.Inventory.GetMaterialsAmount("chalk_dust"),
            Player.Inventory.GetMaterialsAmount("pepper_dust"), Player.Inventory.GetMaterialsAmount("plain_scroll"), pot.CurrentPoints));
        Host.Run(3);
        UIManager.Instance.HideDialog(typeof(AlchemyFXDialog));
        Host.Run(1);
        // The page of the recipe book that is full now.
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Format("alchemy_reward_for_alchemy_points", 200));
    }

    [Fact]
    public void Who_has_no_spice_is_led_to_some()
    {
        Open(GameEventType.Alchemy, isEmptyHanded: true);
        Shown<Button>().Single(static button => button.Text == Localization.Get("btn_cook")).Click.Raise();
        Host.Run(4);
        Assert.True(UIManager.Instance!.IsDialogShown<AlchemyEventConfirmPurchaseDialog>());
        Assert.DoesNotContain("EVENTS.ACT", m_Line.Sent);
    }
}
