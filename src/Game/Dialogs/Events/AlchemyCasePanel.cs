namespace Tyrmoria.Game;

/// <summary>A recipe: what goes into the pot, how much of it there is, and what may come out.</summary>
public sealed partial class AlchemyCasePanel : BehaviourOn<Card>
{
    public static DialogEvent<AlchemyEventCase> OnCaseChoose { get; } = new();

    [FromLayout] Label m_RecipeName = null!;
    [FromLayout] Label m_Points = null!;
    [FromLayout] BaseItemCell m_SourceMaterial = null!;
    [FromLayout] BaseItemCell m_Reagent = null!;
    [FromLayout] Widget m_Dish = null!;

    AlchemyEventCase? m_CurrentCase;

    public void SetupPanelView(AlchemyEventCase recipe)
    {
        m_CurrentCase = recipe;
        m_RecipeName.Text = Localization.Get($"recipe_{recipe.Id}");
        m_Points.Text = Localization.Format("alchemy_points", recipe.AlchemyPoints);
        m_SourceMaterial.SetupItemContent(null, recipe.SourceMaterialId, 0);
        m_Reagent.SetupItemContent(null, recipe.ReagentMaterialId, 0);
        m_Dish.SetActive(LootboxesDataStorage.Instance.HasData(recipe.LootboxId));
        UpdateAmounts();
    }

    [Listens(typeof(MaterialPlayerItem), nameof(MaterialPlayerItem.OnAmountChanged))]
    void UpdateAmounts()
    {
        if (m_CurrentCase is not { } recipe) return;
        m_SourceMaterial.SetWantedAmount(PlayerProfile.Instance.Inventory.GetMaterialsAmount(recipe.SourceMaterialId), recipe.SourceMaterialAmount);
        m_Reagent.SetWantedAmount(PlayerProfile.Instance.Inventory.GetMaterialsAmount(recipe.ReagentMaterialId), recipe.ReagentMaterialAmount);
    }

    public void OnClickPanel()
    {
        if (m_CurrentCase is { } recipe) OnCaseChoose.Raise(this, recipe);
    }

    void OnClickResultIcon()
    {
        if (LootboxesDataStorage.Instance.GetById(m_CurrentCase?.LootboxId) is { } dish)
            UIManager.Instance?.GetDialog<LootboxContentDialog>()?.ShowAlchemyResult(dish);
    }

    [Listens(typeof(AlchemyCasePanel), nameof(AlchemyCasePanel.OnCaseChoose))]
    void Mark(AlchemyEventCase chosen) => Home.Look = chosen.Id == m_CurrentCase?.Id ? CardLook.Chosen : CardLook.Plain;
}
