namespace Tyrmoria.Game;

public sealed partial class BaseItemCell
{
    /// <summary>Shows the description of the cell's content in the pop-up; null for an empty place.</summary>
    Action<LootboxItemDescPopup, Widget>? m_Tell;

    /// <summary>Replaces the description, for cells that show more than a kind of item.</summary>
    internal void TellBy(Action<LootboxItemDescPopup, Widget>? tell) => m_Tell = tell;

    /// <summary>Opens the scene's pop-up beside the cell.</summary>
    public void Tell()
    {
        if (m_Tell is not null && UIManager.Instance?.ItemPopup is { } popup) m_Tell(popup, Home);
    }

    /// <summary>Something that is no item, such as an ability.</summary>
    public void SetupPicture(string? drawing, ItemQuality frame)
    {
        Clear(frame);
        m_ItemIcon.Drawing = drawing;
    }
}
