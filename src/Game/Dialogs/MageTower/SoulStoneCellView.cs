namespace Tyrmoria.Game;

/// <summary>A kind of stone, and how many the player holds.</summary>
public sealed class SoulStoneCellView : ListCell
{
    [FromLayout] Label m_SoulStoneNameText = null!;
    [FromLayout] Label m_SoulStoneHintText = null!;
    [FromLayout] BaseItemCell m_SoulStoneCell = null!;
    [FromLayout] RedPoint m_Notification = null!;

    SoulStoneData? m_Stone;

    public static DialogEvent<SoulStoneData> OnClickItem { get; } = new();

    public void UpdateView(SoulStoneData stone, bool isChosen)
    {
        m_Stone = stone;
        MaterialData material = MaterialsDataStorage.Instance.GetById(stone.MaterialId)!;
        int held = SoulStones.Held(stone);
        m_SoulStoneNameText.Text = Localization.Get(material.Name ?? "");
        m_SoulStoneHintText.Text = Localization.Get(material.Description ?? "");
        m_SoulStoneCell.SetupItemContent(null, material.Id, held);
        ((Card)Object).Look = isChosen ? CardLook.Chosen : CardLook.Plain;
        if (held > 0) m_Notification.Show();
        else m_Notification.Hide();
    }

    void OnClick()
    {
        if (m_Stone is { } stone) OnClickItem.Raise(this, stone);
    }
}
