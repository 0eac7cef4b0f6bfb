namespace Tyrmoria.Game;

/// <summary>What the mine does now, and what it would do one level higher.</summary>
public sealed class ConfirmUpgradeMineDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] PriceButton m_CostText = null!;
    [FromLayout] MineLevelCard m_Now = null!;
    [FromLayout] MineLevelCard m_Next = null!;

    static MineInfo Info => PlayerProfile.Instance.MineInfo;

    /// <summary>At the highest level the dialog doesn't open.</summary>
    public void ShowUpgradeMineDialog()
    {
        MineData rules = GameData.Instance.Mine;
        if (rules.GetMineLevelData(Info.m_Level) is not { } now || rules.GetMineLevelData(Info.m_Level + 1) is not { } next) return;
        Show();
        m_Title.Text = Localization.Format("mine_title", Info.m_Level + 1);
        m_Now.Show(now, "current_level");
        m_Next.Show(next, "next_level");
        m_CostText.Show(Cost.Gems(next.UnlockCost));
    }

    void OnClickBuy()
    {
        if (Info.GetProducedGemsAmount() > 0) Navigator.Tell("mine_need_to_collect_crystals", Hide);
        else if (Info.TryBuyLevel()) Hide();
    }
}
