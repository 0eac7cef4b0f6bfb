namespace Tyrmoria.Game;

/// <summary>What a reroll has changed, beside what was there before: the player takes one of them. The back key takes the green one.</summary>
public sealed class EquipmentRerollResultDialog : BaseDialog
{
    [FromLayout] AttributesView m_OldAttributes = null!;
    [FromLayout] AttributesView m_Attributes = null!;
    [FromLayout] Button m_OldButton = null!;
    [FromLayout] Button m_NewButton = null!;

    EquipmentPlayerItem? m_EnhancedItem;
    bool m_IsWorse;

    public void ShowRerollResult(EquipmentPlayerItem item, EquipmentPlayerItem newItem)
    {
        Show();
        m_EnhancedItem = newItem;
        m_OldAttributes.SetItemAttributes(item, null);
        m_Attributes.SetItemAttributes(newItem, item);
        m_IsWorse = newItem.Attributes.Any(one => one.Value < item.GetAttributeValue(one.Type, one.Kind));
        (m_OldButton.Style, m_NewButton.Style) = m_IsWorse ? (ButtonStyle.Go, ButtonStyle.Plain) : (ButtonStyle.Plain, ButtonStyle.Go);
    }

    protected internal override void RequestHideWithAndroidBackButton()
    {
        if (m_IsWorse) OnClickRollbackEnhance();
        else Hide();
    }

    void OnClickRollbackEnhance()
    {
        Waiting.Hold();
        Smithy.TakeBack(m_EnhancedItem!, () =>
        {
            Waiting.End();
            Hide();
        });
    }
}
