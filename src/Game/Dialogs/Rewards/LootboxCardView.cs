namespace Tyrmoria.Game;

/// <summary>A card that came out of a chest: what it is, and how many.</summary>
public sealed class LootboxCardView : Behaviour
{
    [FromLayout] BaseItemCell m_Cell = null!;
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_Counter = null!;
    [FromLayout] Label m_ItemTypeText = null!;

    public void SetGold(int amount) => SetCurrency(true, amount);
    public void SetCrystals(int amount) => SetCurrency(false, amount);

    void SetCurrency(bool isGold, int amount)
    {
        m_Cell.SetupCurrencyContent(isGold, 0);
        SetTexts(isGold ? "gold" : "crystals", "", $"+{UIHelper.FormatLongNumber(amount)}", null);
    }

    public void SetEquipment(EquipmentData equipment)
    {
        m_Cell.SetupItemContent(equipment.Id, null, 0);
        SetTexts(equipment.Name, equipment.GetItemTypeString(), "", ItemTones.Of(equipment.Quality));
    }

    public void SetMaterial(MaterialData material, int amount)
    {
        m_Cell.SetupItemContent(null, material.Id, 0);
        SetTexts(material.Name, material.GetLongTypeText(), $"×{UIHelper.FormatLongNumber(amount)}", ItemTones.Of(material.Quality));
        if (material.GetSoulName() is { } soul && material.MaterialType == MaterialType.Soul) m_Title.Text = soul;
    }

    void SetTexts(string? title, string type, string counter, string? tone)
    {
        m_Title.Text = Localization.Get(title ?? "");
        m_ItemTypeText.Text = type.Length > 0 ? Localization.Get(type) : "";
        m_ItemTypeText.Tone = tone;
        m_Counter.Text = counter;
        m_ItemTypeText.SetActive(type.Length > 0);
        m_Counter.SetActive(counter.Length > 0);
    }
}
