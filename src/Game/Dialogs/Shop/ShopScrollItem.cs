namespace Tyrmoria.Game;

/// <summary>One thing that the shop sells.</summary>
public sealed class ShopScrollItem : Behaviour
{
    /// <summary>The size of the light behind a picture, relative to the picture.</summary>
    internal const float LightShare = 1.5f;

    [FromLayout] Label m_Title = null!;
    [FromLayout] LightSpot m_Light = null!;
    [FromLayout] Icon m_Icon = null!;
    [FromLayout] Label m_AmountText = null!;
    [FromLayout] PriceButton m_Price = null!;
    [FromLayout] Plaque m_Banner = null!;

    public ShopData ShopData { get; private set; } = null!;

    public void InitItem(ShopData data, float picture)
    {
        ShopData = data;
        m_Title.Text = Localization.Get(data.Name ?? "");
        m_Icon.Drawing = ResourcesHelper.GetSprite(data.GetIconPath());
        (m_Icon.Side, m_Light.Side) = (picture, picture * LightShare);
        m_AmountText.Text = data.ResourceType == ShopData.ResType.Lootbox ? "" : UIHelper.FormatLongNumber(data.Quantity);
        m_AmountText.SetActive(m_AmountText.Text.Length > 0);
        m_Price.Show(Cost.Gems(data.PriceDiamonds));
        UpdateBannerState();
    }

    /// <summary>"green_" or "red_" in front of the term is the banner's colour.</summary>
    void UpdateBannerState()
    {
        m_Banner.SetActive(ShopData.BannerHint.Length > 0);
        if (ShopData.BannerHint.Length == 0) return;
        string[] parts = ShopData.BannerHint.Split('_', 2);
        bool hasColour = parts is ["red" or "green", _];
        m_Banner.Tone = parts[0] == "green" && hasColour ? "plaque-good" : "plaque-new";
        m_Banner.Text = Localization.Get(hasColour ? parts[1] : ShopData.BannerHint);
    }

    /// <summary>Before buying a chest or a stone, the player sees what may come out of it.</summary>
    void OnClick()
    {
        if (ShopData.ResourceType == ShopData.ResType.Gold) UIManager.Instance?.GetDialog<ShopConfirmPurchaseDialog>()?.Show(ShopData);
        else UIManager.Instance?.GetDialog<LootboxContentDialog>()?.ShowCashboxLot(ShopData);
    }
}
