namespace Tyrmoria.Game;

/// <summary>Crystals are rare: whatever sells for them at one press asks first.</summary>
public sealed class SpendCrystalsDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_What = null!;
    [FromLayout] PriceButton m_Price = null!;

    Func<Cost> m_Cost = null!;
    Action m_Buy = null!;

    /// <param name="what">what he gets for it, as he reads it</param>
    /// <param name="buy">runs at once for any other price, and for whoever has too few: it tells him so</param>
    /// <param name="alsoForGold">it opened by itself, takes away what he has, or is seldom meant</param>
    /// <param name="deed">term for what he does with something that is his already: he doesn't buy it</param>
    public static void Ask(Cost price, string what, Action buy, bool alsoForGold = false, string? deed = null) => Ask(() => price, what, buy, alsoForGold, deed);

    /// <param name="cost">a price that is another one tomorrow: the question may stand open until then</param>
    public static void Ask(Func<Cost> cost, string what, Action buy, bool alsoForGold = false, string? deed = null)
    {
        Cost price = cost();
        if (price is { IsFree: false, IsAffordable: true } && (price.IsCrystals || alsoForGold)
            && UIManager.Instance?.GetDialog<SpendCrystalsDialog>() is { } dialog) dialog.Show(cost, what, buy, deed);
        else buy();
    }

    void Show(Func<Cost> cost, string what, Action buy, string? deed)
    {
        (m_Cost, m_Buy) = (cost, buy);
        Show();
        m_What.Text = what;
        m_Title.Text = Localization.Get(deed ?? "shop_confirm_title");
        m_Price.Text = Localization.Get(deed ?? "btn_buy");
        Renew();
    }

    protected internal override void Renew() => m_Price.Show(m_Cost());

    void OnClickBuy()
    {
        if (!m_Price.IsSeen) return;
        Hide();
        m_Buy();
    }
}
