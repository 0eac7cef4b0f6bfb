namespace Tyrmoria.Game;

/// <summary>The first look into the mine: what it would bring up, and what opening it costs.</summary>
[ScreenName("OpenMine")]
public sealed class OpenMineDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] MineLevelCard m_First = null!;
    [FromLayout] PriceButton m_CostText = null!;

    protected override void OnShow()
    {
        base.OnShow();
        if (GameData.Instance.Mine.GetMineLevelData(1) is not { } first) return;
        m_Title.Text = Localization.Format("mine_title", 1);
        m_First.Show(first);
        m_CostText.Show(Cost.Gems(first.UnlockCost));
        m_CostText.Style = first.UnlockCost > 0 ? ButtonStyle.Pay : ButtonStyle.Go;
    }

    void OnClickBuy() => SpendCrystalsDialog.Ask(Cost.Gems(GameData.Instance.Mine.GetMineLevelData(1)?.UnlockCost ?? 0), m_Title.Text, OpenMine);

    void OpenMine()
    {
        if (PlayerProfile.Instance.MineInfo.IsOpened() || PlayerProfile.Instance.MineInfo.TryBuyLevel()) Hide();
    }

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Mine);
}
