namespace Tyrmoria.Game;

/// <summary>What a reroll has changed, beside what was there before: the player takes one of them. The back key takes the green one.</summary>
public sealed class EquipmentRerollResultDialog : BaseDialog
{
    [FromLayout] AttributesView m_OldAttributes = null!;
    [FromLayout] AttributesView m_Attributes = null!;
    [FromLayout] Button m_OldButton = null!;
    [FromLayout] Button m_NewButton = null!;

    Reroll? m_Reroll;
    bool m_IsWorse;

    public void ShowRerollResult(Reroll reroll)
    {
        Show();
        m_Reroll = reroll;
        m_OldAttributes.SetItemAttributes(reroll.Before, null);
        m_Attributes.SetItemAttributes(reroll.Item, reroll.Before);
        m_IsWorse = reroll.Item.Attributes.Any(one => one.Value < reroll.Before.GetAttributeValue(one.Type, one.Kind));
        (m_OldButton.Style, m_NewButton.Style) = m_IsWorse ? (ButtonStyle.Go, ButtonStyle.Plain) : (ButtonStyle.Plain, ButtonStyle.Go);
    }

    protected internal override void RequestHideWithAndroidBackButton()
    {
        if (m_IsWorse) OnClickRollbackEnhance();
        else Hide();
    }

    void OnClickRollbackEnhance()
    {
        Waiting.Hold();
        m_Reroll!.TakeBack(() =>
        {
            Waiting.End();
            Hide();
        });
    }

    /// <summary>Whatever closes it: what wasn't taken back stays.</summary>
    protected override void OnHide()
    {
        base.OnHide();
        m_Reroll?.Keep();
        m_Reroll = null;
    }
}
