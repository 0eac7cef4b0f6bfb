namespace Tyrmoria.Game;

/// <summary>One thing that a milestone brings: a material, a chest, or a building of the castle.</summary>
public sealed class RewardView : BehaviourOn<Widget>
{
    const float Narrow = 108, Wide = 216;

    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Icon m_Picture = null!;
    [FromLayout] Label m_TitleText = null!;

    Action? m_Press;

    /// <summary>Whether nothing stands beside it. Then it is wider, so that long names need not be broken.</summary>
    public bool HasRoom { set => Home.Width = value ? Wide : Narrow; }

    public void ShowMaterial(MaterialData material, int amount)
    {
        Picture(null);
        m_ItemCell.SetupItemContent(null, material.Id, amount);
        (m_TitleText.Text, m_ItemCell.NameTip) = (material.GetFullName(), null);
        m_Press = material.MaterialType == MaterialType.Soul && UnitsDataStorage.Instance.GetById(material.UnitId) is { } hero
            ? () => ShowHero(hero) : m_ItemCell.Tell;
    }

    public void ShowLootbox(LootboxData chest)
    {
        Picture(ResourcesHelper.GetSprite(chest.GetIconPath()));
        m_TitleText.Text = Localization.Get(chest.Name ?? "");
        m_Press = Navigator.Current.CanOpen("LootboxContent") ? () => Navigator.Current.Open("LootboxContent", chest) : null;
    }

    public void ShowBuilding(BaseBuildingType building)
    {
        Picture(ResourcesHelper.GetBuildingSprite(building, repaired: true, PlayerProfile.Instance.MineInfo.IsOpened()));
        m_TitleText.Text = Localization.Get($"building_{building}");
        // Before its mission is won there is nothing but a ruin to see.
        m_Press = () => { if (Helper.IsBuildingUnlocked(building)) GoTo(building); };
    }

    /// <summary>Shows the player's own hero of this kind, or a new one if there is none.</summary>
    static void ShowHero(UnitData kind) =>
        UIManager.Instance?.GetDialog<HeroInfoDialog>()?.Show(PlayerProfile.Instance.FindHeroByGameDataId(kind.Id) ?? new UnitInfo(kind));

    void Picture(string? drawing)
    {
        m_Picture.SetActive(drawing is not null);
        m_Picture.Drawing = drawing;
        m_ItemCell.Object.SetActive(drawing is null);
    }

    void OnClick() => m_Press?.Invoke();

    /// <summary>Moves the castle's view to the building, and repairs it or opens its screen.</summary>
    public static void GoTo(BaseBuildingType building)
    {
        UIManager.Instance?.CloseAllDialogs();
        Navigator.Current.Open("CastleBuilding", building);
    }
}
