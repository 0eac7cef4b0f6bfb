using System.Globalization;
using System.Numerics;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class DialogStackTests : GameTest
{
    readonly Node m_Root;
    readonly UIManager m_Manager;

    public DialogStackTests()
    {
        m_Root = new Node("scene");
        m_Manager = m_Root.Add(new UIManager(m_Root));
    }

    int? Back(string name) =>
        m_Root.Children.OfType<DialogBackShadow>().First(back => back.Name == name) is { ActiveSelf: true } shown ? shown.SortingOrder : null;

    void PressBack()
    {
        InputState.PressKey(Key.Escape);
        InputState.ReleaseKey(Key.Escape);
        Host.Run();
    }

    [Fact]
    public void Dialogs_lie_on_each_other_in_the_order_of_their_opening()
    {
        BaseDialog first = m_Manager.GetDialog<ConfirmActionDialog>()!, second = m_Manager.GetDialog<QuestsDialog>()!;
        Assert.Null(m_Manager.GetTopDialog());
        first.Show();
        second.Show();
        Assert.Equal([10, 20], [first.SortingOrder, second.SortingOrder]);
        Assert.Equal(8, Back("dark back"));
        Assert.Same(second, m_Manager.GetTopDialog());

        first.Hide();
        Assert.Null(Back("dark back"));
        first.Show();
        Assert.Equal(30, first.SortingOrder);
        second.Hide();
        first.Hide();
        first.Show();
        Assert.Equal(10, first.SortingOrder);
    }

    [Fact]
    public void The_back_key_leads_back_but_never_out_of_a_locked_dialog()
    {
        QuestsDialog quests = m_Manager.GetDialog<QuestsDialog>()!;
        ConfirmActionDialog question = m_Manager.GetDialog<ConfirmActionDialog>()!;
        quests.Show();
        question.Show();
        question.m_CloseButton!.SetActive(false);
        PressBack();
        Assert.True(question.IsShown());
        question.m_CloseButton.SetActive(true);
        PressBack();
        Assert.False(question.IsShown());

        quests.LockDialog();
        quests.LockDialog();
        quests.UnlockDialog();
        PressBack();
        Assert.True(quests.IsShown());

        quests.UnlockDialog();
        m_Manager.ShowNotifyPopup("first the notice");
        PressBack();
        Assert.True(quests.IsShown());
        PressBack();
        Assert.False(quests.IsShown());
    }

    [Fact]
    public void A_held_back_key_leads_back_once()
    {
        m_Manager.ShowDialog(typeof(QuestsDialog));
        m_Manager.ShowDialog(typeof(ConfirmActionDialog));
        for (int repeat = 0; repeat < 5; repeat++)
        {
            InputState.PressKey(Key.Escape);
            Host.Run();
        }
        Assert.Same(m_Manager.GetDialog<QuestsDialog>(), m_Manager.GetTopDialog());
    }

    [Fact]
    public void The_loading_sign_stands_over_the_dialog_that_waits_and_the_global_one_over_everything()
    {
        QuestsDialog quests = m_Manager.GetDialog<QuestsDialog>()!;
        quests.Show();
        quests.ShowLoadingIndicator();
        Host.Run();
        Assert.Equal(17, m_Manager.GetLoadingIndicatorSortingOrder());

        m_Manager.ShowGlobalLoadingIndicator();
        m_Manager.ShowGlobalLockPanel();
        Host.Run();
        Assert.Equal(31000, m_Manager.GetLoadingIndicatorSortingOrder());
        Assert.True(m_Manager.IsGlobalLockActive);

        m_Manager.HideGlobalLoadingIndicator();
        m_Manager.HideGlobalLockPanel();
        quests.Hide();
        Host.Run();
        Assert.False(m_Root.Children.OfType<LoadingIndicator>().Single().ActiveSelf);
        Assert.False(m_Manager.IsGlobalLockActive);
    }

    [Fact]
    public void Notices_wait_for_each_other_and_each_tells_when_it_is_gone()
    {
        List<string> gone = [];
        m_Manager.ShowNotifyPopup("one", () =>
        {
            gone.Add("one");
            m_Manager.ShowNotifyPopup("three", () => gone.Add("three"));
        });
        m_Manager.ShowNotifyPopup("two", () => gone.Add("two"));
        m_Manager.ShowNotifyPopup("two", () => gone.Add("two again"));
        Assert.Empty(gone);
        PressBack();
        Assert.Equal(["one"], gone);
        Host.Run(2.6);
        Assert.Equal(["one", "two", "two again"], gone);
        Host.Run(3);
        Assert.Equal(["one", "two", "two again", "three"], gone);
    }

    [Fact]
    public void A_press_on_a_notice_sends_it_away_and_reaches_what_lies_below()
    {
        List<string> heard = [];
        m_Manager.ShowNotifyPopup("It opens later.", () => heard.Add("gone"));
        Host.Run(0.5);
        // It has looked for a free place, and something comes there all the same.
        Button below = new("below", new Canvas("sheet", m_Root)) { At = Edges.Top, Width = 300, Height = 60 };
        below.Click.Add(() => heard.Add("pressed"));
        Host.Run();
        Vector2 at = new Vector2(below.WorldBox.MidX, below.WorldBox.MidY) * Interface.Scale;
        Assert.True(Shown<Toast>().Single().WorldBox.Contains(below.WorldBox.MidX, below.WorldBox.MidY));
        InputState.Press(InputState.Mouse, at);
        Host.Run();
        InputState.Release(InputState.Mouse, at);
        Host.Run();
        Assert.Equal(["gone", "pressed"], heard);
        Assert.Empty(Shown<Toast>());
    }

    [Fact]
    public void What_was_earned_is_counted_up_and_the_counter_ends_on_the_real_amount()
    {
        PlayerProfile player = PlayerProfile.Instance;
        player.SetGold(900);
        m_Manager.ResourcesHudShowAlways = true;
        Label counter = Shown<Counter>().First().Caption;
        Assert.Equal("900", counter.Text);

        player.AddGold(100);
        m_Manager.AddGoldAnimated(100);
        Assert.Equal("900", counter.Text);
        Host.Run(0.8);
        Assert.InRange(int.Parse(counter.Text, CultureInfo.InvariantCulture), 910, 960);
        // Spent while it still counts.
        Assert.True(player.TrySpendGold(960));
        Host.Run(2);
        Assert.Equal("40", counter.Text);
    }
}
