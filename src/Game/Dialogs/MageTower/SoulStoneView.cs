using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The list of stones, the chosen one, and the buttons that break one or several of them.</summary>
public sealed partial class SoulStoneView : Behaviour
{
    const int Multiple = Constants.SoulStoneMultipleSummonAmount;

    [FromLayout] RecyclingList m_Scroller = null!;
    [FromLayout] Label m_StoneName = null!;
    [FromLayout] Label m_StoneHint = null!;
    [FromLayout] Widget m_Contents = null!;
    [FromLayout] SoulStoneAnimation m_StoneAnimation = null!;
    [FromLayout] Widget m_MarketHint = null!;
    [FromLayout] PriceButton m_SingleSummonButton = null!;
    [FromLayout] PriceButton m_MultipleSummonButton = null!;

    List<SoulStoneData> m_SoulStones = [];
    int m_CurrStoneIndex;

    SoulStoneData Stone => m_SoulStones[m_CurrStoneIndex];
    BaseDialog Dialog => UIManager.Instance!.GetDialog<MageTowerDialog>()!;

    protected override void OnCreated() => TutorialTargets.Add("summon.single", this, materialId =>
    {
        if (m_SoulStones.Count == 0 || Stone.MaterialId != materialId) UpdateView(materialId);
        return m_SingleSummonButton.Object;
    });

    /// <param name="targetMaterialId">the material id of the stone to select; otherwise the first one is selected</param>
    public void UpdateView(string? targetMaterialId)
    {
        m_SoulStones = SoulStones.List();
        m_CurrStoneIndex = Math.Max(0, m_SoulStones.FindIndex(stone => stone.MaterialId == targetMaterialId));
        ShowList();
        ShowStone();
    }

    /// <summary>Keeps the same stone selected; its amount may have changed.</summary>
    public void Refresh() => UpdateView(Stone.MaterialId);

    void ShowList()
    {
        float share = m_Scroller.Share;
        m_Scroller.Show<SoulStoneCellView, SoulStoneData>(m_SoulStones, (cell, stone) => cell.UpdateView(stone, stone == Stone), share);
    }

    [Listens(typeof(SoulStoneCellView), nameof(SoulStoneCellView.OnClickItem))]
    void Choose(SoulStoneData stone)
    {
        m_CurrStoneIndex = m_SoulStones.IndexOf(stone);
        ShowList();
        ShowStone();
    }

    void ShowStone()
    {
        MaterialData material = MaterialsDataStorage.Instance.GetById(Stone.MaterialId)!;
        m_StoneName.Text = Localization.Get(material.Name ?? "");
        m_StoneHint.Text = Localization.Get(material.Description ?? "");
        m_Contents.SetActive(Navigator.Current.CanOpen("LootboxContent"));
        m_StoneAnimation.Show(material);
        UpdatePriceTexts();
    }

    [Listens(typeof(PlayerProfile), nameof(PlayerProfile.OnGemsAmountChanged))]
    void UpdatePriceTexts()
    {
        if (m_SoulStones.Count == 0) return;
        m_MarketHint.SetActive(SoulStones.IsAtMarket(Stone) && SoulStones.Held(Stone) < Multiple);
        Show(m_SingleSummonButton, 1, Stone.CrystalsForSingleExchange);
        Show(m_MultipleSummonButton, Multiple, Stone.CrystalsForMultipleExchange);
    }

    void Show(PriceButton button, int amount, int price)
    {
        bool isHeld = SoulStones.Held(Stone) >= amount;
        button.Text = Localization.Get(isHeld || price <= 0 ? "btn_open" : "btn_buy") + (amount > 1 ? $"  ×{amount}" : "");
        if (isHeld || price <= 0) button.ShowNoPrice();
        else button.Show(Cost.Gems(price));
        button.Style = isHeld ? ButtonStyle.Go : price > 0 ? ButtonStyle.Pay : ButtonStyle.Asleep;
    }

    public void OnClickSummon(int summonTypeIndex)
    {
        int amount = summonTypeIndex == 0 ? 1 : Multiple;
        if (!PlayerProfile.Instance.EnoughSlotsForHeroes(amount))
        {
            Navigator.Current.Open("ExpandHeroesCollection");
            return;
        }
        Cost price = SoulStones.Held(Stone) >= amount ? Cost.Free : Cost.Gems(Stone.GetPrice(amount));
        SpendCrystalsDialog.Ask(price, $"{m_StoneName.Text}  ×{amount}", () => Break(amount));
    }

    void Break(int amount)
    {
        PaymentResult? summoned = null;
        if (!SoulStones.TryBreak(Stone, amount, reply => summoned = reply)) return;
        FirstHelp.Know(GameHelperMechanic.MageTower);
        ShowList();
        UpdatePriceTexts();
        StartRoutine(Reveal(() => summoned));
    }

    /// <summary>Plays the breaking of the stone while the server answers. A press shortens it, except in a lesson.</summary>
    IEnumerator Reveal(Func<PaymentResult?> summoned)
    {
        DialogWait waiting = Dialog.Waiting;
        waiting.Lock();
        m_StoneAnimation.Break();
        bool isHurried = false;
        while (!m_StoneAnimation.IsBroken && !(isHurried && summoned() is not null))
        {
            isHurried |= InputState.AnyPressBegan && !TutorialManager.Instance.IsActive();
            yield return null;
        }
        if (summoned() is null)
        {
            waiting.Load();
            yield return Wait.Until(() => summoned() is not null);
        }
        waiting.End();
        m_StoneAnimation.Rest();
        UIManager.Instance?.GetDialog<RewardDialog>()?.Show(summoned()!, RewardSource.SoulStone);
    }

    void ShowSoulStoneInfo() => Navigator.Current.Open("LootboxContent", Stone);
}
