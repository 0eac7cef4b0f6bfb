namespace Tyrmoria.Game;

/// <summary>What an item gives, the main attribute first, and how that differs from another item.</summary>
public sealed class AttributesView : Behaviour
{
    [FromLayout] AttributeLine m_MainAttributeLine = null!;
    [FromLayout] AttributeLine[] m_SecondaryAttributes = null!;

    public void SetItemAttributes(EquipmentPlayerItem? item, EquipmentPlayerItem? itemToCompare)
    {
        m_MainAttributeLine.Object.SetActive(false);
        int secondary = 0;
        foreach (EquipmentAttribute attribute in item?.Attributes ?? [])
        {
            if (!attribute.IsMain() && secondary == m_SecondaryAttributes.Length) break;
            AttributeLine line = attribute.IsMain() ? m_MainAttributeLine : m_SecondaryAttributes[secondary++];
            float other = itemToCompare?.GetAttributeValue(attribute.Type, attribute.Kind) ?? 0;
            line.Object.SetActive(true);
            float difference = UIHelper.RoundAttribute(attribute.Type, item!.GetAttributeValue(attribute.Type, attribute.Kind))
                - UIHelper.RoundAttribute(attribute.Type, other);
            line.Show(attribute.Type, item.GetAttributeValueString(attribute.Type, attribute.Kind), other == 0 ? 0 : difference);
            if (itemToCompare is not null && other == 0) line.MarkAttributeAsNew();
        }
        for (; secondary < m_SecondaryAttributes.Length; secondary++) m_SecondaryAttributes[secondary].Object.SetActive(false);
    }
}
