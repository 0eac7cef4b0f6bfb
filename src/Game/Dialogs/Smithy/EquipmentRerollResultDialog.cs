namespace Tyrmoria.Game;

/// <summary>What a reroll has changed. Whoever closes it keeps the new attributes.</summary>
public sealed class EquipmentRerollResultDialog : BaseDialog
{
    [FromLayout] AttributesView m_Attributes = null!;

    EquipmentPlayerItem? m_EnhancedItem;

    public void ShowRerollResult(EquipmentPlayerItem item, EquipmentPlayerItem newItem)
    {
        Show();
        m_EnhancedItem = newItem;
        m_Attributes.SetItemAttributes(newItem, item);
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
