/*
 * Offers a grid of pictures for two purposes and hands the chosen id to whoever opened it. Show
 * fills the items with countries or emblems and remembers the callback. A pressed item raises a
 * static event with its id, which OnClickItem hears; it closes the dialog and calls the callback.
 */
namespace Tyrmoria.Game;

/// <summary>Shows all countries or all emblems. A press chooses one and closes the dialog.</summary>
public sealed partial class GuildSelectIconView : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Box m_Content = null!;
    [FromLayout] LayoutTemplate m_Item = null!;

    /// <summary>
    /// Items are kept between openings and added only when there are too few, so each Show has to
    /// set everything on them anew.
    /// </summary>
    readonly List<GuildSelectIconScrollItem> m_Items = [];
    Action<string>? m_Callback;

    /// <param name="curId">the one that is chosen now</param>
    public void Show(bool countryShow, string? curId, Action<string> callback)
    {
        m_Callback = callback;
        m_Title.Text = Localization.Get(countryShow ? "guild_country" : "guild_emblem");
        (string Id, string? Picture, string? Name)[] choices = countryShow
            ? [.. CountriesDataStorage.Instance.Records.Select(static country => (country.Id, country.GetFlagIconPath(), Localization.Get(country.Name ?? "")))]
            : [.. GuildIconsDataStorage.Instance.Records.Select(static emblem => (emblem.Id, emblem.GetIconPath(), (string?)null))];
        while (m_Items.Count < choices.Length) m_Items.Add(m_Item.Create<GuildSelectIconScrollItem>(m_Content));
        // If curId is null, no item matches and none glows.
        m_Items.Show(choices, (item, choice) => item.Show(choice.Id, choice.Picture, choice.Name, choice.Id == curId));
        Show();
    }

    [Listens(typeof(GuildSelectIconScrollItem), nameof(GuildSelectIconScrollItem.OnClickEvent))]
    void OnClickItem(string id)
    {
        Hide();
        m_Callback?.Invoke(id);
    }
}

public sealed class GuildSelectIconScrollItem : Behaviour
{
    public static DialogEvent<string> OnClickEvent { get; } = new();

    [FromLayout] Icon m_Icon = null!;
    [FromLayout] Widget m_Glow = null!;
    [FromLayout] Label m_Text = null!;

    string m_Id = "";

    /// <param name="name">null for an emblem</param>
    public void Show(string id, string? picture, string? name, bool isChosen)
    {
        m_Id = id;
        m_Icon.Drawing = ResourcesHelper.GetSprite(picture);
        m_Glow.SetActive(isChosen);
        // An item that showed an emblem may show a country next, so the label is switched both
        // ways.
        m_Text.SetActive(name is not null);
        m_Text.Text = name ?? "";
    }

    void OnClick() => OnClickEvent.Raise(this, m_Id);
}
