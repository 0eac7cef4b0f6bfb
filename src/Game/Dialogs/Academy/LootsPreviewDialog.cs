namespace Tyrmoria.Game;

/// <summary>The materials that released heroes will leave behind. If one of several materials is drawn, the amounts are estimates.</summary>
public sealed class LootsPreviewDialog : BaseDialog
{
    const int ItemsInRow = 5, ItemWidth = 112;

    [FromLayout] RecyclingList m_Scroll = null!;

    public void ShowDecomposeResultPreview(IEnumerable<UnitInfo> decomposedUnits)
    {
        List<MaterialLootsPreviewInfo> preview = MaterialLootsPreviewInfo.Of(decomposedUnits);
        if (preview.Count == 0) return;
        Show();
        int columns = Math.Clamp(preview.Count, 1, ItemsInRow);
        m_Scroll.Width = columns * ItemWidth;
        m_Scroll.ShowGrid<LootsPreviewItem, MaterialLootsPreviewInfo>(preview, static (item, info) => item.SetupLootMaterialPreview(info), columns);
    }
}

/// <summary>A material that heroes may leave behind.</summary>
public sealed class LootsPreviewItem : Behaviour
{
    [FromLayout] BaseItemCell m_ItemCell = null!;

    public void SetupLootMaterialPreview(MaterialLootsPreviewInfo info)
    {
        m_ItemCell.SetupItemContent(null, info.Material.Id, info.GetAmount());
        if (!info.IsGuaranteed) m_ItemCell.SetApproximatelyAmount();
    }
}

/// <summary>How much of one material several heroes leave behind.</summary>
public sealed class MaterialLootsPreviewInfo(MaterialData material)
{
    int m_Amount, m_LootsCounter;

    public MaterialData Material => material;

    /// <summary>False if only one of several materials is drawn, and this is one of them.</summary>
    public bool IsGuaranteed { get; private set; } = true;

    public void AddNewLootAmount(int amount)
    {
        m_Amount += amount;
        m_LootsCounter++;
    }

    /// <summary>The sum over all heroes; the average of one hero if the material isn't guaranteed.</summary>
    public int GetAmount() => IsGuaranteed ? m_Amount : m_LootsCounter == 0 ? 0 : m_Amount / m_LootsCounter;

    public static List<MaterialLootsPreviewInfo> Of(IEnumerable<UnitInfo> heroes)
    {
        List<MaterialLootsPreviewInfo> preview = [];
        foreach (UnitInfo hero in heroes)
            foreach (LootData loot in hero.GetData() is { } kind ? UnitsDecomposeConfig.Instance.GetDecompositionLoots(kind.Race, hero.Rank) ?? [] : [])
                foreach (LootItemMaterialData entry in loot.m_Materials)
                {
                    if (MaterialsDataStorage.Instance.GetById(entry.m_MaterialId) is not { } material) continue;
                    if (preview.Find(info => info.Material == material) is not { } info) preview.Add(info = new(material));
                    info.AddNewLootAmount(entry.m_Quantity);
                    if (loot.m_Materials.Length > 1) info.IsGuaranteed = false;
                }
        return preview;
    }
}
