/*
 * Checks where boxes put their contents, how sizes follow texts, shares and the window, and what
 * is drawn of an icon or a place. Most tests build widgets on a sheet, run the host once so that
 * the layout is done, and compare positions and sizes. Places writes those as one line of text for
 * the visible children, and the drawing tests look at single pixels instead.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class LayoutTests : InterfaceTest
{
    static Widget Block(Widget parent, float width, float height, float grow = 0) => new("", parent) { Width = width, Height = height, Grow = grow };

    /// <summary>
    /// Writes "x,y,width x height" in whole numbers for each child that is switched on, relative to
    /// the box.
    /// </summary>
    static string Places(Box box) => string.Join(" ", box.Children.OfType<Widget>().Where(static child => child.ActiveSelf)
        .Select(static child => $"{child.Position.X:0},{child.Position.Y:0},{child.Size.X:0}x{child.Size.Y:0}"));

    /// <summary>
    /// The box is 200 wide with a gap of 10. Spread.End leaves 200 - 40 - 10 - 60 = 90 in front,
    /// Spread.Between puts 200 - 40 - 60 = 100 between the two, and a grid gives each (200 - 10) /
    /// 2 = 95.
    /// </summary>
    [Theory]
    [InlineData(Flow.Row, Spread.Start, Align.Centre, "0,10,40x20 50,0,60x40")]
    [InlineData(Flow.Row, Spread.End, Align.Start, "90,0,40x20 140,0,60x40")]
    [InlineData(Flow.Row, Spread.Between, Align.Fill, "0,0,40x40 140,0,60x40")]
    [InlineData(Flow.Column, Spread.Start, Align.Fill, "0,0,200x20 0,30,200x40")]
    [InlineData(Flow.Column, Spread.Start, Align.End, "160,0,40x20 140,30,60x40")]
    [InlineData(Flow.Grid, Spread.Start, null, "0,0,95x40 105,0,95x40")]
    [InlineData(Flow.Stack, Spread.Start, null, "0,0,200x40 0,0,200x40")]
    public void A_box_places_its_contents(Flow flow, Spread spread, Align? align, string places)
    {
        Box box = new("", Sheet) { Flow = flow, Spread = spread, Align = align, Gap = 10, Width = 200, At = Edges.Top | Edges.Left };
        // A column needs 20 + 10 + 40 = 70, so it gets no fixed height here.
        if (flow != Flow.Column) box.Height = 40;
        Block(box, 40, 20);
        Block(box, 60, 40);
        Host.Run();
        Assert.Equal(places, Places(box));
    }

    [Fact]
    public void What_is_left_goes_to_those_who_grow_and_hidden_ones_take_no_room()
    {
        Box row = new("", Sheet) { Flow = Flow.Row, Gap = 10, Width = 300, Height = 20, At = Edges.Top | Edges.Left };
        Widget hidden = Block(row, 50, 20);
        Block(row, 40, 20);
        Block(row, 0, 20, grow: 1);
        Block(row, 0, 20, grow: 3);
        // Has its own place through At, so it takes neither room nor gap in the row: 300 - 10 + 5
        // = 295.
        Widget badge = new("", row) { Width = 10, Height = 10, At = Edges.Top | Edges.Right, Shift = new Vector2(5, -5) };
        hidden.SetActive(false);
        Host.Run();
        // 40 and two gaps of 10 leave 240, shared 1 to 3 as 60 and 180.
        Assert.Equal("0,0,40x20 50,0,60x20 120,0,180x20 295,-5,10x10", Places(row));

        hidden.SetActive(true);
        badge.SetActive(false);
        Host.Run();
        // With the first one shown, 50 + 40 and three gaps leave 180, which makes 45 and 135.
        Assert.Equal("0,0,50x20 60,0,40x20 110,0,45x20 165,0,135x20", Places(row));
    }

    /// <summary>
    /// At 160, the fixed 40 and 10 with two gaps leave 90 for the one that grows. The picture gets
    /// nothing and costs no gap. At 220, three gaps leave 140: growing stops at 100, and the other
    /// 40 reach the 30 the picture asks for.
    /// </summary>
    [Theory]
    [InlineData(160, "0,0,100x40 0,50,100x90 0,150,100x0 0,150,100x10")]
    [InlineData(220, "0,0,100x40 0,50,100x100 0,160,100x40 0,210,100x10")]
    public void A_tall_column_shows_a_picture_more_and_stretches_nothing(float height, string places)
    {
        Box column = new("", Sheet) { Flow = Flow.Column, Gap = 10, Width = 100, Height = height, At = Edges.Top | Edges.Left };
        Block(column, 0, 40);
        Block(column, 0, 0, grow: 1).MaxHeight = 100;
        Block(column, 0, 0).SpareHeight = 30;
        Block(column, 0, 10);
        Host.Run();
        Assert.Equal(places, Places(column));
    }

    [Fact]
    public void A_round_picture_is_as_high_as_its_share_of_the_width()
    {
        Box frame = new("", Sheet) { Flow = Flow.Stack, Width = 100, Height = 100, At = Edges.Top | Edges.Left };
        // Only the width is given, as 0.76 of 100. Round makes the height follow it.
        Portrait head = new("", frame) { Round = true, Width = Length.Share(0.76f), At = Edges.Centre };
        Host.Run();
        Assert.Equal(new Vector2(76), head.Size);
    }

    [Fact]
    public void Sizes_can_be_read_right_after_a_change()
    {
        Box column = new("", Sheet) { Width = 200, At = Edges.Top | Edges.Left };
        Label text = new("", column) { Lines = 20, Text = "One line." };
        column.LayoutNow();
        float oneLine = text.Size.Y;

        text.Text = "A text that needs more than one line, and tells so before the next frame comes.";
        column.LayoutNow();
        // The longer text must wrap to at least three lines within 200, with 2 units of tolerance.
        Assert.True(column.Size.Y >= 3 * oneLine - 2);
    }

    sealed class Stubborn(SceneObject parent) : Widget("stubborn", parent)
    {
        protected override void ArrangeContents() => throw new InvalidOperationException("no");
    }

    [Fact]
    public void One_that_fails_keeps_no_other_from_its_place()
    {
        // The failing widget lies on the first sheet and the text on the second, so its failure
        // must not end the layout of the rest.
        Canvas first = new("first"), second = new("second");
        _ = new Stubborn(first) { At = Edges.Centre, Width = 10 };
        Label text = new("", second) { Text = "Here", At = Edges.Centre };
        Host.Run();
        Assert.True(text.Size.X > 0);
        float before = text.Size.X;
        // Changed after a failed pass, to show that later passes still reach the text.
        text.Text = "Here as well";
        Host.Run();
        Assert.True(text.Size.X > before);
    }

    /// <summary>
    /// The scale is the smaller of width / 1280 and height / 720. For 800 by 600 that is 0.625,
    /// which gives 1280 by 960 units.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1, 1280, 720)]
    [InlineData(2560, 1080, 1.5, 1706.7, 720)]
    [InlineData(1280, 1024, 1, 1280, 1024)]
    [InlineData(800, 600, 0.625, 1280, 960)]
    public void Nothing_gets_narrower_than_it_was_drawn(int width, int height, float scale, float unitsWide, float unitsHigh)
    {
        try
        {
            // The screen's size is static and outlasts the test, so it is set back even when an
            // assertion fails.
            Screen.Resize(width, height);
            Host.Run();
            Assert.Equal(scale, Interface.Scale, 0.001f);
            Assert.Equal(unitsWide, Sheet.Size.X, 0.1f);
            Assert.Equal(unitsHigh, Sheet.Size.Y, 0.1f);
        }
        finally { Screen.Resize(1280, 720); }
    }

    /// <summary>A thing that fills from the left, whichever way it looks.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_icon_can_be_filled_in_part(bool mirrored)
    {
        Icon icon = new("", Sheet) { Drawing = "i_sword", Width = 64, Height = 64, At = Edges.Top | Edges.Left, Mirrored = mirrored, Fill = 0.5f };
        Host.Run();
        using SKBitmap picture = new(64, 64);
        using SKCanvas canvas = new(picture);
        icon.DrawTree(canvas);
        // Half of 64 is 32: something clearly visible must lie left of that column, and nothing at
        // all from there on, mirrored or not.
        Assert.Contains(Columns(0, 32), static pixel => pixel.Alpha > 200);
        Assert.DoesNotContain(Columns(32, 64), static pixel => pixel.Alpha > 0);

        IEnumerable<SKColor> Columns(int first, int end) =>
            from x in Enumerable.Range(first, end - first) from y in Enumerable.Range(0, 64) select picture.GetPixel(x, y);
    }

    /// <summary>Somebody who swings his sword inside doesn't reach the text beside it.</summary>
    [Fact]
    public void Whoever_stands_in_a_place_ends_at_its_frame()
    {
        PlacePainting place = new("", Sheet) { Width = 100, Height = 60, At = Edges.Top | Edges.Left };
        // Reaches from 100 - 60 + 40 = 80 to 140, and so 40 beyond the place.
        Icon sword = new("", place) { Drawing = "i_sword", Width = 60, Height = 60, At = Edges.Top | Edges.Right, Shift = new(40, 0) };
        Host.Run();
        // Drawn alone, the sword is seen beside the place, which proves that it reaches there.
        // Drawn through the place, it is cut off.
        Assert.Equal((true, false), (IsSeenBeside(sword), IsSeenBeside(place)));

        static bool IsSeenBeside(Node drawn)
        {
            using SKBitmap picture = new(160, 60);
            using SKCanvas canvas = new(picture);
            drawn.DrawTree(canvas);
            return (from x in Enumerable.Range(104, 56) from y in Enumerable.Range(0, 60) select picture.GetPixel(x, y)).Any(static pixel => pixel.Alpha > 0);
        }
    }
}
