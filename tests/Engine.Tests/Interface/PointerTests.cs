/*
 * Checks how presses, drags, the wheel and keys reach buttons, lists, sliders and fields, and
 * above all which quick second clicks are ignored. The handlers write names or values into
 * m_Heard, and a test compares what Heard returns with what should have happened, in order. Time
 * passes only through the host's frames or FrameLoop.Tick, so pauses between clicks are exact.
 * Pointers is static, so its gate is taken away before the base class cleans up.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class PointerTests : InterfaceTest
{
    readonly List<string> m_Heard = [];

    /// <summary>
    /// Buttons stand in the middle unless shifted, so two made without a shift cover each other.
    /// Several tests rely on that.
    /// </summary>
    Button Button(string name, Widget? parent = null, Vector2 shift = default)
    {
        Button button = new(name, parent ?? Sheet) { Width = 200, Height = 60, At = Edges.Centre, Shift = shift };
        button.Click.Add(() => m_Heard.Add(name));
        return button;
    }

    /// <summary>
    /// Reading also empties the list, so each check covers only what came since the last one.
    /// </summary>
    string[] Heard()
    {
        string[] heard = [.. m_Heard];
        m_Heard.Clear();
        return heard;
    }

    public override void Dispose()
    {
        Pointers.Gate = null;
        base.Dispose();
    }

    [Fact]
    public void A_button_acts_when_it_is_released_over_itself()
    {
        Button button = Button("ok");
        Host.Run();
        Vector2 at = Middle(button);
        Click(at);
        Assert.Equal(["ok"], Heard());

        Press(at);
        // The button is 60 high, so 200 below its middle is well outside, and letting go there is
        // no click.
        Release(at + new Vector2(0, 200));
        button.Interactable = false;
        Click(at);
        Assert.Empty(Heard());
    }

    [Fact]
    public void What_is_held_acts_at_once_and_goes_on_until_the_finger_leaves()
    {
        Button button = new("more", Sheet) { Width = 200, Height = 60, At = Edges.Centre };
        int times = 0;
        button.Hold.Add(() => times++);
        Host.Run();
        Vector2 at = Middle(button) * Interface.Scale;
        // A key that stands for it lets go in the same moment.
        Pointers.Click(button);
        // A whole second passes without a repetition, since nothing is held down.
        Host.Run(1);
        Assert.Equal(1, times);

        InputState.Press(InputState.Mouse, at);
        Host.Run(0.3);
        // One more than before: the press acts at once, and after 0.3 seconds the repetition
        // hasn't begun yet.
        Assert.Equal(2, times);
        Host.Run(1);
        // In the next second it repeats between five and ten times.
        Assert.InRange(times, 7, 12);
        // The finger stays down but is no longer over the button, which must stop the repetition.
        InputState.Move(InputState.Mouse, new(5, 5));
        Host.Run();
        int before = times;
        Host.Run(1);
        Assert.Equal(before, times);
        InputState.Move(InputState.Mouse, at);
        Host.Run(0.1);
        // Coming back acts again at once, without a new press.
        Assert.Equal(before + 1, times);
        // Switched off while still held, the button must fall silent as well.
        button.Interactable = false;
        Host.Run(1);
        Assert.Equal(before + 1, times);
    }

    sealed class Teller(List<string> heard) : Behaviour, IPointerEnterHandler, IPointerExitHandler, IPointerUpHandler, IPointerDownHandler
    {
        public void OnPointerEnter(PointerEvent pointer) => heard.Add("enter");
        public void OnPointerExit(PointerEvent pointer) => heard.Add("exit");
        public void OnPointerDown(PointerEvent pointer) => heard.Add("down");
        public void OnPointerUp(PointerEvent pointer) => heard.Add("up");
    }

    /// <summary>It may have opened something that only itself closes.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void What_goes_below_the_mouse_hears_that_the_mouse_has_left(bool isDestroyed)
    {
        // Hit makes a plain widget take the pointer.
        Widget cell = new("cell", Sheet) { Width = 100, Height = 100, At = Edges.Centre, Hit = true };
        cell.Add(new Teller(m_Heard));
        Host.Run();
        Press(Middle(cell));
        if (isDestroyed) cell.Destroy();
        else cell.SetActive(false);
        Host.Run();
        // Released far away from the cell. The cell still hears it, because it got the press, but
        // the exit must have come before.
        Release(new Vector2(5, 5));
        Host.Run();
        Assert.Equal(["enter", "down", "exit", "up"], Heard());
    }

    [Fact]
    public void The_highest_sheet_under_the_finger_gets_the_press()
    {
        Button low = Button("low");
        Canvas above = new("above") { SortingOrder = 10 };
        Button("high", above);
        Host.Run();
        Click(Middle(low));
        above.IsShut = true;
        // Neither button is heard: a shut sheet does nothing itself but still covers the one
        // below.
        Click(Middle(low));
        // A pause, so that the next click isn't taken for a quick second one.
        Host.Run(0.7);
        // Without input, the upper sheet lets the click through to "low".
        above.TakesInput = false;
        Click(Middle(low));
        above.IsShut = false;
        above.TakesInput = true;
        // With Hit, the sheet itself catches the last click although its button is hidden, so
        // "low" isn't heard again.
        above.Hit = true;
        above.Children[0].SetActive(false);
        Click(Middle(low));
        Assert.Equal(["high", "low"], Heard());
    }

    [Fact]
    public void The_gate_lets_one_finger_through_and_stops_the_other()
    {
        Button left = Button("left", shift: new Vector2(-200, 0)), right = Button("right", shift: new Vector2(200, 0));
        List<SceneObject?> pressed = [];
        Pointers.PressBegan += pressed.Add;
        // Asked for each finger with what it has hit, so one can pass while the other is stopped.
        Pointers.Gate = (_, hit) => hit == left;
        Host.Run();
        InputState.Press(1, Middle(left));
        InputState.Press(2, Middle(right));
        Host.Run();
        InputState.Release(1, Middle(left));
        InputState.Release(2, Middle(right));
        Host.Run();
        // The event is static and would go on filling this list. Removing works because two
        // delegates for the same method of the same list are equal.
        Pointers.PressBegan -= pressed.Add;
        Assert.Equal(["left"], Heard());
        // A stopped press is still told, but with null in place of what it hit.
        Assert.Equal([left, null], pressed);

        // One that fails locks nobody out.
        Pointers.Gate = (_, _) => throw new InvalidOperationException("on purpose");
        Click(Middle(right));
        Assert.Equal(["right"], Heard());
    }

    [Fact]
    public void A_click_may_take_its_whole_screen_away()
    {
        Button button = Button("close");
        // Runs in the middle of the click, between two other handlers. The one after it must still
        // be called.
        button.Click.Add(Sheet.DestroyNow);
        button.Click.Add(() => m_Heard.Add("and on"));
        Host.Run();
        Vector2 at = Middle(button);
        Click(at);
        // Nothing is left at this place, so the second click adds no further names.
        Click(at);
        Assert.Equal(["close", "and on"], Heard());
    }

    [Fact]
    public void A_second_click_never_lands_on_what_the_first_one_has_opened()
    {
        // "buy" lies exactly over "open", and the shop's "close" over the sheet's, so a click at
        // the same place means something else once the shop is open.
        Canvas shop = new("shop") { SortingOrder = 10 };
        Button("buy", shop);
        Button close = Button("close", shop, new(0, 200));
        shop.SetActive(false);
        Button open = Button("open");
        Button("close", null, new(0, 200));
        open.Click.Add(() => shop.SetActive(true));
        Host.Run();
        Click(Middle(open));
        // Slowly, because the other screen had to come first.
        Host.Run(0.8);
        // These land on "buy", 0.8 seconds after the shop came, and count for nothing.
        for (int i = 0; i < 8; i++) Click(Middle(open));
        Assert.Equal(["open"], Heard());
        // However long that goes on: nobody has looked yet.
        for (int i = 0; i < 6; i++)
        {
            Host.Run(0.3);
            Click(Middle(open));
        }
        Assert.Empty(Heard());
        // Six pauses of 0.3 seconds make at least 1.8. Each ignored click prolongs the series.
        Assert.InRange(Pointers.SecondsOfSeries, 1.8, 3);
        // A pause of 0.7 seconds ends the series, and the same place works again.
        Host.Run(0.7);
        Assert.Equal(0, Pointers.SecondsOfSeries);
        Click(Middle(open));
        Assert.Equal(["buy"], Heard());

        // One screen after another is closed as fast as somebody can.
        close.Click.Add(() => shop.SetActive(false));
        // The first click closes the shop and the second lands on the sheet's "close" below. It
        // counts at once, unlike a click on something with another name.
        Click(Middle(close));
        Click(Middle(close));
        Assert.Equal(["close", "close"], Heard());

        // Whoever does that slowly and once too often opens nothing.
        shop.SetActive(true);
        // Added last, so it covers the sheet's "close" and is what the shop uncovers when it
        // closes.
        Button("more", null, new(0, 200));
        Host.Run(2);
        Click(Middle(close));
        Host.Run(1);
        // A second after the shop closed, a click on "more" is still ignored. Only after another
        // 0.6 seconds does one count.
        Click(Middle(close));
        Assert.Equal(["close"], Heard());
        Host.Run(0.6);
        Click(Middle(close));
        Assert.Equal(["more"], Heard());
    }

    /// <summary>A screen that took long to come is seen only then. Where each picture takes long, a second is a second.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Only_a_stall_prolongs_the_time_in_which_a_second_click_means_nothing(bool isSlowMachine)
    {
        Canvas shop = new("shop") { SortingOrder = 10 };
        Button("buy", shop);
        shop.SetActive(false);
        Button open = Button("open");
        open.Click.Add(() => shop.SetActive(true));
        Host.Run();
        Click(Middle(open));
        // Two seconds pass in both cases. As five frames of 0.4 they count as time in which the
        // player could look, as one single frame they don't.
        for (int i = 0; i < (isSlowMachine ? 5 : 1); i++) FrameLoop.Tick(isSlowMachine ? 0.4 : 2);
        Click(Middle(open));
        Assert.Equal(isSlowMachine ? ["open", "buy"] : ["open"], Heard());
    }

    [Fact]
    public void A_second_click_stops_no_list_on_the_way_to_its_place()
    {
        Canvas page = new("page") { SortingOrder = 10 };
        ScrollView list = new("list", page) { Width = 300, Height = 200, At = Edges.Centre };
        // 900 of content in a view of 200 can be scrolled by up to 700, so 500 can be reached.
        _ = new Widget("", list.Content) { Height = 900 };
        page.SetActive(false);
        Button open = Button("open");
        open.Click.Add(() =>
        {
            page.SetActive(true);
            list.ScrollTo(500, 0.5f);
        });
        Host.Run();
        // The second click falls on the list while it is moving, and must not halt it there.
        for (int i = 0; i < 2; i++) Click(Middle(open));
        Host.Run(1);
        Assert.Equal(500, list.ScrollPosition);
        Click(Middle(open));
        // Once the pause is over, the list obeys the finger again: dragging down leads back
        // towards its start.
        Drag(Middle(list), Middle(list) + new Vector2(0, 90));
        Assert.True(list.ScrollPosition < 500);
    }

    /// <summary>Takes no clicks: a world is panned, and its houses tell a tap from that by themselves.</summary>
    sealed class House(Action entered) : Behaviour, IPointerDownHandler, IPointerUpHandler
    {
        public void OnPointerDown(PointerEvent pointer) { }
        public void OnPointerUp(PointerEvent pointer) => entered();
    }

    [Fact]
    public void A_second_click_never_goes_through_the_door_of_a_house()
    {
        Canvas shop = new("shop") { SortingOrder = 10 };
        Button leave = Button("leave", shop);
        leave.Click.Add(() => shop.SetActive(false));
        shop.SetActive(false);
        Node world = new("world"), place = new("house", world);
        world.Add(new Camera { Unit = Measures.BattleUnitX, OrthographicSize = 5 });
        // The area lies around the house's own origin, which the camera shows in the middle of the
        // window, just where "leave" lies in the shop.
        place.Add(new BoxCollider { Area = new(-50, -50, 50, 50) });
        place.Add(new House(() =>
        {
            m_Heard.Add("enter");
            shop.SetActive(true);
        }));
        Host.Run();
        Vector2 door = new(640, 360);
        // The first click enters, and the other three land on "leave" without effect.
        for (int i = 0; i < 4; i++) Click(door);
        Assert.Equal(["enter"], Heard());
        Host.Run(1.1);
        // Now the first one leaves. The others fall on the house again, which reacts to the bare
        // release, so ignoring clicks alone wouldn't be enough.
        for (int i = 0; i < 4; i++) Click(door);
        Assert.Equal(["leave"], Heard());
    }

    /// <summary>One button fills a choice and then spends it, another one gives its place to a third.</summary>
    [Fact]
    public void A_second_click_never_means_what_the_first_one_has_changed()
    {
        Button action = Button("action"), choose = Button("choose", shift: new(0, 200)), spend = Button("spend", shift: new(0, 200));
        action.Text = "Choose 5";
        spend.SetActive(false);
        // Goes from "Choose 5" to "Choose 4" and then to "Spend".
        action.Click.Add(() => action.Text = action.Text == "Choose 5" ? "Choose 4" : "Spend");
        choose.Click.Add(() => { choose.SetActive(false); spend.SetActive(true); });
        Host.Run();
        // Numbers may count on.
        for (int i = 0; i < 4; i++) Click(Middle(action));
        // The second click counts, because only the number had changed. The third and fourth would
        // meet "Spend" and are ignored.
        Assert.Equal(["action", "action"], Heard());
        for (int i = 0; i < 3; i++) Click(Middle(choose));
        // After the first click "spend" stands in the same place, and the next two must not reach
        // it.
        Assert.Equal(["choose"], Heard());
        Host.Run(0.7);
        Click(Middle(spend));
        Assert.Equal(["spend"], Heard());
    }

    [Fact]
    public void A_slider_gives_whole_steps_and_tells_only_of_changes()
    {
        // The value comes first here, as it may in a layout file.
        Slider slider = new("amount", Sheet) { Value = 3, Max = 10, Whole = true, Width = 236, At = Edges.Centre };
        slider.Changed.Add(() => m_Heard.Add($"{slider.Value}"));
        // The initializer sets the properties in the order written, so the value must survive
        // being set before Max.
        Assert.Equal(3, slider.Value);
        Host.Run();
        // With 18 left free at either end, 236 gives 200 for ten steps, so one step is 20 wide.
        float left = slider.WorldBox.Left + 18, y = Middle(slider).Y;
        // From 83 / 20 = 4.15 to 117 / 20 = 5.85, so the rounded value goes through 4, 5 and 6.
        // The 34 steps move one unit each and give many equal values, which must not be told.
        Drag(new(left + 83, y), new(left + 117, y), steps: 34);
        // Limited to Max. A change made by code isn't told either, so no "10" is heard.
        slider.Value = 99;
        Assert.Equal(10, slider.Value);
        Assert.Equal(["4", "5", "6"], Heard());
    }

    [Fact]
    public void Dragging_a_list_over_its_buttons_clicks_none_of_them()
    {
        ScrollView view = new("view", Sheet) { Width = 300, Height = 200, At = Edges.Centre };
        // Without At, the button lies in the flow of the list and not in a fixed place.
        for (int i = 0; i < 20; i++) Button($"row {i}", view.Content).At = null;
        Host.Run();
        Vector2 middle = Middle(view);
        Drag(middle, middle - new Vector2(0, 90));
        // The press began on a button, but the movement has turned it into a drag.
        Assert.Empty(Heard());
        Assert.InRange(view.ScrollPosition, 60, 300);

        // Time for the list to glide to a halt. After that it may not move at all.
        Host.Run(3);
        float rest = view.ScrollPosition;
        Host.Run(1);
        Assert.Equal(rest, view.ScrollPosition);

        // What lies outside the view can't be pressed, though it is there.
        Click(new Vector2(middle.X, view.WorldBox.Bottom + 30));
        Assert.Empty(Heard());

        // The wheel moves what lies under the mouse, so the mouse has to go back over the view
        // first.
        InputState.Move(InputState.Mouse, middle);
        InputState.TurnWheel(new Vector2(0, -3));
        Host.Run(1);
        // Three notches move it by 300 to 360, so each by 100 to 120.
        Assert.InRange(view.ScrollPosition, rest + 300, rest + 360);
    }

    /// <summary>A row of things to be moved sideways lies in a list that moves up and down.</summary>
    [Fact]
    public void What_a_row_has_no_use_for_moves_the_list_around_it()
    {
        ScrollView list = new("list", Sheet) { Width = 300, Height = 200, At = Edges.Centre };
        ScrollView row = new("row", list.Content) { Horizontal = true, Height = 100 };
        row.Content.Flow = Flow.Row;
        for (int i = 0; i < 6; i++) _ = new Widget("", row.Content) { Width = 90, Height = 80, Hit = true };
        _ = new Widget("", list.Content) { Height = 900 };
        Host.Run();
        Vector2 middle = Middle(row);
        // Mostly sideways, so the row takes the whole drag. The 8 units upwards must not move the
        // list.
        Drag(middle, middle - new Vector2(90, 8));
        Assert.True(row.ScrollPosition > 60);
        Assert.Equal(0, list.ScrollPosition);

        row.ScrollPosition = 0;
        // The same press with the directions swapped: now the list takes it, and the row stays.
        Drag(middle, middle - new Vector2(8, 90));
        Assert.True(list.ScrollPosition > 60);
        Assert.Equal(0, row.ScrollPosition);

        list.ScrollPosition = 0;
        while (row.Content.Children.Count > 2) row.Content.Children[0].DestroyNow();
        // The two widgets left need 180 of 300, so the row has nothing to scroll and the wheel
        // moves the list.
        Host.Run();
        InputState.Move(InputState.Mouse, middle);
        InputState.TurnWheel(new Vector2(0, -1));
        Host.Run(1);
        Assert.True(list.ScrollPosition > 60);
    }

    /// <summary>Where the edge lies between two things, a sign says that there are more. It looks like a button.</summary>
    [Fact]
    public void The_signs_at_the_sides_of_a_row_turn_a_page()
    {
        // Shows exactly three widgets: 3 * 90 + 2 * 10 = 290. The six are 590 wide, so there are
        // 300 to scroll.
        ScrollView row = new("row", Sheet) { Horizontal = true, Width = 290, Height = 100, Gap = 10, At = Edges.Centre };
        row.Content.Flow = Flow.Row;
        for (int i = 0; i < 6; i++) _ = new Widget("", row.Content) { Width = 90, Height = 100, Hit = true };
        Host.Run();
        SKRect box = row.WorldBox;
        // There is nothing before the first one.
        Click(new Vector2(box.Left + 10, box.MidY));
        Host.Run(1);
        Assert.Equal(0, row.ScrollPosition);
        Click(new Vector2(box.Right - 10, box.MidY));
        Host.Run(1);
        // One page is three widgets with their gaps, 3 * 100, so the next three stand exactly in
        // view.
        Assert.Equal(300, row.ScrollPosition);
        Click(new Vector2(box.Left + 10, box.MidY));
        Host.Run(1);
        Assert.Equal(0, row.ScrollPosition);
    }

    [Fact]
    public void A_choice_is_made_in_a_list_and_told_only_when_the_player_makes_it()
    {
        DropDown choice = new("choice", Sheet) { Width = 240, At = Edges.Centre };
        choice.SetOptions("Elves", "Dwarves", "Vortan");
        choice.Changed.Add(() => m_Heard.Add(choice.Options[choice.Value]));
        // Set by code, so Changed is silent and "Vortan" is never heard.
        choice.Value = 2;
        Host.Run();
        Click(Middle(choice));
        // The middle of the first entry is 28 + 4 + 10 + 22 = 64 below the middle of the closed
        // choice. The next is 44 + 4 lower, at 112.
        Click(Middle(choice) + new Vector2(0, 28 + 4 + 10 + 44 + 4 + 22));
        Assert.Equal(["Dwarves"], Heard());
        Assert.Equal("Dwarves", choice.Text);

        // The back key closes the list and chooses nothing, and so does a window of another size.
        Click(Middle(choice));
        // True means that something was open and has been closed.
        Assert.True(Passing.CloseTop());
        Click(Middle(choice));
        Screen.Resize(1300, 720);
        Screen.Resize(1280, 720);
        // The change of size has already closed the list, so nothing is left to close.
        Assert.False(Passing.CloseTop());
        Assert.Empty(Heard());

        // In a small view it opens over the view's edges.
        ScrollView view = new("view", Sheet) { Width = 300, Height = 70, At = Edges.Top };
        // Takes the choice out of its fixed place, so that it lies in the view's flow.
        choice.At = null;
        choice.SetParent(view.Content);
        Host.Run();
        Click(Middle(choice));
        Click(Middle(choice) + new Vector2(0, 28 + 4 + 10 + 22));
        Assert.Equal(["Elves"], Heard());
    }

    [Fact]
    public void A_field_takes_what_is_typed_up_to_its_limit()
    {
        TextField field = new("field", Sheet) { Width = 300, At = Edges.Centre, Limit = 8, Accepts = char.IsLetterOrDigit };
        field.Changed.Add(() => m_Heard.Add(field.Text));
        Host.Run();
        Click(Middle(field));
        // The hyphen and the exclamation mark aren't accepted, and what is left arrives as one
        // change.
        InputState.Type("Ros-ie!");
        InputState.PressKey(Key.Backspace);
        InputState.PressKey(Key.Home);
        InputState.Type("Old");
        // "OldRosi" has seven letters, so only the B still fits.
        InputState.Type("Barnaby");
        Host.Run();
        // Home moves the cursor and changes no text, so nothing is told for it.
        Assert.Equal(["Rosie", "Rosi", "OldRosi", "OldBRosi"], Heard());
        // It says that it is full, and in red that something was left out.
        Label count = field.Children.OfType<Label>().Single();
        Assert.Equal((true, "8/8", "red"), (count.ActiveInTree, count.Text, count.Tone));
        // The cursor stands behind the B just typed, so this removes it, and typing it again below
        // fills the field without leaving anything out.
        InputState.PressKey(Key.Backspace);
        Host.Run();
        Assert.Equal(("7/8", null), (count.Text, count.Tone));
        InputState.Type("B");
        Host.Run();
        m_Heard.Clear();

        // Chooses the whole text, cuts it into the clipboard, and Enter then gives up the focus.
        InputState.PressKey(Key.A, KeyModifiers.Command);
        InputState.PressKey(Key.X, KeyModifiers.Command);
        InputState.PressKey(Key.Enter);
        Host.Run();
        Assert.Equal("OldBRosi", SystemText.Clipboard);
        Assert.Equal("", field.Text);
        Assert.Null(TextField.Focused);

        // Two presses choose a word.
        (field.Text, field.Accepts) = ("at six", null);
        // Keeps the two presses that follow apart from what came before.
        Host.Run(1);
        Click(Middle(field));
        Click(Middle(field));
        InputState.Type("ten");
        Host.Run();
        // Only "six" was chosen, so the typed word replaces that and leaves "at" alone.
        Assert.Equal("at ten", field.Text);
    }
}
