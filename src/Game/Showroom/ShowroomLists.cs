using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>A thousand neighbours with a heading for each ten, and heroes that go on and on to the side.</summary>
public sealed class ShowroomLists : Behaviour, IListDelegate
{
    const int Group = 10, HeroCount = 200;

    [FromLayout] RecyclingList m_List = null!;
    [FromLayout] LayoutTemplate m_Row = null!;
    [FromLayout] LayoutTemplate m_Heading = null!;
    [FromLayout] RecyclingList m_Heroes = null!;
    [FromLayout] LayoutTemplate m_Hero = null!;

    public RecyclingList List => m_List;

    /// <summary>How many neighbours there are.</summary>
    public int Neighbours { get; set; } = 1000;

    protected override void OnCreated()
    {
        m_List.Delegate = m_Heroes.Delegate = this;
        m_List.Reload();
        m_Heroes.Reload();
    }

    void OnClickJump(float share) => m_List.ScrollTo(share * m_List.Farthest, 0.6f, Ease.InOutCubic);

    int IListDelegate.GetNumberOfCells(RecyclingList list) => list == m_Heroes ? HeroCount : Neighbours + (Neighbours + Group - 1) / Group;

    static bool IsHeading(int dataIndex) => dataIndex % (Group + 1) == 0;

    float IListDelegate.GetCellViewSize(RecyclingList list, int dataIndex) =>
        list == m_Heroes ? m_Hero.Size.X : IsHeading(dataIndex) ? m_Heading.Size.Y : m_Row.Size.Y;

    ListCell IListDelegate.GetCellView(RecyclingList list, int dataIndex)
    {
        if (list == m_Heroes) return list.Take<ShowroomHero>(m_Hero).Show(dataIndex);
        int neighbour = dataIndex - dataIndex / (Group + 1);
        return IsHeading(dataIndex) ? list.Take<ShowroomHeading>(m_Heading).Show(neighbour) : list.Take<ShowroomRow>(m_Row).Show(neighbour - 1);
    }
}

public sealed class ShowroomHeading : ListCell
{
    [FromLayout] Label m_Text = null!;

    public ShowroomHeading Show(int first)
    {
        m_Text.Text = Localization.Format("showroom_places", first + 1);
        return this;
    }
}

/// <summary>One of a thousand neighbours.</summary>
public sealed class ShowroomRow : ListCell
{
    static readonly string[] s_Names =
    [
        "Corvin", "Tessaly", "Barnabo", "Peppo", "Sibilix", "Ivolo", "Filou", "Melusina", "Bottilo", "Kapitan Zzz"
    ];

    [FromLayout] Label m_Place = null!;
    [FromLayout] Portrait m_Portrait = null!;
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Power = null!;

    public ShowroomRow Show(int index)
    {
        m_Place.Text = (index + 1).ToString(CultureInfo.InvariantCulture);
        (m_Portrait.Figure, m_Portrait.Rarity) = ShowroomHero.Of(index);
        m_Name.Text = s_Names[index % s_Names.Length];
        m_Power.Text = UIHelper.FormatLongNumber(96000 - index * 91);
        return this;
    }
}

public sealed class ShowroomHero : ListCell
{
    static readonly string[] s_Heroes = ["osric", "maren", "borrik", "fennu", "ragga", "lamp", "tolk", "saril", "oomi", "wil"];

    public static (string Figure, int Rarity) Of(int index) => (s_Heroes[index * 7 % s_Heroes.Length], 1 + index * 3 % 5);

    public ShowroomHero Show(int index)
    {
        Portrait portrait = (Portrait)Object;
        (portrait.Figure, portrait.Rarity) = Of(index);
        return this;
    }
}
