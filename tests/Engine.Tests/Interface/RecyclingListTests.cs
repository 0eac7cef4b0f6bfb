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
    int m_Made;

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

    [Fact]
    public void An_empty_list_shows_nothing()
    {
        m_Count = 0;
        m_List.Reload();
        Host.Run();
        Assert.Empty(m_List.Shown);
    }
}
