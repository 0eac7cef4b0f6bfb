using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class RecyclingListTests : InterfaceTest, IListDelegate
{
    public sealed class Row : ListCell
    {
        public string Shown = "";
        public override void RefreshCellView() => Shown = $"{Shown}*";
    }

    readonly RecyclingList m_List;
    int m_Count = 10_000;
    int m_Made, m_Faulty = -1;

    public RecyclingListTests()
    {
        m_List = new RecyclingList("list", Sheet) { Width = 400, Height = 500, At = Edges.Centre, Gap = 10, Delegate = this };
        m_List.AddTemplate(new LayoutTemplate(new LayoutElement("test", 1, "card"), null));
        Host.Run();
    }

    int IListDelegate.GetNumberOfCells(RecyclingList list) => m_Count;
    float IListDelegate.GetCellViewSize(RecyclingList list, int dataIndex) => dataIndex % 2 == 0 ? 40 : 90;

    ListCell IListDelegate.GetCellView(RecyclingList list, int dataIndex)
    {
        if (dataIndex == m_Faulty) throw new InvalidOperationException("on purpose");
        Row row = list.Take<Row>(list.Template);
        if (row.Shown == "") m_Made++;
        row.Shown = $"{dataIndex}";
        return row;
    }

    string[] Shown => [.. m_List.Shown.Cast<Row>().Select(static row => row.Shown)];

    [Fact]
    public void A_few_rows_show_ten_thousand_entries()
    {
        m_List.Reload();
        Host.Run();
        Assert.Equal(["0", "1", "2", "3", "4", "5", "6"], Shown);

        for (int i = 0; i < 300; i++)
        {
            m_List.ScrollPosition += 37;
            Host.Run();
        }
        Assert.InRange(m_Made, 7, 9);
        // 300 x 37 = 11100; each pair of rows takes 40 + 90 + 2 x 10.
        Assert.Equal("148", Shown[0]);
        Assert.Equal(148 / 2 * 150, ((Widget)m_List.Shown[0].Object).Position.Y);
    }

    /// <summary>Whoever has scrolled to something still sees it, and an end stays an end.</summary>
    [Theory, InlineData(0), InlineData(0.4f), InlineData(1)]
    public void In_a_window_of_another_size_the_same_stays_in_the_middle(float share)
    {
        m_List.Reload(share);
        Host.Run();
        float middle = m_List.ScrollPosition + m_List.ViewLength / 2;
        try
        {
            Screen.Resize(1280, 560);
            m_List.Height = 300;
            Host.Run();
            Assert.Equal(300, m_List.ViewLength);
            Assert.Equal(share, m_List.Share, 3);
            if (share is > 0 and < 1) Assert.Equal(middle, m_List.ScrollPosition + m_List.ViewLength / 2, 1f);
        }
        finally { Screen.Resize(1280, 720); }
    }

    [Fact]
    public void What_follows_an_entry_that_is_gone_moves_up_to_its_place()
    {
        float TopOf(int entry) => ((Widget)m_List.CellAt(entry)!.Object).Position.Y;
        m_List.Reload();
        Host.Run();
        float[] own = [TopOf(0), TopOf(1), TopOf(2)];
        m_List.CloseGap(1);
        Host.Run(0.05);
        Assert.Equal(own[0], TopOf(0));
        Assert.True(TopOf(1) > own[1] + 10 && TopOf(2) > own[2] + 10);
        Host.Run(0.5);
        Assert.Equal<IEnumerable<float>>(own, [TopOf(0), TopOf(1), TopOf(2)]);
    }

    [Fact]
    public void It_jumps_reloads_in_place_and_finds_its_rows()
    {
        m_List.Reload(1);
        Assert.Equal("9999", Shown[^1]);

        bool hasArrived = false;
        m_List.JumpTo(500, viewOffset: 0.5f, cellOffset: 0.5f, seconds: 0.3f, arrived: () => hasArrived = true);
        Host.Run(0.4);
        Assert.True(hasArrived);
        Assert.Equal(500 / 2 * 150 + 20 - 250, m_List.ScrollPosition);
        Assert.Equal("500", ((Row)m_List.CellAt(500)!).Shown);
        Assert.Null(m_List.CellAt(600));

        m_List.RefreshCells();
        Assert.Equal("500*", ((Row)m_List.CellAt(500)!).Shown);

        m_Count = 10;
        m_List.ReloadInPlace();
        Host.Run();
        Assert.Equal("9", Shown[^1]);
        Assert.Equal(m_List.Farthest, m_List.ScrollPosition);
    }

    [Fact]
    public void It_also_lies_on_its_side()
    {
        m_List.Horizontal = true;
        m_List.Reload();
        m_List.JumpTo(200);
        Host.Run();
        Assert.Equal("200", Shown[0]);
        Assert.Equal((100 * 150, 0, 40, 500), ((int, int, int, int))Place((Widget)m_List.Shown[0].Object));
    }

    static (float, float, float, float) Place(Widget widget) => (widget.Position.X, widget.Position.Y, widget.Size.X, widget.Size.Y);

    /// <summary>A chat on a tab that is not open opens at its end, also when it was open before with fewer rows.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_hidden_list_remembers_where_it_was_sent(bool wasOpen)
    {
        Box tab = new("tab", Sheet) { Flow = Flow.Stack };
        m_List.SetParent(tab);
        m_Count = 20;
        if (wasOpen) m_List.Reload();
        tab.SetActive(false);
        Host.Run();
        m_Count = 100;
        m_List.Reload(1);
        tab.SetActive(true);
        Host.Run();
        Assert.Equal("99", Shown[^1]);

        tab.SetActive(false);
        m_List.Reload();
        m_List.JumpTo(50);
        tab.SetActive(true);
        Host.Run();
        Assert.Equal("50", Shown[0]);
    }

    [Fact]
    public void A_faulty_entry_costs_its_row_alone()
    {
        m_Faulty = 3;
        m_List.Reload();
        Host.Run();
        Assert.Equal([0, 1, 2, 3, 4, 5, 6], m_List.Shown.Select(static cell => cell.DataIndex));
        Assert.Equal(2 * 150, ((Widget)m_List.CellAt(4)!.Object).Position.Y);
    }

    [Theory]
    [InlineData(60, "59")]
    [InlineData(3, "2")]
    public void It_may_be_loaded_anew_by_whoever_hears_that_a_row_is_shown(int count, string last)
    {
        m_Count = 20;
        m_List.CellShown += cell =>
        {
            if (cell.DataIndex != 19 || m_Count != 20) return;
            m_Count = count;
            m_List.ReloadInPlace();
        };
        m_List.Reload(1);
        m_List.ScrollPosition = m_List.Farthest;
        Host.Run();
        Assert.Equal(last, Shown[^1]);
        Assert.Equal(Shown.Length, m_List.Shown[0].Object.Parent!.Children.Count(static row => row.ActiveSelf));
    }

    [Fact]
    public void An_empty_list_shows_nothing()
    {
        m_Count = 0;
        m_List.Reload();
        Host.Run();
        Assert.Empty(m_List.Shown);
    }
}
