namespace Tyrmoria.Game;

/// <summary>A kind of item that nobody owns yet: between what its attributes lie.</summary>
public sealed class ReceiveItemDialog : BaseDialog
{
    static readonly AttributeType[] s_Attributes =
        [AttributeType.Hp, AttributeType.Atk, AttributeType.Def, AttributeType.Acc, AttributeType.Fort, AttributeType.CritChance, AttributeType.CritMult];

    [FromLayout] Label m_Title = null!;
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_TypeText = null!;
    [FromLayout] Label m_StartText = null!;
    [FromLayout] AttributeLine[] m_Ranges = null!;
    [FromLayout] Label m_BreakHint = null!;

    public void ShowStockEquipInfo(EquipmentData equipment) => Show(equipment, "stock_equip_info");
    public void ShowLootboxOpenResult(EquipmentData equipment) => Show(equipment, "btn_information");

    void Show(EquipmentData equipment, string title)
    {
        Show();
        m_Title.Text = Localization.Get(title);
        m_ItemCell.SetupItemContent(equipment.Id, null, 0);
        m_NameText.Text = Localization.Get(equipment.Name ?? "");
        m_TypeText.Text = Localization.Get(equipment.GetItemTypeString());
        m_TypeText.Tone = ItemTones.Of(equipment.Quality);
        m_StartText.Text = Localization.Format("equipment_start_atributes_hint", equipment.GetStartingAttributes());
        ShowRanges(equipment);
        m_BreakHint.SetActive(equipment.Quality is ItemQuality.BossT1 or ItemQuality.BossT2);
    }

    void ShowRanges(EquipmentData equipment)
    {
        for (int i = 0; i < s_Attributes.Length; i++)
        {
            AttributeType attribute = s_Attributes[i];
            float most = equipment.GetMaximumAttributeValue(attribute);
            m_Ranges[i].Object.SetActive(MathF.Abs(most) > 1e-6f);
            m_Ranges[i].Show(attribute, UIHelper.FormatAttributeRange(attribute, equipment.GetMinimumAttributeValue(attribute), most));
        }
    }
}
