namespace Tyrmoria.Game;

/// <summary>Crystals are rare: whatever sells for them at one press asks first.</summary>
public sealed class SpendCrystalsDialog : BaseDialog
{
    [FromLayout] Label m_What = null!;
    [FromLayout] PriceButton m_Price = null!;

    Action m_Buy = null!;

    /// <param name="what">what he gets for it, as he reads it</param>
    /// <param name="buy">runs at once for any other price, and for whoever has too few: it tells him so</param>
    /// <param name="alsoForGold">it opened by itself, takes away what he has, or is seldom meant</param>
    public static void Ask(Cost price, string what, Action buy, bool alsoForGold = false)
    {
        if (price is { IsFree: false, IsAffordable: true } && (price.IsCrystals || alsoForGold)
            && UIManager.Instance?.GetDialog<SpendCrystalsDialog>() is { } dialog) dialog.Show(price, what, buy);
        else buy();
    }

    void Show(Cost price, string what, Action buy)
    {
        m_Buy = buy;
        Show();
        m_What.Text = what;
        m_Price.Show(price);
    }

    void OnClickBuy()
    {
        if (!m_Price.IsSeen) return;
        Hide();
        m_Buy();
    }
}
