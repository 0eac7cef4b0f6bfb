namespace Tyrmoria.Game;

/// <summary>Asks before a purchase that would otherwise cost crystals at a single press: they are rare.</summary>
public sealed class SpendCrystalsDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_What = null!;
    [FromLayout] PriceButton m_Price = null!;

    Func<Cost> m_Cost = null!;
    Action m_Buy = null!;

    /// <param name="what">what the player gets for the price, as the question names it</param>
    /// <param name="buy">makes the purchase. It runs without a question for any other price, and if the player can't pay: then it has to say so.</param>
    /// <param name="alsoForGold">whether to ask for any price: the purchase was offered by itself, takes something away, or is often pressed by mistake</param>
    /// <param name="deed">the key of the word for the action, if the player owns the thing already and doesn't buy it</param>
    public static void Ask(Cost price, string what, Action buy, bool alsoForGold = false, string? deed = null) =>
        Ask(() => price, what, buy, alsoForGold, deed);

    /// <param name="cost">returns the present price: it may change at midnight while the question is open</param>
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
